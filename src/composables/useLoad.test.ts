/*
 * Runs `useLoad` in an app that provides a fake page, and moves a faked clock while that page is
 * hidden. The loader returns its own call number, so `load.data` tells which call the shown data
 * came from. Each step starts from the load time that the steps before have left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, effectScope, nextTick, shallowReactive } from 'vue'
import type { Page } from '@/platform/pages/stack'
import { pageKey } from '@/platform/pages/usePage'
import { useLoad } from './useLoad'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('what was loaded over an hour ago is loaded again when its page is shown', async () => {
  const page = shallowReactive({ visible: true }) as Page
  let isOffline = false
  const loader = vi.fn(() => Promise.resolve(isOffline ? undefined : loader.mock.calls.length))
  const beginAttempt = vi.fn(() => Promise.resolve(true))
  const openSheet = vi.fn(() => Promise.resolve(true))
  const setup = () => {
    useLoad(beginAttempt, { repeats: false })
    void useLoad(openSheet, { lazy: true }).reload()
    return useLoad(loader)
  }
  const app = createApp({}).provide(pageKey, page)
  const load = app.runWithContext(() => effectScope().run(setup)!)

  /** Hides the page, changes the phone's clock by some minutes, and shows the page again. */
  async function shownAfter(minutes: number) {
    page.visible = false
    await nextTick()
    vi.setSystemTime(Date.now() + minutes * 60_000)
    page.visible = true
    await vi.advanceTimersByTimeAsync(0)
    return load.data
  }
  // The ages add up: at 50 minutes call 1 still counts, at 70 call 2 replaces it.
  expect(await shownAfter(50)).toBe(1)
  expect(await shownAfter(20)).toBe(2)
  expect(await shownAfter(50)).toBe(2)
  // Call 3 fails and leaves the 2 in place. The next showing asks again after only one minute,
  // hence 4.
  isOffline = true
  expect(await shownAfter(600)).toBe(2)
  isOffline = false
  expect(await shownAfter(1)).toBe(4)
  // The phone's clock was wrong, and is put right.
  expect(await shownAfter(-600)).toBe(5)
  expect(await shownAfter(50)).toBe(5)
  expect([beginAttempt, openSheet].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})
