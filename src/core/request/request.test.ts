import { beforeEach, expect, test, vi } from 'vitest'
import { loadingText } from '@/platform/overlays'
import { $cache } from '../cache'
import { form, get, loading } from './endpoint'
import { callApi, sendDirect } from './index'

const { relaunch, send } = vi.hoisted(() => ({ relaunch: vi.fn(async () => {}), send: vi.fn() }))
vi.stubGlobal('fetch', send)
vi.mock('@/platform/pages', () => ({
  isPageOpen: () => false,
  relaunch,
  removeTabBadge: vi.fn(),
}))

const answer = (body: object) => new Response(JSON.stringify(body))

beforeEach(() => {
  relaunch.mockClear()
  $cache.put('token', 'login')
})

test.each([
  ['declared', form('isHuichengjie', loading), {}, '加载中...'],
  ['declared for a GET', get('isHuichengjie', loading), {}, '加载中...'],
  ['asked for by the caller', form('isHuichengjie'), { loading: '提交中...' }, '提交中...'],
  ['not asked for', form('isHuichengjie'), {}, undefined],
])('the loading mask of a direct request: %s', async (_name, endpoint, options, text) => {
  let shown: string | undefined
  send.mockImplementationOnce(async () => {
    shown = loadingText.value
    return answer({ code: 0 })
  })
  expect(await sendDirect(endpoint, {}, options)).toMatchObject({ statusCode: 200 })
  expect([shown, loadingText.value]).toEqual([text, undefined])
})

test('a code that the caller names is returned, unless it reports an expired login', async () => {
  const call = () => callApi(form('isHuichengjie'), {}, { codes: [500] })
  send.mockResolvedValueOnce(answer({ code: 500, msg: '是否继续？' }))
  expect(await call()).toMatchObject({ msg: '是否继续？' })
  expect(relaunch).not.toHaveBeenCalled()

  send.mockResolvedValueOnce(answer({ code: 500, msg: '登录失效，请重新登录！' }))
  expect(await call()).toBeUndefined()
  expect(relaunch).toHaveBeenCalledWith('pages/module/login/login')
})
