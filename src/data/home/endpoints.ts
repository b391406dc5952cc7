import { form, get, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  AdvertisementItem,
  EngineeringOrderRow,
  GrabIncidentRow,
  HelpItem,
  MapOrderCard,
  MapOrderMarker,
  Notice,
  NoticeRow,
  ProposalItem,
  ServiceAreaInfo,
  SupplementAgreement,
} from './records'
import type { ReceivingFields } from './serviceArea'
import type { TaskCounts } from '../tasks/records'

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

/** The task centre asks for this too. `loginUser` is the user's `itCode`. */
export const getMyTaskCount = form<{ loginUser: string }, Data<TaskCounts>>('getMyTaskCount')

// ---- Service area and agreements

export const getServerArea = form<NoFields, Data<ServiceAreaInfo>>('getServerArea')
/** `areaIds`: district ids, joined by ",". */
export const modifyServerArea = form<{ areaIds: string }>('modifyServerArea', loading)
/** Submits the receiving information for review. `areaIds` and `brandId` are joined by ",". */
export const saveUserReceivingAreaForHome = form<ReceivingFields>(
  'saveUserReceivingAreaForHome',
  userId,
)

/** `isSupplement`: the agreements still to accept. `recordList`: the accepted ones. */
export const supplementProtocol = get<
  NoFields,
  { isSupplement: SupplementAgreement[]; recordList: SupplementAgreement[] }
>('QW_API_INC_supplementProtocol')
export const saveSupplementProtocol = get<{ protocolId: string }>(
  'QW_API_INC_saveSupplementProtocol',
)

// ---- Notices, help and proposals

/** `offset` is the page number, from 1. */
export interface OffsetFields {
  offset: number
  limit: number
}
interface ListPage<Row> {
  list: Row[]
  total: ServerCode
}

export const selectAnnouncement = form<OffsetFields, ListPage<NoticeRow>>(
  'QW_API_INC_selectAnnouncement',
  sign,
  userId,
)
export const selectOneAnnouncement = form<{ id: string }, { list: Notice }>(
  'QW_API_INC_selectOneAnnouncement',
  sign,
  userId,
)

export const selectHelp = form<NoFields, { list: HelpItem[] }>('QW_API_INC_selectHelp', sign)
export const selectOneHelp = form<{ id: string }, { one: HelpItem }>(
  'QW_API_INC_selectOneHelp',
  sign,
)

/** `userId` is the user's `itCode` in both. */
export const selectComment = form<OffsetFields & { userId: string }, ListPage<ProposalItem>>(
  'QW_API_INC_selectComment',
  sign,
)
export const saveComment = form<{ userId: string; content: string }>('QW_API_INC_saveComment', sign)

// ---- Engineering orders, grab orders and the map

export const getIncEngineeringList = form<PageFields & { status: 5 }, Rows<EngineeringOrderRow>>(
  'getIncEngineeringList',
  sign,
  userId,
)

type GrabFields = PageFields & { type: 0; username: string; orderType: 'qiangDan' }
export const getWaitGrabIncList = form<GrabFields, Rows<GrabIncidentRow>>(
  'getWaitGrabIncList',
  sign,
  userId,
)
export const getHistoryGrabIncList = form<GrabFields, Rows<GrabIncidentRow>>(
  'getHistoryGrabIncList',
  sign,
  userId,
)

export const getWaitAndProcessingList = form<
  { keyword: string; myLatitude: ServerCode; myLongitude: ServerCode },
  Data<MapOrderMarker[]>
>('QW_API_getWaitAndProcessingList', loading)
export const getIncidentMapModeDetail = get<{ incidentId: string }, Data<MapOrderCard>>(
  'QW_API_getIncidentMapModeDetail',
)

// ---- Push messages

/** Returns the records of a push message with the phone's position added. */
export const tuiSongGetOrderInfo =
  json<{ latitude: number | string; longitude: number | string }[]>('tuiSongGetOrderInfo')
