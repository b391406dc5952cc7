import { form, get, json, loading, sign, userId, type Data, type NoFields } from '@/core/endpoint'
import type { AdvertisementItem, ServiceAreaInfo, SupplementAgreement } from './records'

export const addUserLoginRecord = form<{ username: string; clientid: string; phoneModel: string }>(
  'addUserLoginRecord',
)

/** `userId` is the user's `itCode` here. */
export const getSpAdvertisingList = form<{ userId: string }, Data<AdvertisementItem[]>>(
  'QW_API_getSpAdvertisingList',
  sign,
)
/** The assistant that the home tab offers; empty without one. */
export const getChatGptSwitch = get<NoFields, { assistantId?: string }>('getChatGptSwitch', sign)
/** No screen shows this count yet. */
export const getSSLhomeCount = form('getSSLhomeCount', sign, userId)

export const getServerArea = form<NoFields, Data<ServiceAreaInfo>>('getServerArea')
/** `areaIds`: district ids, joined by ",". */
export const modifyServerArea = form<{ areaIds: string }>('modifyServerArea', loading)

/** `isSupplement`: the agreements still to accept. `recordList`: the accepted ones. */
export const supplementProtocol = get<
  NoFields,
  { isSupplement: SupplementAgreement[]; recordList: SupplementAgreement[] }
>('QW_API_INC_supplementProtocol')

/** Returns the records of a push message with the phone's position added. */
export const tuiSongGetOrderInfo =
  json<{ latitude: number | string; longitude: number | string }[]>('tuiSongGetOrderInfo')
