/*
 * Checks that a fresh sign key stays usable when the phone's clock is a day wrong, and ends on
 * time if the server sent its date.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { $cache } from '../cache'
import { signKey } from './signKey'

const HOUR = 3_600_000

const server = vi.hoisted(() => ({ fetch: vi.fn() }))
vi.stubGlobal('fetch', server.fetch)

beforeEach(() => {
  vi.useFakeTimers()
  server.fetch.mockReset()
})

test.each([
  ['a day ahead', 24, true],
  ['a day behind', -24, true],
  ["a day ahead, and the server's unknown", 24, false],
])('with the clock %s, a new sign key is kept', async (_title, hours, sendsDate) => {
  // The server's time: with 24, the key's end lies 22 hours in the phone's past; with -24, 26
  // hours ahead.
  const now = Date.now() - hours * HOUR
  server.fetch.mockImplementation(async () =>
    Response.json(
      { code: 0, appkey: 'key', failureTime: now + 2 * HOUR },
      { headers: sendsDate ? { date: new Date(now).toUTCString() } : {} },
    ),
  )
  expect(await signKey()).toBe('key')
  expect(await signKey()).toBe('key')
  expect(server.fetch).toHaveBeenCalledOnce()
  // Without a date the key is stored with no expiry.
  if (!sendsDate) return

  // The header has whole seconds.
  vi.advanceTimersByTime(2 * HOUR + 1000)
  expect($cache.get('state_openid')).toBe('')
})
