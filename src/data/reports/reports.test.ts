/*
 * Pins down how report texts become numbers, periods, chart series, links and tiles. The task
 * tests at the end build rows from strings of figures, send them through `taskRowsOf` to get the
 * sub-tabs with their totals, and read the tiles from the result. They share the same two rows, so
 * a changed figure there shifts several expected texts at once.
 */
import { expect, it } from 'vitest'
import { drillDownLink, itemChart, periodOf } from './productLines'
import type { StatisticEntry, StatisticsBlock, TaskProgressRow } from './records'
import { taskRowsOf, taskTilesOf } from './tasks'
import { readNumber } from './values'

it.each([
  ['12.5万', 12.5],
  ['超目标3万', 3],
  ['-4.2万', -4.2],
  ['1,200元', 1200],
  ['1.25E7', 12_500_000],
  ['7单', 7],
  ['-', 0],
  ['', 0],
])('reads %j as %d', (text, number) => expect(readNumber(text)).toBe(number))

// `searchDate` counts the periods back and `dateRange` tells months (1) from weeks (2). A label
// that is not recognised gives undefined, not the current period.
it.each([
  ['本月', { searchDate: 0, dateRange: 1 }],
  ['上3月', { searchDate: 3, dateRange: 1 }],
  ['上周', { searchDate: 1, dateRange: 2 }],
  ['上6周', undefined],
])('reads the period %s', (label, period) => expect(periodOf(label)).toEqual(period))

it('charts orders, then the settlement in 10,000 yuan, then nothing', () => {
  const list = (...values: string[]) => values.map((idxVal) => ({ idxName: '本月', idxVal }))
  const item = {
    openList: list('3', '-'),
    closeList: list('2', '1'),
    costList: list('123456', '-'),
    rateList: list('37.6%', '-'),
  }
  const values = (position: number) =>
    itemChart(item, position)
      ?.series.map(({ data }) => data)
      .flat()
  // 123456 yuan becomes 12.35 and 37.6% becomes 38, while "-" is drawn as 0.
  expect([1, 2, 4].map(values)).toEqual([[3, 0, 2, 1], [12.35, 0, 38, 0], undefined])
})

it('leads from the third tab straight to the project', () => {
  const entry = { productLine: 'line', projectId: 'project' } as StatisticEntry
  expect(drillDownLink(2, entry, { searchDate: 1, dateRange: 2 })).toEqual({
    path: 'pages/qiWeixinH5/chanXianDetail/chanXianInfo',
    query: {
      param: {
        type: 0,
        statisticType: 3,
        dataId: 'project',
        dataType: 1,
        flag: '11',
        searchDate: 1,
        dateRange: 2,
      },
    },
  })
})

/**
 * The place in the string decides `sort`, so the eleventh figure gets 11, the mark of the days
 * that a total must not add up.
 */
const rowOf = (values: string) =>
  ({
    idxList: values
      .split(' ')
      .map((idxVal, index) => ({ idxName: `n${index}`, idxVal, sort: index + 1 })),
  }) as TaskProgressRow
const rows = [
  rowOf('0.1元 3单 10万 12.5万 - 30万 10万 - - 400单 30 6'),
  rowOf('0.2元 - 8万 0.1万 - 20万 5万 - - 200单 30 4'),
]
const tasksOf = (...lists: (TaskProgressRow[] | '')[]) =>
  taskRowsOf(
    [{ type: '4', itemList: lists.map((taskList) => ({ taskList })) } as StatisticsBlock],
    '某人',
  )

// The 2单 of the CSM total is (400 + 200) orders over 30 days times (6 + 4) people.
it.each([
  ['the CSM total sums all but the days', 1, 0, '0.3元,2单,18万,12.6万,5.4万,50万,15万,35万,30%'],
  [
    'the BD total has the targets of its first row',
    2,
    0,
    '0.3元,,10万,12.6万,-2.6万,30万,15万,15万,50%',
  ],
  ['a CSM row shows its own orders, or a dash', 1, 2, '0.2元,-,8万,0.1万,7.9万,20万,5万,15万,25%'],
  ['KTR has no total', 0, 0, '0.1元,,10万,12.5万,-2.5万,30万,10万,20万,33.33%'],
])('task tiles: %s', (_, tab, position, texts) => {
  const row = tasksOf(rows, rows, rows)[tab]?.[position] as TaskProgressRow
  expect(
    taskTilesOf(row, tab, position)
      .map(({ text }) => text)
      .join(),
  ).toBe(texts)
})

it('keeps the other sub-tabs when one has no list', () => {
  // A sub-tab without a list gets no total either. KTR has its two rows, BD the same two below a
  // total.
  expect(tasksOf(rows, '', rows).map((list) => list.length)).toEqual([2, 0, 3])
})
