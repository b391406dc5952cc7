/*
 * Runs the navigation actions of the home tab against a fake `fetch`, page opener and shell, so
 * that only the requested paths, addresses and request bodies are checked. The cache is filled
 * before each test because the actions and the signed request read the user from it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { navGongChengPage } from '@/composables/incident/gongChenMove'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { $store } from '@/core/store'
import { getSSLhomeCount } from '@/data/home/endpoints'
import { pages } from '@/pages'
import {
  chaKANclick,
  dianQianMi,
  goKnowledge,
  goLiaoTianList,
  jiQiHomeEv,
  openApp,
  patternEv,
} from './homeWays'

/**
 * `vi.mock` is moved above the imports, so the mocks its factories use must be created in
 * `vi.hoisted` to exist by then.
 */
const { send, openPage, openAddress } = vi.hoisted(() => ({
  send: vi.fn(),
  openAddress: vi.fn(),
  openPage: vi.fn(),
}))
vi.stubGlobal('fetch', send)
vi.mock('@/platform/pages', () => ({ openPage }))
vi.mock('@/platform/shell', () => ({ shell: () => ({ openAddress }) }))

beforeEach(() => {
  $cache.put('state_openid', 'key')
  $cache.put('username', 'engineer')
  // The body of a `Response` can be read only once, so each test gets a new one.
  send.mockResolvedValue(new Response(JSON.stringify({ code: 0, assistantId: 'a/1' })))
})

test('each action opens its page, and the assistant gets the user name', async () => {
  const others = [dianQianMi, chaKANclick, goLiaoTianList, goKnowledge, patternEv, navGongChengPage]
  await jiQiHomeEv(openPage)
  for (const go of others) await go()
  const opened = openPage.mock.calls.flat() as string[]
  // The assistant and the six others must open seven different pages, so a path used twice fails
  // here.
  expect(new Set(opened).size).toBe(7)
  expect(opened.filter((path) => !Object.hasOwn(pages, path))).toEqual([])
  // The slash in `a/1` must arrive encoded as `%2F`.
  expect($store.jiQiRenPath).toMatch(/\/chat\/index\?gptsAssistantId=a%2F1&userId=engineer$/)
})

test('the count is requested for the signed-in user', async () => {
  expect(await callApi(getSSLhomeCount)).toBeDefined()
  expect(send.mock.lastCall).toMatchObject([
    expect.stringMatching(/getSSLhomeCount$/),
    { body: 'userId=engineer&sign=key' },
  ])
})

test('an outside address goes to the system', async () => {
  await openApp('https://example.com/app')
  expect(openAddress).toHaveBeenCalledWith('https://example.com/app')
})
