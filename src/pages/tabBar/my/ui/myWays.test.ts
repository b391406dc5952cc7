import { expect, test, vi } from 'vitest'
import { onChagne } from './myWays'

const saveProfile = vi.hoisted(() => vi.fn())
vi.mock('@/data/profile/editors', () => ({ saveProfile }))

test('the quick switch names the new receiving state only once it is saved', async () => {
  saveProfile.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  expect(await onChagne({ checked: false })).toBe('忙碌')
  expect(await onChagne({ checked: true })).toBeUndefined()
  expect(saveProfile.mock.calls).toEqual([[{ jobStatus: 4 }], [{ jobStatus: 1 }]])
})
