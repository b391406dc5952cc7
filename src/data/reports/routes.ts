import type { ServerCode } from '@/core/values'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/qiWeixinH5/warSituationPage': { date?: string }
    'pages/qiWeixinH5/yiChangZhiBiao': { date?: string }
    'pages/qiWeixinH5/duoXiangMuTotal/duoXiangMuTotal': { date?: string }
    'pages/qiWeixinH5/chanXianDetail/chanXianDetail': { param?: ProductLineDetailRouteParam }
    'pages/qiWeixinH5/chanXianDetail/chanXianInfo': { param?: ProductLineDetailRouteParam }
    'pages/qiWeixinH5/taskDetail/taskDetail': TaskQuery
    'pages/qiWeixinH5/taskDetail/taskInfo': TaskQuery
  }
}

export interface ProductLineDetailRouteParam {
  /** 1: `dataId` is a product line, 0: a project. */
  type?: number
  /** The tab of the statistics page, from 1. */
  statisticType?: number
  businessType?: ServerCode
  date?: string
  /** 1: months, 2: weeks. */
  dateRange?: ServerCode
  /** How many periods back. */
  searchDate?: ServerCode
  dataId?: string
  /** 1: orders opened, 2: orders closed, 3: settlement. */
  dataType?: number
  /** The highlighted measure: "11", "22" or "33", like `dataType`. */
  flag?: string
  /** The product line through which the project was reached. */
  productLineId?: string
}

export interface TaskDetailRouteParam {
  nowDate?: string
  /** 1 to 3: a row of that sub-tab. 4: a project. */
  taskIndex?: ServerCode
  dataId?: string
  dataName?: string
}

/** A link from outside may carry the record's fields as plain keys. */
type TaskQuery = { param?: TaskDetailRouteParam } & Partial<
  Record<keyof TaskDetailRouteParam, string>
>
