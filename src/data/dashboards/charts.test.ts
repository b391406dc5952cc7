/*
 * Checks the path from server replies to drawn charts: first the data that the builders in
 * `boardCharts` make, then the options and heights derived from it. The last tests cover the
 * tooltip text, the figures of the boards and the time slots of visits. The replies mix numbers,
 * numeric strings and empty strings, because the builders have to cope with all of these.
 */
import { expect, it } from 'vitest'
import * as charts from './boardCharts'
import type { Chart } from './chart'
import { chartHeight, chartOptions } from './chartOptions'
import { hasOpenOrders, percentText } from './figures'
import { tooltipText } from './plotOptions'
import type { PurviewCounts } from './records'
import { slotAt, tappedSlot } from './visitSlots'

const upTo = (length: number) => Array.from({ length }, (_, index) => index + 1)
/**
 * Builds three equal lists, each a heading followed by 1 to `length`, and takes the first chart.
 * The cast is needed because the result can be an empty list, as when one of the lists is missing.
 */
const trendOf = (length: number) =>
  charts.trendCharts(upTo(3).map(() => ['heading', ...upTo(length)]))[0] as Chart
/**
 * Ten stations with the same name, so the width per category stays fixed and only the length of
 * the name or the number varies.
 */
const stationsOf = (name: string, total: number) =>
  charts.overdueChart(upTo(10).map(() => ({ name, total, overdue: total })))
const noData = '暂无数据'

// `toMatchObject` ignores properties that a case leaves out, but arrays must have the same length,
// so `{}` still demands an element. The charts are built while this table is evaluated; a builder
// that throws fails the whole file, not one case.
it.each<[string, unknown, object]>([
  [
    'a later, larger city sets the maximum',
    charts.cityTopChart({ 上海: 2, 北京: '9' }),
    { categories: ['上海', '北京'], series: [{ data: [2, 9] }], max: 10 },
  ],
  [
    'the monitor has no city placeholder',
    charts.cityTopChart(''),
    { categories: [], max: undefined },
  ],
  [
    'the sketch has one',
    charts.cityChart({}),
    { categories: [noData], series: [{ name: '单量', data: [0] }] },
  ],
  [
    'no nodes',
    charts.nodeChart([]),
    { categories: [noData], series: [{ name: noData, data: [0] }] },
  ],
  [
    'no statuses: a whole pie and a red column, whatever the colour of the page',
    charts.statusCharts('', '#29c35a'),
    [{ series: [{ name: noData, data: 1 }] }, { series: [{ data: [0], color: '#f74963' }] }],
  ],
  [
    'statuses that are all 0 are not drawn as equal shares',
    charts.statusCharts({ 待接单: 0, 服务中: '' }, '#29c35a'),
    [{ series: [{ name: noData }] }, { categories: ['待接单', '服务中'] }],
  ],
  [
    'a later, larger station sets the maximum',
    charts.stationChart([3, 8].map((total) => ({ veltra_code: `Z${total}`, total, overdue: 1 }))),
    { max: 10, series: [{ data: [3, 8] }, { data: [1, 1] }] },
  ],
  [
    'no stations',
    charts.stationChart([]),
    { categories: [noData], series: [{ data: [0] }, { data: [0] }] },
  ],
  [
    'the first ten overdue stations, reversed',
    charts.overdueChart([...'ABCDEFGHIJKL'].map((name) => ({ name, total: 1, overdue: 1 }))),
    { categories: [...'JIHGFEDCBA'] },
  ],
  [
    'seven days across the end of a month',
    charts.weekChart([], new Date(2025, 2, 5)),
    { categories: ['2-27', '2-28', '3-1', '3-2', '3-3', '3-4', '3-5'] },
  ],
  [
    'a trend without its headings',
    trendOf(2),
    { categories: ['1', '2'], series: [{ data: [1, 2] }, {}] },
  ],
  ['a trend with a list missing', charts.trendCharts([['a'], ['b'], '']), []],
])('chart data: %s', (_, chart, expected) => expect(chart).toMatchObject(expected))

