/*
 * Feeds the composable a successful scan and then `undefined`, as if nothing had been read, which
 * must leave the first code in place.
 */
import { expect, test, vi } from 'vitest'
import { useCodeScan } from './useCodeScan'

const { scanCode } = vi.hoisted(() => ({ scanCode: vi.fn() }))
vi.mock('@/platform/scanner', () => ({ scanCode }))

test('the scanned code stays until another one has been read', async () => {
  const { scanned, searchConditionScan } = useCodeScan()
  for (const text of ['GD2600001', undefined]) {
    scanCode.mockResolvedValueOnce(text)
    await searchConditionScan()
    expect(scanned.value).toBe('GD2600001')
  }
})
