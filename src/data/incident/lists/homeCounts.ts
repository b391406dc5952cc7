import { toCount, type ServerCode } from '@/core/values'

/** How many orders each list of the home tab holds. */
export interface HomeTabCounts {
  todayWaitReceiveIncCount?: ServerCode
  todayWaitVisitIncCount?: ServerCode
  todayWaitArrivedIncCount?: ServerCode
  todayInServiceIncCount?: ServerCode
  todayAbnormalIncCount?: ServerCode
  tomorrowIncCount?: ServerCode
  advanceAllocationIncCount?: ServerCode
  tomorrowIncVisitCount?: ServerCode
  afterTomorrowIncCount?: ServerCode
}

/** The lists of the home tab's first day, each with its count. The server numbers them from 1. */
export const todayStates = [
  { name: '待接单', count: 'todayWaitReceiveIncCount' },
  { name: '待上门', count: 'todayWaitVisitIncCount' },
  { name: '待到达', count: 'todayWaitArrivedIncCount' },
  { name: '服务中', count: 'todayInServiceIncCount' },
  { name: '异常', count: 'todayAbnormalIncCount' },
  { name: '明日工单', count: 'tomorrowIncCount' },
] as const satisfies { name: string; count: keyof HomeTabCounts }[]

/** The number of today's orders. Tomorrow's orders are on the same tab but are not counted. */
export const todayTotalOf = (counts: HomeTabCounts): number =>
  sum(...todayStates.slice(0, -1).map(({ count }) => counts[count]))

export interface HomeStatistics {
  todayExam?: ServerCode
  todayTrain?: ServerCode
  notBooked?: ServerCode
  waitAppointment?: ServerCode
  closeAuditOrder?: ServerCode
  waitSpecialCost?: ServerCode
  notLive?: ServerCode
  /** Parts whose return is due, and how the user is reminded of them. */
  pendingPartCount?: ServerCode
  pendingPartContent?: string
}

/** The counts of a coordinator's pending work. */
export interface MyToDoCounts {
  jdCount?: ServerCode
  lxCount?: ServerCode
  gyqrCount?: ServerCode
  fpCount?: ServerCode
  gdshCount?: ServerCode
  kgdCount?: ServerCode
  tfshCount?: ServerCode
}

export function toDoTotalOf(counts: MyToDoCounts): number {
  return sum(
    counts.jdCount,
    counts.lxCount,
    counts.gyqrCount,
    counts.fpCount,
    counts.gdshCount,
    counts.kgdCount,
    counts.tfshCount,
  )
}

/** One warning of the home tab; `idxStatus` names it when its orders are asked for. */
export interface TodayOverviewItem {
  itemName: string
  itemCount: ServerCode
  isClick: ServerCode
  idxStatus: ServerCode
}

export interface TodayOverview {
  itemList: TodayOverviewItem[]
  underperformingItems: string[]
}

const sum = (...counts: (ServerCode | undefined)[]): number =>
  counts.reduce<number>((total, count) => total + toCount(count), 0)
