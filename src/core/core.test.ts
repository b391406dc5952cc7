import { beforeEach, expect, test, vi } from 'vitest'
import { cigApi } from './request/api'
import { $cache } from './cache'
import { dateTimeText, readMoment } from './values/dates'
import { is, toCount } from './values'

beforeEach(() => {
  vi.useRealTimers()
})

test('the API table keeps the irregular paths that the server expects', () => {
  expect(cigApi.QW_API_clockIn).toMatch(/[^/]\/\/app\/sp\/clockIn$/)
  expect(cigApi.QW_API_INC_LocaluploadFile).toMatch(/app\/local\/\/uploadFile$/)
  expect(cigApi.QW_API_INC_ACTION).toMatch(/app\/inc\/$/)
  expect(cigApi.QW_API_UPDATE_VERSION_GET).toBe(20250211)
})

test('the cache gives back the type that was stored, and "" for what is absent or expired', () => {
  vi.useFakeTimers()
  $cache.put('isSpUser', 0)
  $cache.put('userinfo', { itCode: 'e1', userNameCn: '张伟' })
  $cache.putDate('state_openid', 'key', dateTimeText(Date.now() + 30 * 60_000))
  expect($cache.get('isSpUser')).toBe(0)
  expect($cache.get('userinfo')).toEqual({ itCode: 'e1', userNameCn: '张伟' })
  expect($cache.get('state_openid')).toBe('key')
  expect(localStorage.getItem('state_openid')).toBeTruthy()

  vi.advanceTimersByTime(30 * 60_000)
  expect($cache.get('state_openid')).toBe('')
  $cache.put('state_openid', 'without expiry')
  expect($cache.get('state_openid')).toBe('without expiry')
  $cache.remove('state_openid')
  expect($cache.get('state_openid')).toBe('')
})

test.each([
  [1767585600000, 1767585600000],
  ['1767585600', 1767585600000],
  ['2026-01-05 12:00:00', new Date(2026, 0, 5, 12).getTime()],
  ['2026-01-05', new Date(2026, 0, 5).getTime()],
  ['2026-01-05T04:00:00.000Z', Date.UTC(2026, 0, 5, 4)],
  ['soon', undefined],
  ['', undefined],
])('reads the timestamp %s', (value, moment) => {
  expect(readMoment(value)).toBe(moment)
})

test('a code matches as number or text, and an empty code matches nothing', () => {
  expect([is('1', 1), is(1, '1'), is('', 0), is(undefined, 0), is(0, 0), is('', '')]).toEqual([
    true,
    true,
    false,
    false,
    true,
    true,
  ])
  expect(['', undefined, '3', 4].map(toCount)).toEqual([0, 0, 3, 4])
})
