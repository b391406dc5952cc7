import { form, get, json, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { HomeStatistics, HomeTabCounts, MyToDoCounts, TodayOverview } from './homeCounts'
import type { IncidentRow, UrgedOrderRow } from './incidentRow'

/** A paged list of orders with its own filter fields. */
const orderList = <Filter extends object>(key: Parameters<typeof form>[0]) =>
  form<PageFields & Filter, Rows<IncidentRow>>(key, sign, userId)

// ---- Lists

/** With `noUser`, a list holds everybody's orders of the project or the station. */
export interface OrderScope {
  noUser?: 1
  projectId?: string
  stationId?: string
}

/** The work-order tab. `type` 1: to accept, 2: in service, 3: finished. */
export const v2getIncList = orderList<
  OrderScope & {
    type: number
    sort?: string
    projectName?: string
    incidentCode?: string
    cusUserName?: string
  }
>('v2getIncList')

/** `status` is the position in `todayStates`, from 1. */
export const getTodayIncList = orderList<{ status: number; advanceAllocationFlag?: 1 }>(
  'getTodayIncList',
)

interface VisitFields {
  type: 0
  username: string
  orderType: ''
}
export const getTomorrowIncVisitList = orderList<VisitFields>('getTomorrowIncVisitList')
export const getAfterTomorrowIncList = orderList<VisitFields>('getAfterTomorrowIncList')

/** The orders of one overview item; `status` is its `idxStatus`. */
export const getTodayOverviewStatisticsIncList = orderList<{
  searchName: string
  status: ServerCode
}>('getTodayOverviewStatisticsIncList')

/** Orders whose closing waits for the user's approval. */
export const getPersonalDataKanbanStatisticsList = orderList<{ status: 1; incidentCode: string }>(
  'QW_API_INC_GET_getPersonalDataKanbanStatisticsList',
)

/** Urged orders without a reply. */
export const getNotReplyIncidentList = form<PageFields, Rows<UrgedOrderRow>>(
  'getNotReplyIncidentList',
  sign,
  userId,
)

// ---- Counts

export const getIncTabListCount = form<NoFields, Data<HomeTabCounts>>(
  'getIncTabListCount',
  sign,
  userId,
)
/** The badges of the work-order tab and the parts tab. */
export const getAppMenuCount = form<NoFields, { incCount?: ServerCode; partsCount?: ServerCode }>(
  'getAppMenuCount',
)
export const homeStatistics = get<NoFields, { statistics?: HomeStatistics }>('homeStatistics')
export const getNotReplyCount = form<NoFields, Data<ServerCode>>('getNotReplyCount')
export const getMyToDoCount = get<NoFields, MyToDoCounts>('getMyToDoCount')
export const getTodayOverviewStatistics = form<NoFields, Data<TodayOverview>>(
  'getTodayOverviewStatistics',
  sign,
  userId,
)
export const getIncEngineeringCount = form<{ loginUser: string }, Data<ServerCode>>(
  'getIncEngineeringCount',
)

// ---- Exceptions

/** Acknowledges an exception: of an order, or of a rejected special fee. The other id is empty. */
export const zhiXiaoKnown = json<{ incidentId: string; specialCostId: string }>('zhiXiaoKnown')
