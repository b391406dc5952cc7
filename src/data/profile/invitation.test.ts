/*
 * Checks how invitation links and validity periods are read, and the order in which `goApp` opens
 * its two addresses. Both platform modules are replaced by mocks that push into one shared list.
 */
import { expect, test, vi } from 'vitest'
import { settings } from '@/core/settings'
import { goApp, readInvitation, validityOf } from './invitation'

/**
 * Vitest lifts `vi.mock` above the imports, so the list its factories use must be hoisted too.
 */
const opened = vi.hoisted((): string[] => [])
vi.mock('@/platform/openScheme', () => ({ openScheme: (url: string) => opened.push(url) }))
vi.mock('@/platform/shell', () => ({
  shell: async () => ({ openAddress: (url: string) => opened.push(url) }),
}))

test('a code that is no JSON string is not shown, and an incomplete time has no date', () => {
  expect(readInvitation({ code: 'AB12', time: '"2025-04-07"' })).toEqual({
    code: '',
    time: '2025-04-07',
  })
  const times = { effectiveTime: '2025-03-01', failureTime: '2025-03-31 23:59:59' }
  expect(validityOf({ invitationCode: 'AB12', effectiveStatus: 0, ...times })).toBe(' ~ 2025-03-31')
})

test('the installed app is tried first, its download a second later', async () => {
  vi.useFakeTimers()
  goApp()
  expect(opened).toEqual(['voVodoruva://'])
  // The async variant also lets the awaited `shell()` settle before the list is checked.
  await vi.advanceTimersByTimeAsync(1000)
  expect(opened).toEqual(['voVodoruva://', settings.androidUrl])
})
