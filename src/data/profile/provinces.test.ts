/*
 * Pins the province search by its exact results and their order, not just by a match.
 */
import { expect, test } from 'vitest'
import { searchProvinces } from './provinces'

test('the province search matches parts of names, and lists the provinces for an empty text', () => {
  expect(searchProvinces('北').map(({ name }) => name)).toEqual(['北京', '河北省', '湖北省'])
  expect(searchProvinces('')).toHaveLength(23)
})
