import { afterAll, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { $store } from '@/core/store'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { modals, toasts } from '@/platform/overlays'
import { useQiangDan } from './useQiangDan'

const { send, switchTab } = vi.hoisted(() => ({ send: vi.fn(), switchTab: vi.fn() }))
vi.stubGlobal('fetch', send)
vi.mock('@/platform/pages', () => ({ switchTab }))

const scope = effectScope()
const grab = (allowGrabIncOrder: number) => {
  const incBaseInfo = { grabStartTiem: '2024-05-06 09:00:00', grabEndTime: '2024-05-06 10:00:00' }
  const detail = shallowRef({ ...sampleIncident({ incBaseInfo }), allowGrabIncOrder })
  return scope.run(() => useQiangDan(detail))!
}
afterAll(() => scope.stop())

test('an order can be grabbed from one moment to another', () => {
  vi.useFakeTimers({ now: new Date('2024-05-06T08:59:00') })
  const { phase, left } = grab(1)
  expect([phase.value, left.value]).toEqual(['before', 60])
  vi.advanceTimersByTime(60_000)
  expect([phase.value, left.value]).toEqual(['open', 3600])
  vi.advanceTimersByTime(3_600_000)
  expect(phase.value).toBe('over')
  vi.useRealTimers()
})

test('who has no time for it sends nothing, and who gets it goes home to fresh lists', async () => {
  await grab(0).mainActionDoPick()
  expect(toasts.text).toContain('无法抢')
  expect(send).not.toHaveBeenCalled()

  send.mockResolvedValue(new Response(JSON.stringify({ code: 0, msg: '抢单成功' })))
  $store.isWrokerGenXiin = false
  const grabbed = grab(1).mainActionDoPick()
  modals[0]?.answer(true)
  await grabbed
  expect(toasts.text).toBe('抢单成功')
  expect($store.isWrokerGenXiin).toBe(true)
  expect(switchTab).toHaveBeenCalledWith('pages/tabBar/home/home')
})
