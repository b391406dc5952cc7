import { tile, type CountCell } from './cells'

/** A count with its breakdown. */
export interface CountBranch {
  cell: CountCell
  /** Its sub-counts that have no further breakdown. */
  leaves?: CountCell[]
  /** The number of leaves per row. Default: two. */
  columns?: number
  branches?: CountBranch[]
}

export type CustomerTab = 'today' | 'todayVisit' | 'history'

const numbered = (tab: CustomerTab) => (label: string, number: number) =>
  tile(label, `${tab}${number}Count`)
const today = numbered('today')
const visit = numbered('todayVisit')
const history = numbered('history')

/** The orders opened today, step by step: each row divides the first count of the row above. */
export const todayRows: CountCell[][] = [
  [today('今日开单', 1)],
  [today('今日已接单', 2), today('今日待接单', 4), today('今日已撤单', 3)],
  [today('已联系客户', 5), today('待联系客户', 6)],
  [today('已预约上门时间', 7), today('待预约上门时间', 8)],
  [today('已出发工单', 9), today('待出发工单', 10)],
  [today('已到达现场', 11), today('待到达现场', 12)],
  [today('已完工工单', 13), today('待完工工单', 14)],
  [today('已关单', 15), today('待关单', 16)],
]

export const visitTree: CountBranch = {
  cell: visit('计划上门单', 1),
  branches: [
    { cell: visit('待上门工单', 6), leaves: [visit('原计划上门单', 2), visit('改约至今日单', 3)] },
    {
      cell: visit('改约或撤单', 4),
      leaves: [
        visit('甲方原因改约', 13),
        visit('青梧原因改约', 15),
        visit('客户原因改约', 14),
        visit('不可抗因素改约', 16),
        visit('改约待审核', 17),
        visit('撤单', 18),
      ],
    },
    {
      cell: visit('已上门工单', 5),
      leaves: [
        visit('已到达现场', 7),
        visit('待到达现场', 8),
        visit('已完成工单', 9),
        visit('待完成工单', 10),
        visit('已审核工单', 11),
        visit('待审核工单', 12),
      ],
    },
  ],
}

export const historyTiles = [
  history('已开单', 1),
  history('待关单', 2),
  history('已撤单', 3),
  history('已关单', 4),
]
