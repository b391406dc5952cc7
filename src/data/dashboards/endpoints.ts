/*
 * Defines the requests of the dashboards, grouped by page, as typed functions made by `get` and
 * `form`. The first type argument describes the fields to send and the second the reply. These
 * types hold at compile time only, so nothing here checks what the server returns. Some replies
 * use the common `Data` wrapper and others have a key of their own, so callers have to read each
 * one by its declared shape.
 */
import { form, get, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  CityRanking,
  CityVisitRow,
  CountsByName,
  FoundIncidentRow,
  IncStatistics,
  PeriodCounts,
  ProductLineTotal,
  ProjectIncRow,
  ProjectPurviewRow,
  SaleRecord,
  StationBacklog,
  StationPurviewRow,
  StationVisitRow,
} from './records'

interface OfProject {
  projectId: string
}

/**
 * Shared by the status request of the project monitor and the node request of the area board, so a
 * change here affects both.
 */
export interface StatusFilter {
  /**
   * Takes one of the values in `deliveryTypes`.
   */
  deliveryTypeId: ServerCode
  /** Two dates joined by "~"; empty for any time. */
  openIncidentTime: string
}

/** The values of `deliveryTypeId`. */
export const deliveryTypes = [
  { name: '上门', value: 1 },
  { name: '约修', value: 2 },
  { name: '寄修', value: 3 },
  { name: '远程', value: 4 },
]

// ---- Hub

export const getIncStatistics = form<NoFields, { incStatistics: IncStatistics }>(
  'QW_API_INC_MONITOR_PROJECT_ALLCOUNT',
)
export const productLineList = get<{ projectName: string }, Data<ProductLineTotal[]>>(
  'QW_API_INC_monitor_projectLine_list',
  loading,
)
/** The projects of a product line, or one project by its id. */
export const projectIncList = get<
  { productLine?: string; projectName?: string; projectId?: string },
  Data<ProjectIncRow[]>
>('QW_API_INC_MONITOR_PROJECT_LIST')
/**
 * Unlike the other requests here, this one is paged, and it passes `sign` and `userId` as well.
 */
export const getAllIncidentList = form<
  PageFields & { incidentCode: string },
  Rows<FoundIncidentRow>
>('QW_API_INC_getAllIncidentList', sign, userId)

// ---- Project monitor

export const monitoredProjects = get<
  NoFields,
  Data<{ projectId: string; projectName: string; total: ServerCode }[]>
>('QW_API_INC_MONITOR_PROJECT')
/**
 * The choices come directly under `list`, not in the `Data` wrapper.
 */
export const serviceTypes = get<OfProject, { list: { name: string; value: ServerCode }[] }>(
  'QW_API_INC_GET_SERVICETYPE',
)
/** In percent. `projectSla` 1: of the project, 2: of all projects. */
export const slaOverdueRate = form<OfProject & { projectSla: number }, Data<ServerCode>>(
  'QW_API_INC_MONITOR_SLAOVERDUE',
)
export const unclosedByStatus = form<OfProject & StatusFilter, Data<CountsByName>>(
  'QW_API_INC_MONITOR_NOTSINGLESTATE',
)
/** `area` 1: the unclosed orders, 2: all. */
export const unclosedByCity = form<OfProject & { area: number }, Data<CountsByName>>(
  'QW_API_INC_MONITOR_NOTSINGLECITY',
)
/** Three lists, each after a heading: the labels, the orders opened, the orders closed. */
export const orderTrend = form<OfProject & { trend: string; time: string }, Data<ServerCode[][]>>(
  'QW_API_INC_MONITOR_COUNTCHANGE',
)
/**
 * Takes no project. Stations are identified by `name` here, but by `veltra_code` in
 * `unclosedByStation`.
 */
export const overdueByStation = get<NoFields, Data<(StationBacklog & { name: string })[]>>(
  'QW_API_INC_MONITOR_OVERDUE',
)

// ---- Project sketch

export const ordersByCity = form<OfProject & { isAll: 2 }, Data<CountsByName>>(
  'QW_API_INC_MONITOR_PROJECT_MAPECHARTS',
)
/**
 * The literal type makes callers send `isAll` and allows no value but 2.
 */
export const unclosedByStation = form<
  OfProject & { isAll: 2 },
  Data<(StationBacklog & { veltra_code: string })[]>
>('QW_API_INC_MONITOR_PROJECT_CITYECHARTS')
/** "week": the last seven days. "month": the last twelve months. */
export const orderStatistics = form<
  OfProject & { statisticsType: 'week' | 'month' },
  Data<PeriodCounts[]>
>('QW_API_ICN_MONITOR_PROJECT_TIMECHANGE')

// ---- Area board

export const purviewStatistics = form<NoFields, { incStatistics: IncStatistics }>(
  'QW_API_MONITOR_AREA_ALLCOUNT',
)
export const purviewStations = get<NoFields, Data<StationPurviewRow[]>>(
  'QW_API_MONITOR_AREA_INCSTATION',
)
export const purviewProjects = get<NoFields, Data<ProjectPurviewRow[]>>(
  'QW_API_MONITOR_AREA_INCPROJECT',
)
/**
 * Takes the same fields as `unclosedByStatus`, but the reply is a list of rows with a name and a
 * total, so the two results can't be swapped.
 */
export const unclosedByNode = form<
  OfProject & StatusFilter,
  Data<{ nodeName: string; total: ServerCode }[]>
>('QW_API_MONITOR_AREA_STATUSE')

// ---- Sales statistics

export const salesCityRanking = form<NoFields, { cityRankings: CityRanking[] }>(
  'SKYLARK_GET_CITYSALERANKING',
)
export const salesByCustomer = form<
  NoFields,
  { cusStatistics: { customerName: string; cusProductProportion: ServerCode }[] }
>('SKYLARK_GET_CUSTSROUSE')
export const salesByProvince = form<
  NoFields,
  { areaStatistics: { areaName: string; areaProductCount: ServerCode }[] }
>('SKYLARK_GET_PROVINDIS')
/**
 * The customers come under the same key as in `salesByCustomer`, but their number is
 * `customerValue` instead of `cusProductProportion`.
 */
export const salesOfCity = form<
  { areaId: string },
  {
    cusStatistics: { customerName: string; customerValue: ServerCode }[]
    productList: SaleRecord[]
  }
>('SKYLARK_GET_CITYPRODUCT_DETAIL')

// ---- Visit preview

export interface VisitSlotFields {
  date: string
  /**
   * Has to describe the same quarter as `type`: 3 goes with 12:00 to 18:00, for example. The
   * functions in `visitSlots` return the two together, which keeps them in step.
   */
  timeInterval: string
  /** The quarter of the day, from 1. */
  type: number
}
export const visitsByCity = form<VisitSlotFields, { cityIncStatisticsList: CityVisitRow[] }>(
  'INPREVIEW_GETCITYINC_BYTIME',
)
/**
 * Narrows the slot to one area. Send the same slot fields as for `visitsByCity`, or the stations
 * won't belong to the city figures on display.
 */
export const visitsByStation = form<
  VisitSlotFields & { areaId: string },
  { cityIncStationStatisticsList: StationVisitRow[] }
>('INPREVIEW_GETCOUNT_BYCITY')
