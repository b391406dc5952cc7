/*
 * Checks what callers of the request layer get back, and what the user sees, for accepted,
 * refused, lost and late answers. `fetch` and the page navigation are replaced, while the cache,
 * the session and the toasts are the real modules. A test typically queues an answer on `send`,
 * makes a call, then compares the result with the toast, the loading mask or the navigation. The
 * cache and the toast outlive a test, so the setup puts them back.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { shallowReactive } from 'vue'
import { loadingText, toasts } from '@/platform/overlays'
import { front, type Page } from '@/platform/pages/stack'
import { $cache } from '../cache'
import { form, get, loading, noLogin } from './endpoint'
import { callApi, sendDirect } from './index'
import { write } from './write'
import { changeUser } from '../session/user'

/**
 * Hoisted because vitest moves `vi.mock` above the imports, where ordinary constants don't exist
 * yet. `relaunch` must return a promise, as the session code calls `then` on it.
 */
const { relaunch, reloadAt, send } = vi.hoisted(() => ({
  relaunch: vi.fn(async () => {}),
  reloadAt: vi.fn(),
  send: vi.fn(),
}))
vi.stubGlobal('fetch', send)
// With no sign-in page in front or open, an expired login isn't taken for one that is already
// being handled.
vi.mock('@/platform/pages', () => ({
  frontPath: () => 'pages/module/task/taskCenter',
  isPageOpen: () => false,
  linkedAddress: () => 'pages/module/task/taskCenter',
  relaunch,
  reloadAt,
  removeTabBadge: vi.fn(),
}))

const answer = (body: object) => new Response(JSON.stringify(body))

beforeEach(() => {
  // `mockClear` forgets the calls but keeps the promise-returning body.
  relaunch.mockClear()
  send.mockReset()
  toasts.text = undefined
  $cache.put('token', 'login')
})

test.each([
  ['declared', form('isHuichengjie', loading), {}, '加载中...'],
  ['declared for a GET', get('isHuichengjie', loading), {}, '加载中...'],
  ['asked for by the caller', form('isHuichengjie'), { loading: '提交中...' }, '提交中...'],
  ['not asked for', form('isHuichengjie'), {}, undefined],
])('the loading mask of a direct request: %s', async (_name, endpoint, options, text) => {
  front.value = { layers: [], holds: shallowReactive([]) } as unknown as Page
  let shown: string | undefined
  // Reads the mask while the request is under way; afterwards it must be gone.
  send.mockImplementationOnce(async () => {
    shown = loadingText.value
    return answer({ code: 0 })
  })
  expect(await sendDirect(endpoint, {}, options)).toMatchObject({ statusCode: 200 })
  expect([shown, loadingText.value]).toEqual([text, undefined])
})

test('a refused optional read is shown and returned, a lost one only shown', async () => {
  const call = () => callApi(form('isHuichengjie'), {}, { optional: true })
  send.mockResolvedValueOnce(answer({ code: 1, errorCode: 'E1', msg: '未配置' }))
  expect(await call()).toMatchObject({ code: 1 })
  expect(toasts.text).toBe('未配置')
  send.mockRejectedValueOnce(new Error('offline'))
  expect(await call()).toBeUndefined()
  expect(toasts.text).toBe('加载失败')
})

// Both answers have code 500, so only the message tells them apart.
test('a code that the caller names is returned, unless it reports an expired login', async () => {
  const call = () => callApi(form('isHuichengjie'), {}, { codes: [500] })
  send.mockResolvedValueOnce(answer({ code: 500, msg: '是否继续？' }))
  expect(await call()).toMatchObject({ msg: '是否继续？' })
  expect(relaunch).not.toHaveBeenCalled()

  send.mockResolvedValueOnce(answer({ code: 500, msg: '登录失效，请重新登录！' }))
  expect(await call()).toBeUndefined()
  expect(relaunch).toHaveBeenCalledWith('pages/module/login/login', {
    requestPath: 'pages/module/task/taskCenter',
  })
})

test('a request before the sign-in sends no token, and its refusal is shown', async () => {
  send.mockResolvedValueOnce(answer({ code: 500, msg: '登录失效，请重新登录！' }))
  expect(await callApi(form('isHuichengjie', noLogin))).toBeUndefined()
  expect(send.mock.lastCall?.[1]).not.toHaveProperty('headers.Authorization')
  expect(toasts.text).toBe('登录失效，请重新登录！')
  expect(relaunch).not.toHaveBeenCalled()
})

test.each([
  ['an answer', () => answer({ code: 0, msg: '', data: 'his' })],
  ['a refusal', () => answer({ code: 500, msg: '库存不足' })],
  ['a lost connection', () => Promise.reject(new Error('offline'))],
])('%s that comes when another user has signed in is withheld', async (_name, late) => {
  changeUser('engineer')
  let give = () => {}
  // The answers are functions, so the rejected promise comes into being only after `give`, when
  // something already waits for it.
  send.mockReturnValue(new Promise<void>((resolve) => (give = resolve)).then(late))
  const endpoint = form('isHuichengjie')
  const results = Promise.all([callApi(endpoint), sendDirect(endpoint), write(endpoint)])
  // Sets the owner of memory and the cached name together, so the user counts as changed, but not
  // as replaced by another tab.
  changeUser('provider')
  give()
  const ended = { loginEnded: true, data: { code: '', msg: '' } }
  expect(await results).toMatchObject([undefined, ended, { state: 'refused', message: '' }])
  expect(toasts.text).toBeUndefined()
})

test('nothing is sent after another browser tab has changed the user', async () => {
  changeUser('engineer')
  // Only the cache changes; the owner stays "engineer", and the mismatch makes `isUserReplaced`
  // true.
  $cache.put('username', 'provider')
  // Not awaited, because `startAnew` returns a promise that never settles.
  void callApi(form('isHuichengjie'))
  await vi.waitFor(() => expect(reloadAt).toHaveBeenCalledWith('pages/tabBar/home/home'))
  expect(send).not.toHaveBeenCalled()
})
