/*
 * Applies the CSS check to every stylesheet and Vue file under src/, then to small samples that
 * pin down what it reports and what it lets pass.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { tooNewCss } from './oldBrowsers.mjs'

test('styles use newer CSS only inside @supports, with a usable look outside', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(vue|css)$/.test(file))
    .flatMap((file) => {
      const text = readFileSync(`src/${file}`, 'utf8')
      // In a Vue file the CSS runs from the first line that begins with `<style` to the end of the
      // file; without such a line there is nothing to check.
      const css = file.endsWith('.css') ? text : (/^<style[^]*/m.exec(text)?.[0] ?? '')
      return tooNewCss(css).map((feature) => `${file}: ${feature}`)
    })
  expect(found).toEqual([])
})

test.each([
  ['a { rotate: 90deg; }', ['rotate']],
  ['a { overflow: clip; }', ['overflow: clip']],
  ['a:has(b) { height: 100dvh; }', [':has', 'dvh']],
  [
    '@container (width > 1px) { a { color: color-mix(in srgb, red, blue); } }',
    ['@container', 'color-mix()'],
  ],
  ['@supports (overflow: clip) {\n  a { overflow: clip; }\n}', []],
  [':is(a, b) { inset: 0; aspect-ratio: 1; user-select: none; }', []],
])('finds the unsupported CSS in %j: %j', (css, expected) => {
  // The findings come grouped by kind, not by position, so they are sorted, and the expected lists
  // must be in sorted order too.
  expect(tooNewCss(css).sort()).toEqual(expected)
})
