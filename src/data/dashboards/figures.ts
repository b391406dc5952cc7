import { toCount, type ServerCode } from '@/core/values'
import type { OpenCounts, ProjectIncRow, PurviewCounts } from './records'

/** A labelled number of a summary. An empty value shows as 0; the default unit is "单". */
export type Figure = readonly [label: string, value: ServerCode | undefined, unit?: string]

/** A fraction in percent with two decimals; "0" for an empty one and for 0. */
export const percentText = (fraction?: ServerCode): string =>
  toCount(fraction) ? (toCount(fraction) * 100).toFixed(2) : '0'

export const openFigures = (counts?: Partial<OpenCounts>): Figure[] => [
  ['待接单：', counts?.waitReceiveIncCount],
  ['待分配：', counts?.waitAssignmentIncCount],
  ['待抢单：', counts?.waitGrabIncCount],
  ['处理中：', counts?.inProcessIncCount],
]

export const projectFigures = (project?: ProjectIncRow): Figure[] => [
  ['待接单：', project?.daijiedian],
  ['待分配：', project?.daifenpei],
  ['待抢单：', project?.daiqiangdan],
  ['处理中：', project?.chulizhong],
  ['未关单已超期：', project?.chaoqi],
  ['未关单不达标率：', project?.chaoQiRate, '%'],
]

/** The area board leaves out stations and projects that have only completed orders. */
export const hasOpenOrders = (row: PurviewCounts): boolean =>
  [row.waitReceiveIncCount, row.inProcessIncCount, row.overdueIncCount].some(toCount)

/** The counts that go into the route record of an order list. */
export const listCountsOf = (row: PurviewCounts) => ({
  wait: row.waitReceiveIncCount,
  process: row.inProcessIncCount,
  end: row.completedIncCount,
})
