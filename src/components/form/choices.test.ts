/*
 * Resolves earlier choices against a list of entries, level by level, and checks how far the path
 * gets and which of two equal codes wins.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { findPath } from './choices'

interface Area {
  id: string | number
  text: string
  children?: Area[] | ''
}

const areas: Area[] = [
  { id: 11, text: '北京市', children: [{ id: 1101, text: '市辖区', children: '' }] },
  { id: 44, text: '广东省', children: [{ id: 4419, text: '东莞市' }] },
]
const keys = { valueKey: 'id', childrenKey: 'children' }

test.each<[string, Area[], string[]]>([
  [
    'by its codes',
    [
      { id: '44', text: '' },
      { id: '4419', text: '' },
    ],
    ['广东省', '东莞市'],
  ],
  [
    'as far as the branch goes',
    [areas[0]!, { id: 1101, text: '' }, areas[1]!],
    ['北京市', '市辖区'],
  ],
  [
    'not at all',
    [
      { id: 12, text: '天津市' },
      { id: 1101, text: '' },
    ],
    [],
  ],
])('an earlier choice is found among new entries %s', (_, chosen, names) => {
  // Codes are compared as text, so '44' finds 44. The first miss ends the path: 12 is unknown, so
  // the 1101 after it isn't looked up.
  expect(findPath(areas, chosen, keys).map((area) => area.text)).toEqual(names)
})

test('of two entries with one code, the tapped one is chosen', () => {
  const entries = [
    { value: '', name: '全部' },
    { value: '', name: '其他' },
  ]
  // Both values are '', so a lookup by code would give the first entry; unwrapping the proxy finds
  // the second.
  expect(findPath(entries, [reactive(entries[1]!)], {})).toEqual([entries[1]])
})
