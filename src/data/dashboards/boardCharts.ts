/*
 * Builds plain `Chart` values from counts by name, station backlogs and period rows, and leaves
 * the drawing to others. Counts pass through `toCount` on the way, as the server may send them as
 * text. `pieChart`, `countColumns`, `backlogSeries` and `periodSeries` do the shared work, and the
 * other functions choose names, colours and what stands in when there is no data. The functions
 * keep no state and leave their arguments unchanged.
 */
import dayjs from 'dayjs'
import { listOf, toCount, type OrEmpty, type ServerCode } from '@/core/values'
import type { Chart, ChartSeries } from './chart'
import type { CountsByName, PeriodCounts, StationBacklog } from './records'

/* Turns the answers of the dashboards into charts. */

type NamedCount = readonly [name: string, count: ServerCode]

const noData = '暂无数据'
export const statusRed = '#f74963'

/**
 * `Object.entries` puts keys that look like whole numbers first, in ascending order, and the
 * others in the order in which they came. The order of slices and columns follows from that.
 */
const entriesOf = (counts: OrEmpty<CountsByName>): NamedCount[] => Object.entries(counts || {})

/**
 * The fraction is passed on unscaled: 0.86 stays 0.86 and does not become 86.
 */
export const gaugeChart = (fraction?: ServerCode): Chart => ({
  kind: 'gauge',
  categories: [],
  series: [{ name: '', data: toCount(fraction) }],
})

/** Without data, the pie is empty or one whole slice named `placeholder`. */
export function pieChart(slices: readonly NamedCount[], placeholder?: string): Chart {
  // The 1 is no count; it only gives the single slice a size, so that it fills the pie.
  const empty: NamedCount[] = placeholder ? [[placeholder, 1]] : []
  // Slices that are all 0 would be drawn as equal shares.
  const shown = slices.some(([, count]) => toCount(count)) ? slices : empty
  const series = shown.map(([name, count]) => ({ name, data: toCount(count) }))
  return { kind: 'pie', categories: [], series }
}

type SeriesLook = Omit<ChartSeries, 'data'>

/** One series of columns. Without counts it is one column of 0 in the look of `placeholder`. */
function countColumns(counts: NamedCount[], look: SeriesLook, placeholder?: SeriesLook): Chart {
  // Only an empty list brings the placeholder. Counts that are all 0 keep their columns, unlike in
  // `pieChart`.
  if (!counts.length && placeholder) {
    return { kind: 'column', categories: [noData], series: [{ ...placeholder, data: [0] }] }
  }
  // The axis ends one above the highest column: 3 and 7 give 8. With no data `max` stays
  // undefined, since `Math.max()` of nothing is -Infinity.
  const data = counts.map(([, count]) => toCount(count))
  return {
    kind: 'column',
    categories: counts.map(([name]) => name),
    series: [{ ...look, data }],
    max: data.length ? Math.max(...data) + 1 : undefined,
  }
}

/**
 * For an answer whose counts are all 0, the pie shows the placeholder while the columns still show
 * each status at 0. `color` applies only if there is at least one count.
 */
export const statusCharts = (counts: OrEmpty<CountsByName>, color: string): Chart[] => [
  pieChart(entriesOf(counts), noData),
  countColumns(
    entriesOf(counts),
    { name: '未关单状态', color },
    { name: noData, color: statusRed },
  ),
]

/**
 * Has no placeholder, so an empty answer gives a chart with neither categories nor data.
 */
export const cityTopChart = (counts: OrEmpty<CountsByName>): Chart =>
  countColumns(entriesOf(counts), { name: '单量', color: '#ffcf10' })

/**
 * The placeholder keeps the name of the series; only the category says that there is no data.
 */
export const cityChart = (counts: OrEmpty<CountsByName>): Chart =>
  countColumns(entriesOf(counts), { name: '单量' }, { name: '单量' })

export const nodeChart = (nodes: { nodeName: string; total: ServerCode }[]): Chart =>
  countColumns(
    nodes.map(({ nodeName, total }) => [nodeName, total]),
    { name: '单量' },
    { name: noData },
  )

/**
 * Without `colors` both entries are undefined, and the series carry no colour of their own.
 */
const backlogSeries = (rows: StationBacklog[], colors: string[] = []): ChartSeries[] => [
  { name: '未关单量', color: colors[0], data: rows.map(({ total }) => toCount(total)) },
  { name: '未关单超期量', color: colors[1], data: rows.map(({ overdue }) => toCount(overdue)) },
]

/** The first ten stations, with the first at the right end. */
export function overdueChart(stations: (StationBacklog & { name: string })[]): Chart {
  // `slice` makes a copy first, because `reverse` works in place and would otherwise turn the
  // caller's list around. Of twelve stations, the tenth comes out first and the first last.
  const rows = stations.slice(0, 10).reverse()
  return { kind: 'column', categories: rows.map(({ name }) => name), series: backlogSeries(rows) }
}

export function stationChart(stations: (StationBacklog & { veltra_code: string })[]): Chart {
  // One made-up row keeps the chart from being blank. The limit below still asks for `stations`,
  // so that row sets none; totals of 5 and 9 give 11.
  const rows = stations.length ? stations : [{ veltra_code: noData, total: 0, overdue: 0 }]
  return {
    kind: 'column',
    categories: rows.map((row) => row.veltra_code),
    series: backlogSeries(rows, ['#8543e0', '#f04864']),
    max: stations.length ? Math.max(...rows.map(({ total }) => toCount(total))) + 2 : undefined,
  }
}

/** No chart unless the answer holds its three lists. */
export function trendCharts(lists: OrEmpty<OrEmpty<ServerCode[]>[]>): Chart[] {
  // Drops the first element of each list, so the three stay aligned; a missing list stays missing.
  const [labels, opened, closed] = listOf(lists).map((list) => list && list.slice(1))
  // Asks whether the lists are there, not whether they hold anything: three empty lists still make
  // a chart, without points.
  if (!labels || !opened || !closed) return []
  // `map` also hands `toCount` the index, so a second parameter added to that function would
  // change these figures.
  const series = [
    { name: '开单量', data: opened.map(toCount) },
    { name: '关单量', data: closed.map(toCount) },
  ]
  return [{ kind: 'trend', categories: labels.map(String), series }]
}

/**
 * Shared by `weekChart`, which sets no colours, and `monthsChart`, which sets both.
 */
const periodSeries = (rows: PeriodCounts[], colors: string[] = []): ChartSeries[] => [
  { name: '开单量', color: colors[0], data: rows.map(({ count }) => toCount(count)) },
  { name: '关单量', color: colors[1], data: rows.map(({ gCount }) => toCount(gCount)) },
]

/** The rows are matched by position to the seven days that end today. */
export const weekChart = (days: PeriodCounts[], today = new Date()): Chart => ({
  kind: 'line',
  categories: [6, 5, 4, 3, 2, 1, 0].map((ago) => dayjs(today).subtract(ago, 'day').format('M-D')),
  series: periodSeries(days),
})

/**
 * `cRate` is drawn as sent, without the multiplication by 100 that `rateTextOf` applies to its
 * fraction.
 */
export const monthsChart = (months: PeriodCounts[]): Chart => ({
  kind: 'months',
  categories: months.map(({ date }) => date),
  series: [
    ...periodSeries(months, ['#2fc25b', '#ffcf10']),
    {
      name: '超期率(%)',
      data: months.map(({ cRate }) => toCount(cRate)),
      color: '#1890ff',
      index: 1,
      style: 'curve',
      disableLegend: true,
    },
  ],
})
