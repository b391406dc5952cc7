import { is, toCount, type ServerCode } from '@/core/values'
import type { BarePath } from '@/platform/pages'
import type { CountCell } from '../coordination/cells'
import type { HomeStatistics, TodayOverviewItem } from '../incident/lists/homeCounts'
import type { TaskCounts } from '../tasks/records'

/** The warnings shown until the server has sent its own, with their counts. */
export const defaultOverview: TodayOverviewItem[] = [
  '今日未及时接单',
  '今日未及时上门',
  '未及时到达现场',
  '未及时服务完成',
  '次日未及时接单',
  '备件未及时申请',
  '备件到达未及时上门',
  '备件未及时退返',
].map((itemName, index) => ({ itemName, itemCount: '', isClick: 1, idxStatus: index + 1 }))

export const yuJingTotalOf = (items: TodayOverviewItem[]): number =>
  items.reduce((total, { itemCount }) => total + Math.max(toCount(itemCount), 0), 0)

/** The two lines of a warning's name. A name without any known word is not split. */
export function labelLinesOf(name = ''): string[] {
  const cuts = { 备件到达: 4, 今日: 2, 备件: 2, 未及时: 3 }
  const [, cut] = Object.entries(cuts).find(([word]) => name.includes(word)) ?? []
  return cut ? [name.slice(0, cut), name.slice(cut)] : [name]
}

export const overviewCellOf = (
  item: TodayOverviewItem,
): CountCell & { item: TodayOverviewItem } => ({
  item,
  field: String(item.idxStatus),
  label: labelLinesOf(item.itemName),
  title: item.itemName,
  alarming: toCount(item.itemCount) > 0,
  plain: is(item.isClick, 0),
  blank: !is(item.isClick, 0) && !is(item.isClick, 1),
})

/** The counts of the personal board. One that has not arrived yet is `undefined`. */
export const personalCountsOf = (statistics?: HomeStatistics, tasks?: TaskCounts) =>
  ({
    todayExam: statistics?.todayExam,
    todayTrain: statistics?.todayTrain,
    notBooked: statistics?.notBooked,
    waitAppointment: toCount(statistics?.waitAppointment),
    closeAuditOrder: toCount(statistics?.closeAuditOrder),
    waitSpecialCost: toCount(statistics?.waitSpecialCost),
    renwuTotal: tasks && toCount(tasks.myCount) + toCount(tasks.myWkCount),
    fbCount: tasks?.fbCount,
  }) satisfies Record<string, ServerCode | undefined>

export type PersonalCounts = ReturnType<typeof personalCountsOf>

/** The tiles of the personal board. `homeOnly`: the tile opens its page only from the home tab. */
export const personalTiles: {
  title: string
  field: keyof PersonalCounts
  path?: BarePath
  homeOnly?: true
}[] = [
  { title: '今日考试', field: 'todayExam', path: 'pages/module/train/train' },
  { title: '今日培训', field: 'todayTrain', path: 'pages/module/train/train' },
  { title: '未预约', field: 'notBooked' },
  {
    title: '改约待确认',
    field: 'waitAppointment',
    path: 'pages/tabBar/other/waitAppointment',
    homeOnly: true,
  },
  {
    title: '待关单审批',
    field: 'closeAuditOrder',
    path: 'pages/tabBar/workorder/workorderClosePage',
    homeOnly: true,
  },
  {
    title: '待审批特费',
    field: 'waitSpecialCost',
    path: 'pages/tabBar/other/specialFee/waitSpecialCost',
    homeOnly: true,
  },
  { title: '我的任务', field: 'renwuTotal', path: 'pages/module/task/taskCenter' },
  { title: '我发布的任务', field: 'fbCount', path: 'pages/module/task/taskCenter' },
]
