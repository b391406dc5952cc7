import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import { getAreaTree } from './endpoints'
import type { Place, RegionIds, RegionNames } from './records'

let provinces: Place[] | undefined

/** The provinces with everything below them. The tree is large, so it is fetched only once. */
export async function loadRegions(endpoint = getAreaTree): Promise<Place[] | undefined> {
  if (provinces?.length) return provinces
  const answer = await callApi(endpoint)
  if (!answer) return undefined
  provinces = answer.data ? listOf(answer.data.children) : []
  return provinces
}

/** The ids of a picked region; a level that it doesn't reach is "". */
export const regionIds = ([province, city, county]: readonly Place[]): RegionIds => ({
  provinceId: province?.id ?? '',
  cityId: city?.id ?? '',
  countyId: county?.id ?? '',
})

/** The region of a saved address, as the picker takes it. A level without a name keeps its place. */
export function regionOf(address: Partial<RegionIds & RegionNames>): Place[] {
  const levels = (['province', 'city', 'county'] as const).map((level) => ({
    id: address[`${level}Id`] ?? '',
    text: address[`${level}Name`] ?? '',
  }))
  return levels.slice(0, levels.findLastIndex(({ id, text }) => id || text) + 1)
}
