/*
 * Turns the task progress block of a report into three lists of rows, and a row into nine tiles.
 * `taskRowsOf` picks the block of type 4, matches its items to the tabs by position and puts a
 * computed total before the CSM and BD rows. The total has the shape of a received row, so
 * `taskTilesOf` reads both through the positions in `at`.
 */
import { is, listOf } from '@/core/values'
import type { StatisticsBlock, TaskProgressRow } from './records'
import { readNumber, twoDecimals, withDirector } from './values'

export const taskTabs = ['KTR战略', 'CSM目标完成情况', 'BD目标完成情况'].map((title) => ({ title }))
const [ktr, csm, bd] = [0, 1, 2]

/** The positions of a row's figures. */
const at = {
  day: 0,
  orders: 1,
  monthTarget: 2,
  monthDone: 3,
  monthGap: 4,
  quarterTarget: 5,
  quarterDone: 6,
  quarterGap: 7,
  quarterRate: 8,
  opened: 9,
  days: 10,
  headcount: 11,
}

/**
 * Captions for a total whose rows supply none. `totalOf` makes one figure per entry, so order and
 * length must match `at`.
 */
const placeholderNames = [
  '05/18日完成',
  '',
  '05月目标',
  '05月累计完成',
  '05月差值',
  'Q1目标',
  'Q1累计完成',
  'Q1差值',
  'Q1完成率',
  '05月开单量',
  '05月天数',
  '05月人数',
]

function totalOf(rows: TaskProgressRow[], tab: number, directorName: string): TaskProgressRow {
  const idxList = placeholderNames.map((placeholder, position) => {
    // BD targets come from the first row alone: 10万 and 8万 give 10万, where CSM gives 18万.
    const isTeamTarget = tab === bd && [at.monthTarget, at.quarterTarget].includes(position)
    // Without this filter an empty figure in the last row would supply the caption and replace the
    // days with 0.
    const figures = (isTeamTarget ? rows.slice(0, 1) : rows)
      .flatMap((row) => listOf(row.idxList)[position] ?? [])
      .filter(({ idxVal }) => idxVal !== '')
    // Every row has the same days of the month: they are not added up.
    const sum = figures.reduce(
      (sum, { idxVal, sort }) => (is(sort, 11) ? 0 : sum) + readNumber(idxVal),
      0,
    )
    const idxName = figures.at(-1)?.idxName ?? placeholder
    // Rounding removes the residue of 0.1 + 0.2. The sums of gaps and rates are never displayed,
    // as `taskTilesOf` computes its own.
    return { idxName, idxVal: twoDecimals(sum), sort: position + 1 }
  })
  const dataName = tab === csm ? 'CSM合计' : 'BD合计'
  return { dataId: '', dataName, directorName, monthRankingText: '', isShow: false, idxList }
}

/** The rows of the three sub-tabs. Those of CSM and BD begin with their total. */
export function taskRowsOf(blocks: StatisticsBlock[], totalDirector: string): TaskProgressRow[][] {
  const items = listOf(blocks.find(({ type }) => is(type, 4))?.itemList)
  return taskTabs.map((_, tab) => {
    const rows = items[tab]?.taskList
    if (!rows) return []
    return tab === ktr ? rows : [totalOf(rows, tab, totalDirector), ...rows]
  })
}

export const taskTitleOf = ({ dataName, directorName }: TaskProgressRow): string =>
  dataName ? withDirector(dataName, directorName) : directorName

/** A row's place in the ranking; 0 for a total. */
export const placeOf = (tab: number, position: number) => (tab === ktr ? position + 1 : position)

/** The nine tiles of a row. The second is empty except on the CSM sub-tab. */
export function taskTilesOf(row: TaskProgressRow, tab: number, position: number) {
  const figures = listOf(row.idxList)
  const value = (index: number) => twoDecimals(readNumber(figures[index]?.idxVal))
  const ratio = (part: number, whole: number) => (whole ? part / whole : 0)
  // An amount that rounds to 0 is shown as a dash, without its unit.
  const tile = (index: number, unit: string, amount = value(index)) => ({
    caption: figures[index]?.idxName ?? '',
    text: twoDecimals(amount) ? `${twoDecimals(amount)}${unit}` : '-',
  })
  // Position 0 stands for the total, which shows opened orders per person and day: 600 / (30 * 10)
  // = 2. With no days or people `ratio` gives 0, hence a dash.
  const orders = position
    ? value(at.orders)
    : ratio(value(at.opened), value(at.days) * value(at.headcount))
  return [
    tile(at.day, '元'),
    tab === csm ? tile(at.orders, '单', orders) : { caption: '', text: '' },
    tile(at.monthTarget, '万'),
    tile(at.monthDone, '万'),
    tile(at.monthGap, '万', value(at.monthTarget) - value(at.monthDone)),
    tile(at.quarterTarget, '万'),
    tile(at.quarterDone, '万'),
    tile(at.quarterGap, '万', value(at.quarterTarget) - value(at.quarterDone)),
    tile(at.quarterRate, '%', ratio(value(at.quarterDone), value(at.quarterTarget)) * 100),
  ]
}
