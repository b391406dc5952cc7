/*
 * Moves the phone's clock and the monotonic clock separately to show that `withSleep` follows
 * whichever is ahead.
 */
import { expect, test, vi } from 'vitest'
import { createServerClock } from './clock'

const HOUR = 3_600_000

test('the time goes on while the phone sleeps, and when its clock is set back', () => {
  vi.useFakeTimers()
  const { withSleep } = createServerClock()
  const start = withSleep()
  const hours = () => Math.round((withSleep() - start) / HOUR)
  vi.setSystemTime(start + 3 * HOUR)
  expect(hours()).toBe(3)

  vi.setSystemTime(start - 24 * HOUR)
  // The phone's clock now reads 20 hours before `start`, the monotonic one 4 hours after it.
  vi.advanceTimersByTime(4 * HOUR)
  expect(hours()).toBe(4)
})
