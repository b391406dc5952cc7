import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useSave } from './useSave'

const page = vi.hoisted(() => ({
  state: 'visible',
  back: vi.fn(),
  listeners: [] as (() => void)[],
}))
vi.mock('vue', async (original) => ({
  ...(await original()),
  onUnmounted: (run: () => void) => page.listeners.push(run),
}))
vi.mock('@/platform/pages', () => ({
  onShow: (run: () => void) => page.listeners.push(run),
  onHide: (run: () => void) => page.listeners.push(run),
  usePage: () => ({
    back: page.back,
    isOpen: () => page.state !== 'closed',
    isVisible: () => page.state === 'visible',
  }),
}))

async function become(state: 'visible' | 'hidden' | 'closed') {
  page.state = state
  page.listeners.forEach((run) => run())
  await vi.runAllTimersAsync()
}

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(page, { state: 'visible', back: vi.fn(), listeners: [] })
})
afterEach(() => void vi.useRealTimers())

test('is busy from the tap until the page has gone, and sends once', async () => {
  const { busy, save } = useSave()
  const send = vi.fn(async () => true)
  void save({ send, delay: 500 })
  expect(busy.value).toBe(true)
  await vi.advanceTimersByTimeAsync(499)
  expect(page.back).not.toHaveBeenCalled()
  await vi.runAllTimersAsync()
  await save({ send })
  expect([send.mock.calls.length, page.back.mock.calls.length, busy.value]).toEqual([1, 1, true])
  await become('closed')
  expect(busy.value).toBe(false)
})

test('a late answer takes effect at once, and leaves only a visible page', async () => {
  const accepted = vi.fn()
  void useSave().save({ send: async () => true, accepted })
  await become('hidden')
  expect(accepted).toHaveBeenCalledOnce()
  expect(page.back).not.toHaveBeenCalled()
  await become('visible')
  expect(page.back).toHaveBeenCalledOnce()

  void useSave().save({ send: async () => true, accepted })
  await become('closed')
  expect(accepted).toHaveBeenCalledTimes(2)
  expect(page.back).toHaveBeenCalledOnce()
})
