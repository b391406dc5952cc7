/*
 * Checks that a refused cancellation leaves the session alone and an accepted one clears the
 * token, with `fetch` and the page navigation mocked.
 */
import { expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { unsubscribe } from './unsubscribe'

const { relaunch, send } = vi.hoisted(() => ({ relaunch: vi.fn(), send: vi.fn() }))
vi.stubGlobal('fetch', send)
vi.mock('@/platform/pages', () => ({ relaunch, removeTabBadge: vi.fn() }))

test('cancelling the account signs out only when the server accepts', async () => {
  $cache.put('token', 'login')
  $cache.put('state_openid', 'sign')
  // The HTTP status is 200 by default, so only `code` in the body tells of the refusal.
  send.mockResolvedValueOnce(new Response('{"code":500,"msg":"尚有未完成的工单"}'))
  await unsubscribe()
  expect($cache.get('token')).toBe('login')
  expect(relaunch).not.toHaveBeenCalled()

  send.mockResolvedValueOnce(new Response('{"code":0}'))
  await unsubscribe()
  expect($cache.get('token')).toBe('')
})
