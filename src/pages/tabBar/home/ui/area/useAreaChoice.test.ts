/*
 * Runs the area picker on a sample tree and checks which city it offers and which districts stay
 * marked, comparing joined ids.
 */
import { expect, test } from 'vitest'
import { joinIds } from '@/core/values'
import { sampleAreaTree } from '@/data/home/sampleAreaTree'
import { useAreaChoice } from './useAreaChoice'

test.each([
  ['the first marked city', sampleAreaTree(['秦淮区', '姑苏区']), '玄武区,秦淮区'],
  ['the last city when none is marked', sampleAreaTree([]), '西湖区'],
  ['no city without a tree', '' as const, ''],
])('the picker opens on %s', (_, tree, districts) => {
  const { start, offered } = useAreaChoice()
  start(tree)
  expect(joinIds(offered.value)).toBe(districts)
})

test('a search result or another province changes the city and keeps the other marks', () => {
  const { start, search, chooseResult, showProvince, city, marked } = useAreaChoice()
  start(sampleAreaTree(['西湖区']))
  // An empty keyword has to find nothing, although every text includes it. A match in the city or
  // province name counts for each of its districts.
  expect(['', '南京', '苏'].map((keyword) => search(keyword).length)).toEqual([0, 2, 3])
  search('姑苏').forEach(chooseResult)
  expect([city.value?.text, joinIds(marked.value)]).toEqual(['苏州市', '姑苏区,西湖区'])
  showProvince('浙江省')
  expect(city.value?.text).toBe('杭州市')
})
