/*
 * Checks the total of today's orders: 1, '' and '2' give 3, while tomorrow's 5 stays out.
 */
import { expect, test } from 'vitest'
import { todayTotalOf } from './homeCounts'

test('counts are added, also when they come as texts or not at all', () => {
  const counts = {
    todayWaitReceiveIncCount: 1,
    todayWaitVisitIncCount: '',
    todayInServiceIncCount: '2',
    tomorrowIncCount: 5,
  }
  expect(todayTotalOf(counts)).toBe(3)
})
