import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, effectScope, shallowReactive } from 'vue'
import type { Page } from '@/platform/pages/stack'
import { pageKey } from '@/platform/pages/usePage'
import { useCountdown } from './useCountdown'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const ended = vi.fn()
const scope = effectScope()
const countdown = () => scope.run(() => useCountdown(ended))!

beforeEach(() => ended.mockClear())

test('follows the clock, also while the phone sleeps, and ends once', () => {
  const { left, start } = countdown()
  start(90)
  expect(left.value).toBe(90)
  vi.advanceTimersByTime(1000)
  expect(left.value).toBe(89)

  vi.setSystemTime(Date.now() + 80_300)
  vi.advanceTimersByTime(1000)
  expect(left.value).toBe(8)

  vi.advanceTimersByTime(7699)
  expect(ended).not.toHaveBeenCalled()
  vi.advanceTimersByTime(60_000)
  expect(left.value).toBe(0)
  expect(ended).toHaveBeenCalledOnce()
})

test('a restart replaces the running countdown, and closing the page stops it', () => {
  const { left, start } = countdown()
  start(5)
  start(60)
  vi.advanceTimersByTime(10_000)
  expect(ended).not.toHaveBeenCalled()
  scope.stop()
  vi.advanceTimersByTime(60_000)
  expect(left.value).toBe(50)
  expect(ended).not.toHaveBeenCalled()
})

test('skips ticks on a hidden page, catches up when it shows, and still ends on time', () => {
  const page = shallowReactive({ visible: false }) as Page
  const { left, start } = createApp({})
    .provide(pageKey, page)
    .runWithContext(() => useCountdown(ended))
  start(90)
  vi.advanceTimersByTime(30_000)
  expect(left.value).toBe(90)
  page.visible = true
  expect(left.value).toBe(60)

  page.visible = false
  vi.advanceTimersByTime(60_000)
  expect(ended).toHaveBeenCalledOnce()
  page.visible = true
  expect(ended).toHaveBeenCalledOnce()
})
