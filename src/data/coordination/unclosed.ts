/*
 * Describes the boards of unclosed orders: the tables of columns and tiles, the filter, and the
 * scopes that lead from a count to its orders. A tile's field does double duty, as the key of its
 * count in an answer and as the scope sent in the next request. Fields must therefore match the
 * server's names exactly, while labels can change freely. The row types derive from the column
 * tables, and the small functions below look up or add by the same tables.
 */
import { toCount, type ServerCode } from '@/core/values'
import { tile, type CountCell, type Counts } from './cells'
import type { CountBranch } from './customerTiles'
import type { ProjectFilter } from './projects'

// ---- Totals by region ---------------------------------------------------------------------------

export interface UnclosedPropertyTab {
  name: string
  count: ServerCode
  value: ServerCode
}

export const ageColumns = [
  tile('≤3天', 'dl3'),
  tile('≤7天', 'dl7'),
  tile('≤15天', 'dl15'),
  tile('≤30天', 'dl30'),
  tile('>30天', 'dg30'),
]
export type AgeField = (typeof ageColumns)[number]['field']
/**
 * `count` comes with each row besides the age fields and has no entry in `ageColumns`.
 */
export type UnclosedRegionRow = { name: string } & Counts<AgeField | 'count'>

// ---- The customer's board -----------------------------------------------------------------------

export interface UnclosedFilter extends ProjectFilter {
  processProperty: ServerCode
  sinceIncCreateDays: ServerCode
  izAppointOverdue: ServerCode
}

/**
 * One shared object: spread it to set a field, since a change in place would reach everyone who
 * uses it.
 */
export const noFilter: UnclosedFilter = {
  projectIds: '',
  projectType: '',
  processProperty: '',
  sinceIncCreateDays: '',
  izAppointOverdue: '',
}

/** The filter fields whose choices are a dictionary. */
export const dictionaryFilters = [
  { field: 'processProperty', label: '服务类别', dictType: 'process_property' },
  { field: 'sinceIncCreateDays', label: '开单时长', dictType: 'since_inc_create_days' },
  { field: 'izAppointOverdue', label: '预约超期', dictType: 'yes_no' },
] as const

/** A tile's field name, and a day count's or nothing. */
export interface UnclosedScope {
  /**
   * A field of `unclosedTree`, such as `appointTotal`.
   */
  incScope: string
  /**
   * A field of `dayTiles`, such as `appointCountOfToday`, when the orders are narrowed to a day.
   */
  incAppointScope: string
}

/**
 * Two rules hold for the fields. Each occurs once, because `tileTitleOf` stops at the first match.
 * Those in the branch 已预约 begin with `appoint` and the others do not, because `isAppointmentTile`
 * goes by that prefix and is case-sensitive: `unAppointTotal` does not match.
 */
export const unclosedTree: CountBranch = {
  cell: tile('总单数', 'incTotal'),
  branches: [
    {
      cell: tile('已预约', 'appointTotal'),
      branches: [
        {
          cell: tile('未分配', 'appointUnAssignedTotal'),
          leaves: [
            tile('首次未分配', 'appointUnAssignedFirstTime'),
            tile('一线退回', 'appointUnAssignedRejected'),
          ],
        },
        {
          cell: tile('已分配', 'appointAssignedTotal'),
          leaves: [
            tile('已上过一次门', 'appointAssignedVisited'),
            tile('未上门', 'appointAssignedUnVisit'),
          ],
        },
      ],
    },
    {
      cell: tile('未预约', 'unAppointTotal'),
      columns: 3,
      leaves: [
        tile('待接单', 'unAppointUnAccept'),
        tile('待联系', 'unAppointUnVisit'),
        tile('上过门', 'unAppointVisited'),
      ],
    },
    {
      cell: tile('待关单', 'toCloseTotal'),
      columns: 3,
      leaves: [
        tile('审批中', 'toCloseAuditing'),
        tile('审批通过', 'toCloseAudited'),
        { ...tile('审批驳回', 'toCloseAuditRejected'), alarming: true },
      ],
    },
  ],
}

/**
 * Flattens a branch depth first: its own cell, then its leaves, then each sub-branch in the same
 * way. The defaults end the recursion where a branch has no more below it.
 */
const cellsOf = ({ cell, leaves = [], branches = [] }: CountBranch): CountCell[] => [
  cell,
  ...leaves,
  ...branches.flatMap(cellsOf),
]
/**
 * Searches the tree only, so a field of `dayTiles` gives an empty title.
 */
export const tileTitleOf = (field: string): string =>
  cellsOf(unclosedTree).find((cell) => cell.field === field)?.title ?? ''

/** "已预约" and the tiles below it: their orders can be divided by the day of the appointment. */
export const isAppointmentTile = (field: string): boolean => field.startsWith('appoint')

/**
 * These fields begin with `appoint` as well, so `isAppointmentTile` is also true of them; pass it
 * a field of the tree.
 */
export const dayTiles = [
  tile('今天前', 'appointCountOfPrevDays'),
  tile('今天', 'appointCountOfToday'),
  tile('明天', 'appointCountOfTomorrow'),
  { ...tile('3-7天', 'appointCountOf3Days'), title: '3天后' },
  tile('7天后', 'appointCountOf7Days'),
]
export type DayField = (typeof dayTiles)[number]['field']

export const reasonColumns = [
  tile('<3', 'dayOf3'),
  tile('3<7', 'dayOf3to7'),
  tile('7<15', 'dayOf7to15'),
  tile('15<30', 'dayOf15to30'),
  tile('>30', 'dayOf30'),
]
export type ReasonField = (typeof reasonColumns)[number]['field']
export type ReasonRow = { reasonId: ServerCode; firstReasonName: string } & Counts<ReasonField>

/**
 * A column added to `reasonColumns` enters the total by itself. `toCount` matters for counts sent
 * as text: without it, 0 + '2' would be '02'.
 */
export const reasonTotalOf = (row: ReasonRow): number =>
  reasonColumns.reduce((sum, { field }) => sum + toCount(row[field]), 0)
