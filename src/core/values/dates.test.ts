import { afterEach, expect, test, vi } from 'vitest'
import { dateFromToday, dateTimeText, weekdayText } from './dates'

afterEach(() => void vi.useRealTimers())

test.each([
  ['2025-03-07', '2025-03-07 00:00:00', '周五'],
  ['2025/3/9 9:05', '2025-03-09 09:05:00', '周日'],
  [new Date(2025, 2, 8, 23, 59, 30).getTime(), '2025-03-08 23:59:30', '周六'],
  ['', '', ''],
  ['待定', '', ''],
  [undefined, '', ''],
])('%j is written as %j', (value, text, weekday) => {
  expect([dateTimeText(value), weekdayText(value)]).toEqual([text, weekday])
})

test.each([
  [new Date(2025, 11, 31), 1, 'day', '2026-01-01'],
  [new Date(2025, 2, 7), 10, 'year', '2035-03-07'],
  [new Date(2024, 1, 29), -10, 'year', '2014-02-28'],
] as const)('%s plus %d %s is %s', (today, amount, unit, date) => {
  vi.useFakeTimers({ now: today })
  expect(dateFromToday(amount, unit)).toBe(date)
})
