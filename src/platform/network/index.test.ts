/*
 * Runs a download and a request against a fake clock and a `fetch` that never answers, to check
 * that time spent asleep in the background doesn't count as a stall.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { download, request } from '.'

afterEach(() => vi.useRealTimers())

test.each([
  ['a download', () => download('https://store.example/1.mp4')],
  ['a request', () => request({ method: 'GET', url: 'https://api.example' })],
])('%s that stalls is given up, but not for a minute in the background', async (_, start) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', (_url: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((_resolve, reject) => (signal.onabort = () => reject(new Error('aborted'))))
  })
  const ended = vi.fn()
  void start().catch(ended)
  await vi.advanceTimersByTimeAsync(30_000)

  // Timers sleep in the background; the clock doesn't.
  vi.setSystemTime(Date.now() + 600_000)
  // The 60-second timer fires here, finds the clock 600 seconds past its due time, and starts a
  // full new minute instead of aborting.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(ended).toHaveBeenCalledOnce()
})
