import { listOf } from '@/core/values'
import { link, type PageLink } from '@/platform/pages/routes'
import type { Chart } from '../dashboards/chart'
import type { DetailFields } from './endpoints'
import type { Measures, StatisticEntry, StatisticItem, StatisticsBlock } from './records'
import type { ProductLineDetailRouteParam } from './routes'
import { readNumber, twoDecimals, withDirector } from './values'

/** An entry of a chart tab. `entry` is missing in the first, which holds the tab's totals. */
export interface ChartSection {
  title: string
  code?: string
  entry?: StatisticEntry
  cards: { title: string; chart?: Chart }[]
}

/** The first two items count orders and the next two the settlement. Later ones have no chart. */
export function itemChart(item: Partial<StatisticItem>, position: number): Chart | undefined {
  const labels = (list: StatisticItem['openList'] = '') => listOf(list).map((one) => one.idxName)
  const numbers = (list: StatisticItem['openList'] = '') =>
    listOf(list).map((one) => readNumber(one.idxVal))
  if (position < 2) {
    const series = [
      { name: '开单', data: numbers(item.openList) },
      { name: '关单', data: numbers(item.closeList) },
    ]
    return { kind: 'orders', categories: labels(item.closeList), series }
  }
  if (position > 3) return undefined
  const costs = numbers(item.costList).map((yuan) => twoDecimals(yuan / 10_000))
  return {
    kind: 'settlement',
    categories: labels(item.costList),
    series: [
      { name: '上游应结', type: 'column', index: 1, data: costs, color: '#9cc9ea' },
      {
        name: '结费差',
        type: 'line',
        color: '#2fc25b',
        data: numbers(item.rateList).map(Math.round),
      },
    ],
  }
}

const cardsOf = (items: Partial<StatisticItem>[]) =>
  items.map((item, position) => ({
    title: item.itemName || '无',
    chart: itemChart(item, position),
  }))

/** The sections of the chart tab with this index. */
export function sectionsOf(block: StatisticsBlock | undefined, tab: number): ChartSection[] {
  if (!block?.productLineList) return []
  const sections = block.productLineList.map((entry) => ({
    title: withDirector(
      tab === 0 ? entry.productLineName : entry.projectName,
      tab === 2 ? '' : entry.productLineLeaderName,
    ),
    code: tab === 2 ? entry.projectCode : undefined,
    entry,
    cards: cardsOf(listOf(entry.itemList)),
  }))
  return [{ title: '全部', cards: cardsOf(listOf(block.itemList)) }, ...sections]
}

export type Period = Pick<ProductLineDetailRouteParam, 'dateRange' | 'searchDate'>

/** Reads "本月", "上月", "上2月" … "上5月", and the same for weeks. */
export function periodOf(label: string): Period | undefined {
  const [, back, unit] = /^(本|上[2-5]?)([月周])$/.exec(label) ?? []
  if (!back) return undefined
  return { searchDate: back === '本' ? 0 : Number(back[1] ?? 1), dateRange: unit === '月' ? 1 : 2 }
}

/** The first tab leads to a product line, the others to a project. */
export function drillDownLink(
  tab: number,
  entry: StatisticEntry,
  context: Period & Pick<ProductLineDetailRouteParam, 'businessType' | 'date'>,
): PageLink {
  const common = { ...context, statisticType: tab + 1, dataType: 1 }
  return tab === 0
    ? link('pages/qiWeixinH5/chanXianDetail/chanXianDetail', {
        param: { ...common, type: 1, dataId: entry.productLine },
      })
    : link('pages/qiWeixinH5/chanXianDetail/chanXianInfo', {
        param: { ...common, type: 0, dataId: entry.projectId, flag: '11' },
      })
}

export const measures = [
  { caption: '开单量', field: 'openCount', dataType: 1, flag: '11' },
  { caption: '关单量', field: 'closeCount', dataType: 2, flag: '22' },
  { caption: '上游应结', field: 'costUp', dataType: 3, flag: '33' },
  { caption: '结费差', field: 'settlementDifference', dataType: 3, flag: '33' },
] as const
export type Measure = (typeof measures)[number]

export function detailFieldsOf(record: ProductLineDetailRouteParam): DetailFields {
  const { type, statisticType, dataType, businessType, dataId, dateRange, searchDate, date } =
    record
  return { type, statisticType, dataType, businessType, dataId, dateRange, searchDate, date }
}

/** The four figures of a product line or project. An empty one is 0, an empty gap `emptyGap`. */
export const measureTiles = (figures: Measures, emptyGap = '0') =>
  measures.map((measure) => ({
    ...measure,
    text: figures[measure.field] || (measure.field === 'settlementDifference' ? emptyGap : 0),
  }))
