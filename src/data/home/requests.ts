import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { $http, SIGN } from '@/core/http'

/** The requests of the home tab beside those of the work orders. */

/** `pwdMsg` warns of a password that ends soon, and is else empty. */
export const sendPwdExpiredMsg = () =>
  $http.post<{ pwdMsg?: string }>(cigApi.QW_API_sendPwdExpiredMsg, {
    username: $cache.get('username'),
  })

export const addUserLoginRecord = () =>
  $http.post(cigApi.addUserLoginRecord, {
    username: $cache.get('username'),
    clientid: $cache.get('clientId') || 'h5',
    phoneModel: $cache.get('phoneModel'),
  })

export interface AdvertisementItem {
  /** The id of the picture's file. */
  photo: string
  /** HTML. */
  content: string
  title: string
}

export const getSpAdvertisingList = () => {
  const { itCode = '' } = $cache.get('userinfo') || {}
  return $http.post<{ data: AdvertisementItem[] | '' }>(cigApi.QW_API_getSpAdvertisingList, {
    sign: SIGN,
    userId: itCode,
  })
}

/** The assistant that the home tab offers; empty without one. */
export const getChatGptSwitch = () =>
  $http.get<{ assistantId?: string }>(cigApi.getChatGptSwitch, { sign: SIGN })

/** No screen shows this count yet. */
export const getSSLhomeCount = () =>
  $http.post(cigApi.getSSLhomeCount, { sign: SIGN, userId: $cache.get('username') })