// The options are all made for a width of 400. Twenty columns thus get 400 * 0.45 / 20 = 9 pixels
// each. For ten stations with two columns each, the value 1200 is about 23 pixels wide but has
// only about 16, so it is turned. In the case of the two lines, points up to 15 % of the highest
// value, here 1.5, keep their label above.
it.each<[string, Chart, object]>([
  [
    'a gauge rounds its text',
    charts.gaugeChart(0.876),
    { series: [{ detail: { formatter: '88%' } }] },
  ],
  ['a half rounds up', charts.gaugeChart(0.145), { series: [{ detail: { formatter: '15%' } }] }],
  [
    'columns share 45 % of the width, under one division and without a legend',
    charts.cityChart(Object.fromEntries(upTo(20).map((count) => [`c${count}`, count]))),
    { series: [{ barMaxWidth: 9 }], yAxis: [{ max: 21, interval: 21 }], legend: { show: false } },
  ],
  [
    'eight values scroll, seven in view',
    trendOf(8),
    { dataZoom: [{ startValue: 0, endValue: 6 }, {}] },
  ],
  [
    'values wider than their column are turned, not hidden',
    stationsOf('站', 1200),
    { series: [{}, { label: { rotate: 90 }, labelLayout: { hideOverlap: false } }] },
  ],
  [
    'the lower of two points is labelled from below, unless it lies on the axis',
    charts.trendCharts([
      ['', 'a', 'b', 'c'],
      ['', 9, 7, 0],
      ['', 8, 10, 5],
    ])[0] as Chart,
    {
      series: [
        { data: [9, { value: 7, label: { position: 'bottom' } }, 0] },
        { data: [{ value: 8, label: { position: 'bottom' } }, 10, 5] },
      ],
    },
  ],
  ['the tooltip is never HTML', trendOf(2), { tooltip: { renderMode: 'richText' } }],
  [
    'the overdue rate is a curve on the right axis, and not in the legend',
    charts.monthsChart([{ date: '25-01', count: 5, gCount: 4, cRate: '7' }]),
    {
      legend: { data: ['开单量', '关单量'] },
      series: [{ yAxisIndex: 0 }, { yAxisIndex: 0 }, { yAxisIndex: 1, smooth: true, data: [7] }],
    },
  ],
])('chart options: %s', (_, chart, expected) =>
  expect(chartOptions(chart, 400)).toMatchObject(expected),
)

it('grows by the length of long station names, which stand upright', () => {
  const long = stationsOf('呼和浩特市华信科技服务有限公司', 1)
  expect(chartOptions(long, 272)).toMatchObject({ xAxis: { axisLabel: { rotate: 90 } } })
  // The long name has 15 characters of 11 pixels, 165 in all. Upright, it adds 165 less one font
  // size, which is 154; the short name adds nothing.
  expect(chartHeight(long, 272) - chartHeight(stationsOf('站', 1), 272)).toBeGreaterThan(150)
})

// Seven is the last length that fits without scrolling; the table above covers eight.
it('does not scroll a trend of seven values, and lists each series in its tooltip', () => {
  expect(chartOptions(trendOf(7), 400).dataZoom).toBeUndefined()
  // The index serves as the value, so the first one is 0 and must still appear in the text.
  const touched = ['开单量', '关单量'].map((seriesName, value) => ({
    name: '3-5',
    seriesName,
    value,
  }))
  expect(tooltipText(touched)).toBe('3-5 开单量:0\n3-5 关单量:1')
})

it('formats rates, and hides rows with nothing but completed orders', () => {
  // Empty and zero fractions give a bare "0", without the two decimals of the others.
  expect([0.347, '1', 0, ''].map(percentText)).toEqual(['34.70', '100.00', '0', '0'])
  const row = { waitReceiveIncCount: '0', inProcessIncCount: '', completedIncCount: 12 }
  // Both rows have completed orders, and only the second has an overdue one. That alone is enough
  // to keep it.
  const rows = [0, '1'].map((overdueIncCount) => ({ ...row, overdueIncCount }) as PurviewCounts)
  expect(rows.map(hasOpenOrders)).toEqual([false, true])
})

// The first two cases lie on either side of 18:00, which already belongs to the fourth slot. The
// texts are compared exactly, including seconds and spaces, which differ from slot to slot.
it.each([
  [slotAt(new Date(2025, 0, 1, 17, 59, 59)), 3, '12:00:00-18:00:00'],
  [slotAt(new Date(2025, 0, 1, 18)), 4, '18:00:00 - 24:00:00'],
  [tappedSlot(2), 2, '6:00-12:00'],
])('builds the visit slot %o', (slot, type, timeInterval) =>
  expect(slot).toEqual({ type, timeInterval }),
)
