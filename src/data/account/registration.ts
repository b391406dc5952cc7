import { cigApi } from '@/core/api'
import { $http, answerOf } from '@/core/http'
import { is } from '@/core/values'
import type { AreaTreeNode } from '@/data/regions/records'
import type { ProtocolItem } from './records'

/** What an applicant has to read and accept. */
export const getSysProtocolList = async () =>
  (
    await answerOf(
      $http.get<{ data: ProtocolItem[] }>(`${cigApi.QW_API_getSysProtocolList}?type=1`),
    )
  )?.data

/** The provinces with the cities in which an applicant can work. */
export const getSpCityDictAll = async () =>
  (await answerOf($http.get<{ data: AreaTreeNode }>(cigApi.getAreaTreeForSp)))?.data.children

export interface District {
  id: string
  regionName: string
}

/** The districts of a city. */
export const getSpCityRegionDictAll = async (tSpCityDict: string) =>
  (
    await answerOf(
      $http.get<{ data: District[] }>(cigApi.QW_API_getSpCityRegionDictAll, { tSpCityDict }),
    )
  )?.data

/** The service station that has given out an invitation code, or what is wrong with the code. */
export async function getYaoQingInfo(code: string): Promise<string> {
  const [, response] = await $http.get<{ data: { serviceStationFullName: string } }>(
    cigApi.QW_API_getStationInfo,
    { code },
    { loading: true },
  )
  if (!response) return '加载失败'
  return is(response.data.code, 0) ? response.data.data.serviceStationFullName : '邀请码错误'
}

/** Sends a code by SMS to somebody who has no account yet. */
export const sendRegistrationCode = (mobile: string) =>
  answerOf($http.get(`${cigApi.QW_API_getVerificationCode}/${encodeURIComponent(mobile)}`))

export interface Application {
  actualCity: string
  actualProvince: string
  username: string
  mobile: string
  verifyCode: string
}

export const submitRegistration = (application: Application) =>
  answerOf($http.post(cigApi.QW_API_submitRegistration, { ...application }))

/** Whom to ask at the partner platform. */
export const getHuichengjieMobile = async () =>
  (await answerOf($http.post(cigApi.getHuichengjieMobile)))?.msg
