/*
 * Runs both checks of local parts on one composable, because the second uses data that the first
 * leaves behind.
 */
import { expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { useLocalParts } from './useLocalParts'

const { open, switchTab } = vi.hoisted(() => ({ open: vi.fn(), switchTab: vi.fn() }))
vi.mock('@/platform/pages', () => ({ switchTab, usePage: () => ({ open, isInFront: () => true }) }))

const answers = (body: object) =>
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(JSON.stringify(body))))

test('pending parts stop the step whatever the code, and open the page that the verification named', async () => {
  $cache.put('state_openid', 'key')
  const { partsVerified, nonePending } = useLocalParts(() => Promise.resolve('sure'))
  const detail = sampleIncident()
  // Code 0 raises no prompt, yet its `data` is kept and decides where the next prompt leads.
  answers({ code: 0, data: { isQwPersonalInventoryParts: 1 } })
  expect(await partsVerified(detail)).toBe(true)

  answers({ code: 1, msg: '', type: 10718, content: '请先标记换件', data: 2 })
  // Answering with `sure` opens the page for the parts but still stops the step, hence false.
  expect(await nonePending(detail)).toBe(false)
  expect(open).toHaveBeenCalledOnce()
  expect(switchTab).not.toHaveBeenCalled()
})
