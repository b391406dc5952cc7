import { callApi, send } from '@/core/request'
import { is, listOf } from '@/core/values'
import * as regions from '@/data/regions/endpoints'
import * as api from './endpoints'

/** The agreements that an applicant has to read and accept. */
export async function getSysProtocolList() {
  const answer = await callApi(api.getSysProtocolList, { type: 1 })
  return answer && listOf(answer.data)
}

/** The provinces with the cities in which an applicant can work. */
export async function getSpCityDictAll() {
  const answer = await callApi(regions.getAreaTreeForSp)
  return answer && listOf(answer.data && answer.data.children)
}

/** The districts of a city. */
export async function getSpCityRegionDictAll(tSpCityDict: string) {
  const answer = await callApi(regions.getSpCityRegionDictAll, { tSpCityDict })
  return answer && listOf(answer.data)
}

/** The name of the station that issued an invitation code, or an error message. */
export async function getYaoQingInfo(code: string): Promise<string> {
  const [, response] = await send(api.getStationInfo, { code })
  if (!response) return '加载失败'
  const answer = response.data
  return is(answer.code, 0) && answer.data ? answer.data.serviceStationFullName : '邀请码错误'
}
