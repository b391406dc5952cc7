/*
 * Runs the style and icon selection on snippets of code, against the installed Vant package, whose
 * folders and style lists are read from disk.
 */
import { basename, dirname } from 'node:path'
import { expect, test } from 'vitest'
import { stylesUsedBy, withoutUnusedIcons } from './vantStyles'

/**
 * A stylesheet lies directly in its component's folder, so the parent folder's name identifies it;
 * the shared base styles come out as `style`.
 */
const componentsOf = (code: string) => stylesUsedBy(code).map((file) => basename(dirname(file)))

test.each([
  ['an import', "import {\n  Tag,\n  SwipeCell as Row,\n} from 'vant'", 'swipe-cell'],
  ['a function', "import { showImagePreview } from 'vant'", 'image-preview'],
  ['a class', '<i class="van-icon van-icon-arrow" />', 'icon'],
  ['the class of a part', '<div class="van-steps__items" />', 'steps'],
])('%s includes the styles of its component', (_way, code, component) => {
  expect(componentsOf(code)).toContain(component)
  expect(componentsOf(code)).not.toContain('calendar')
})

test('each style is included once, after the styles that it overrides', () => {
  const components = componentsOf("import { Field, Cell, Button } from 'vant'")
  expect(components[0]).toBe('style')
  expect(components.filter((name) => /^(cell|field)$/.test(name))).toEqual(['cell', 'field'])
})

test('only the icons that the code names stay', () => {
  // `clock` keeps `clock-o`, because the code may leave out a final "-o"; `gem` is named nowhere
  // and goes.
  const rule = (name: string) => `.van-icon-${name}:before{content:"x"}`
  const code = '<Icon name="arrow" /> <Icon :name="`${icon}-o`" /> const icon = \'clock\''
  const css = ['arrow', 'clock-o', 'gem'].map(rule).join('')
  expect(withoutUnusedIcons(css, code)).toBe(rule('arrow') + rule('clock-o'))
})
