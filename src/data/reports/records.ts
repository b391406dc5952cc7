import type { Received, ServerCode } from '@/core/values'

type Values<Field extends string> = Record<Field, ServerCode>

export interface ReportDate {
  beiJingTime: string
  lunar: string
}

export interface NamedValue {
  name: string
  value: ServerCode
}

export interface WarSituationReport {
  dateVO: { otherInfo: ReportDate }
  incidentVo: {
    /** `closeIncProjectName` is a count, despite its name. */
    otherInfo: Values<
      | 'addIncValue'
      | 'addIncProjectCount'
      | 'closeIncName'
      | 'closeIncValue'
      | 'closeIncProjectName'
      | 'altogetherHandle'
      | 'daifenpaiHandle'
      | 'daijiedanHandle'
      | 'daiqiangdanHandle'
      | 'chulizhongHandle'
      | 'chaoshiHandle'
    >
    incDataList: NamedValue[]
  }
  overdueVo: { incDataList: NamedValue[] }
  partVo: {
    otherInfo: Values<
      | 'applyPartsValue'
      | 'altogetherApplyValue'
      | 'qingtongSatisfyValue'
      | 'changshangSatisfyValue'
      | 'oweGoodsValue'
      | 'notShippedValue'
      | 'exceedCount3Name'
      | 'exceedCount3Value'
      | 'exceedCount7Name'
      | 'exceedCount7Value'
    >
    /** The parts most owed, highest first. */
    incDataList: NamedValue[]
  }
}

export interface AbnormalOrder {
  regionName: string
  projectName: string
  incidentCode: string
  province: string
  /** The time and the text of the last follow-up. */
  supervisorDate: string
  context: string
  service: string
  handledBy: string
  responsibleUserName: string
  governorName: string
}

export interface WholeCountryAbnormalReport {
  dateVO: { otherInfo: ReportDate }
  list: {
    idxName: string
    idxValue: ServerCode
    groupList: { groupName: string; list: AbnormalOrder[] }[]
  }[]
}

/** A figure of one period, such as "上2月". The value "-" means none. */
export interface PeriodValue {
  idxName: string
  idxVal: ServerCode
}

export type StatisticItem = Received<{
  itemName: string
  openList: PeriodValue[]
  closeList: PeriodValue[]
  /** In yuan. */
  costList: PeriodValue[]
  /** Texts that end in "%". */
  rateList: PeriodValue[]
}>

export type StatisticEntry = Received<{
  productLine: string
  productLineName: string
  projectId: string
  projectName: string
  projectCode: string
  productLineLeader: string
  productLineLeaderName: string
  itemList: StatisticItem[]
}>

export type TaskProgressRow = Received<{
  dataId: string
  dataName: string
  directorName: string
  monthRankingText: string
  /** Not 0: the row has a detail page. */
  isShow: ServerCode | boolean
  /** Twelve figures as texts with their units; `tasks.ts` names their positions. */
  idxList: { idxName: string; idxVal: ServerCode; sort: ServerCode }[]
}>

/** One tab of the product-line statistics. */
export type StatisticsBlock = Received<{
  /** 1 to 3: a tab of charts. 4: the tasks. */
  type: ServerCode
  businessType: ServerCode
  businessTypeName: string
  productLineList: StatisticEntry[]
  /** The totals over all entries; in the task block, the rows of each sub-tab. */
  itemList: (Partial<StatisticItem> & { taskList?: TaskProgressRow[] })[]
}>

export type ProductLineStatistics = StatisticsBlock[]

export type Measures = Values<'openCount' | 'closeCount' | 'costUp' | 'settlementDifference'>

export interface SettledOrder {
  incidentCode: string
  /** 0: not closed yet. */
  isBack?: ServerCode
  costUp: ServerCode
  costDifference: ServerCode
}

export interface ProductLineDetail<Row> {
  baseInfo: Measures & { productLineName?: string; projectName?: string; director: string }
  /** The period's label. */
  itemName: string
  date: string
  list: Row[]
}

export interface ProjectMeasures extends Measures {
  projectId: string
  projectName: string
  director: string
}

export type Receivables = Values<'monthCompleteAmount' | 'quarterCompleteAmount'>

export interface TaskProgressDetail {
  month: ServerCode
  quarter: string
  timeRange: string
  overview: Receivables & { dataName: string; directorName: string }
  proList?: (Receivables & { dataId: string; dataName: string; director: string })[]
  incList?: SettledOrder[]
}
