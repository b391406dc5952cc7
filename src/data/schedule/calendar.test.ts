/*
 * Checks the grids, month steps, grouping of marks and day names against fixed dates, many of them
 * at the end of a month or year or on a leap day. Dates go in and come out as YYYY-MM-DD texts, so
 * a shift of one day through a time zone would show up as a different text.
 */
import { expect, test } from 'vitest'
import { addToDate, marksByDay, monthGrid, weekdayLabels, weekGrid } from './calendar'
import { dayLunar, isHoliday, lunarOf } from './lunar'

// June 2025 begins on a Sunday. A grid from Sunday therefore has no days before it, while one from
// Monday steps back (0 - 1 + 7) % 7 = 6 days to 26 May.
test.each([
  // date, first weekday, first and last cell, days before and in the month
  ['2025-06-15', 'sunday', '2025-06-01', '2025-07-12', 0, 30],
  ['2025-06-15', 'monday', '2025-05-26', '2025-07-06', 6, 30],
  ['2025-03-31', 'sunday', '2025-02-23', '2025-04-05', 6, 31],
  ['2026-02-01', 'sunday', '2026-02-01', '2026-03-14', 0, 28],
  ['2024-02-29', 'sunday', '2024-01-28', '2024-03-09', 4, 29],
  ['2025-12-31', 'sunday', '2025-11-30', '2026-01-10', 1, 31],
  ['2026-01-01', 'monday', '2025-12-29', '2026-02-08', 3, 31],
] as const)('the month grid of %s from %s', (date, firstDay, first, last, before, inMonth) => {
  const days = monthGrid(date, firstDay)
  expect([days[0]?.date, days.at(-1)?.date]).toEqual([first, last])
  // The grid has 42 cells in any month, so the days after it fill what is left: 42 - 6 - 30 = 6
  // for June from Monday.
  expect(days.map(({ dayType }) => dayType)).toEqual([
    ...Array<string>(before).fill('prev'),
    ...Array<string>(inMonth).fill('normal'),
    ...Array<string>(42 - before - inMonth).fill('next'),
  ])
})

test.each([
  ['2025-03-01', 'sunday', '日23 一24 二25 三26 四27 五28 六1'],
  ['2024-02-29', 'sunday', '日25 一26 二27 三28 四29 五1 六2'],
  ['2026-01-01', 'sunday', '日28 一29 二30 三31 四1 五2 六3'],
  ['2025-03-30', 'sunday', '日30 一31 二1 三2 四3 五4 六5'],
  ['2025-03-30', 'monday', '一24 二25 三26 四27 五28 六29 日30'],
] as const)('the week of %s from %s', (date, firstDay, week) => {
  const labels = weekdayLabels(firstDay)
  // Joining each label to the day in its column proves that both functions shift by the same first
  // weekday.
  const days = weekGrid(date, firstDay).map(({ day }, column) => `${labels[column]}${day}`)
  expect(days.join(' ')).toBe(week)
})

test.each([
  ['2025-01-31', 1, '2025-02-28'],
  ['2024-03-31', -1, '2024-02-29'],
  ['2025-12-31', 1, '2026-01-31'],
])('%s moved by %i month is %s', (date, count, moved) => {
  expect(addToDate(date, count, 'month')).toBe(moved)
})

test('a mark belongs to the local day on which it falls', () => {
  const dates = ['2025-03-07 23:59:59', '2025-03-08 00:00:00', 'soon', '2025-3-7']
  // The mark without leading zeros joins the padded day, after the earlier mark, and "soon" is
  // dropped because it is no date.
  expect(Object.fromEntries(marksByDay(dates.map((date) => ({ date }))))).toEqual({
    '2025-03-07': [{ date: dates[0] }, { date: dates[3] }],
    '2025-03-08': [{ date: dates[1] }],
  })
})

// A holiday is recognised by the one name shown, so the Lantern Festival and an ordinary solar
// term have a name but are no holidays.
test.each([
  ['2026-01-01', '元旦', true],
  ['2027-02-06', '春节', true],
  ['2026-04-05', '清明节', true],
  ['2026-06-19', '端午节', true],
  ['2025-10-06', '中秋节', true],
  // Also the Mid-Autumn Festival: the solar festival comes first.
  ['2020-10-01', '国庆节', true],
  // The fifth day of a leap fifth month is no Dragon Boat Festival.
  ['2009-06-27', '初五', false],
  ['2025-07-25', '闰六月初一', false],
  ['2026-03-03', '元宵节', false],
  ['2026-04-20', '谷雨', false],
])('%s is called %s', (date, name, holiday) => {
  const lunar = lunarOf(date)
  expect([dayLunar(lunar), isHoliday(lunar)]).toEqual([name, holiday])
})
