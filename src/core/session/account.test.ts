/*
 * Walks through the sign-out dialog twice, first declining and then confirming, and checks what is
 * left in the cache and the store.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { modals } from '@/platform/overlays'
import { askToSignOut } from './account'
import { $cache } from '../cache'
import { $store } from '../store'
import { signatureOf } from '@/data/incident/store'

const relaunch = vi.hoisted(() => vi.fn())
// `relaunch` may return nothing here, since `signOut` discards the result of `goLogin`.
vi.mock('@/platform/pages', () => ({
  relaunch,
  removeTabBadge: vi.fn(),
  switchTab: vi.fn(),
}))

beforeEach(() => {
  relaunch.mockClear()
  $cache.put('token', 'login')
  $cache.put('state_openid', 'sign')
  $cache.put('username', 'engineer')
  $cache.put('userinfo', { itCode: 'engineer', userNameCn: '陈志远' })
})

test('a sign-out keeps what the next sign-in needs, and nothing of the user', async () => {
  signatureOf('1').qinMinId = 'his'
  $store.videoImgUrl = 'his video'
  $cache.put('baoMingAreaId', '310101')
  $cache.put('weiOpenid', 'phone')
  // Not awaited yet: the promise settles only after the dialog is answered below.
  const declined = askToSignOut()
  modals[0]?.answer(false)
  await declined
  expect($cache.get('token')).toBe('login')

  const confirmed = askToSignOut()
  modals[0]?.answer(true)
  await confirmed
  expect([$cache.get('token'), $cache.get('userinfo')]).toEqual(['', ''])
  expect([$cache.get('state_openid'), $cache.get('username')]).toEqual(['sign', 'engineer'])
  expect([$cache.get('baoMingAreaId'), $cache.get('weiOpenid')]).toEqual(['', 'phone'])
  expect([$store.signatures, $store.videoImgUrl]).toEqual([{}, ''])
  // Exactly one argument: unlike an expired login, a sign-out passes no `requestPath` to return
  // to.
  expect(relaunch).toHaveBeenCalledWith('pages/module/login/login')
})
