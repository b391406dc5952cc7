/*
 * Checks that a switch change is named after an accepted save and yields nothing after a refused
 * one, and that the links carry the account and a plain nickname. The profile editor is mocked, so
 * nothing is sent.
 */
import { expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { onChagne, unlistedLinks } from './myWays'

/**
 * Vitest moves `vi.mock` above the imports, so the function its factory returns has to be created
 * in `vi.hoisted`.
 */
const saveProfile = vi.hoisted(() => vi.fn())
vi.mock('@/data/profile/editors', () => ({ saveProfile }))

test('the quick switch names the new receiving state only once it is saved', async () => {
  saveProfile
    .mockResolvedValueOnce({ state: 'accepted' })
    .mockResolvedValueOnce({ state: 'refused', message: '系统繁忙' })
  expect(await onChagne({ checked: false })).toBe('忙碌')
  expect(await onChagne({ checked: true })).toBeUndefined()
  expect(saveProfile.mock.calls).toEqual([[{ jobStatus: 4 }], [{ jobStatus: 1 }]])
})

test('the address editor is opened for the signed-in account, the unbinding with a plain nickname', () => {
  $cache.put('userinfo', { itCode: 'engineer', userNameCn: '陈志远' })
  const { goAddress, jieBangWei } = unlistedLinks({ nickname: '志远', address: '桂林路' })
  expect(goAddress.query).toEqual({ id: { itCode: 'engineer', address: '桂林路' } })
  expect(jieBangWei.query).toEqual({ nickname: '志远' })
})
