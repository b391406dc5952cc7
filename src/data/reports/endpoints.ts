import { form, json, loading, type Data } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  ProductLineDetail,
  ProductLineStatistics,
  ProjectMeasures,
  SettledOrder,
  TaskProgressDetail,
  WarSituationReport,
  WholeCountryAbnormalReport,
} from './records'
import type { ProductLineDetailRouteParam } from './routes'

/* The reports are opened by links from enterprise WeChat and need no sign-in. */

/** The report day; when empty, the server chooses it. */
interface OfDay {
  date: string
}

export const getDayIncPartInfosToWeChat = form<OfDay, WarSituationReport>(
  'getDayIncPartInfosToWeChat',
  loading,
)
export const getQuangGuoYiChangWeChat = form<OfDay, WholeCountryAbnormalReport>(
  'getQuangGuoYiChangWeChat',
  loading,
)
export const getProProductLineStatisticsInfosToWeChat = form<
  OfDay & { statisticType: number },
  Data<ProductLineStatistics>
>('getProProductLineStatisticsInfosToWeChat', loading)

export type DetailFields = Omit<ProductLineDetailRouteParam, 'flag'>

/** Lists the projects of a product line, or the orders of a project. */
export const productLineDetail = <Row extends ProjectMeasures | SettledOrder>() =>
  json<DetailFields, ProductLineDetail<Row>>('getProProductLineStatisticsDetailsInfo', loading)

/** `item` is the route record's `taskIndex`. `type` 0: the month, 1: the quarter. */
export const getPersonalTasksCompletionProgressDetailsInfo = json<
  { item?: ServerCode; type: number; dataId?: string; dataName?: string; date?: string },
  TaskProgressDetail
>('getPersonalTasksCompletionProgressDetailsInfo', loading)
