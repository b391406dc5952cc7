/*
 * Exercises grabbing against a stubbed `fetch` and a mocked page module: the phases of the offer,
 * a grab stopped before its request, and a successful one with the user still there or gone. The
 * composables run in one effect scope that is stopped at the end, since no component owns their
 * watchers.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { $store } from '@/core/store'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { readServerDate } from '@/platform/clock'
import { toasts } from '@/platform/overlays'
import { useQiangDan } from './useQiangDan'

/**
 * `vi.mock` is moved above the imports, so the functions its factory uses have to be hoisted as
 * well.
 */
const { send, switchTab, isInFront } = vi.hoisted(() => ({
  send: vi.fn(),
  switchTab: vi.fn(),
  isInFront: vi.fn(),
}))
vi.stubGlobal('fetch', send)
vi.mock('@/platform/pages', () => ({
  switchTab,
  onShow: vi.fn(),
  onHide: vi.fn(),
  usePage: () => ({
    isInFront,
    isOpen: isInFront,
    isVisible: isInFront,
    // Each question is answered with yes at once, so a grab reaches its request without a user.
    ask: async () => true,
    whileSaving: (work: () => unknown) => work(),
    hold: () => () => undefined,
  }),
}))

const scope = effectScope()
const grab = (allowGrabIncOrder: number) => {
  const incBaseInfo = { grabStartTiem: '2024-05-06 09:00:00', grabEndTime: '2024-05-06 10:00:00' }
  const detail = shallowRef({ ...sampleIncident({ incBaseInfo }), allowGrabIncOrder })
  return scope.run(() => useQiangDan(detail, () => true))!
}
afterAll(() => scope.stop())

test("an order can be grabbed between the start and the end of its offer, by the server's clock", () => {
  vi.useFakeTimers()
  // The offer times are read as UTC+8, where 00:59 GMT is 08:59: 60 seconds before the start at
  // 09:00, and then 3600 more until 10:00.
  readServerDate('Mon, 06 May 2024 00:59:00 GMT')
  const { phase, left } = grab(1)
  expect([phase.value, left.value]).toEqual(['before', 60])
  vi.advanceTimersByTime(60_000)
  expect([phase.value, left.value]).toEqual(['open', 3600])
  vi.advanceTimersByTime(3_600_000)
  expect(phase.value).toBe('over')
  vi.useRealTimers()
})

test('nothing is sent when the visit overlaps with another order', async () => {
  isInFront.mockReturnValue(true)
  await grab(0).mainActionDoPick()
  expect(toasts.text).toContain('无法抢')
  expect(send).not.toHaveBeenCalled()
})

test.each([
  ['opens the home tab', true, ['pages/tabBar/home/home']],
  ['does not move a user who has left the page', false, []],
])('a successful grab marks the lists as outdated and %s', async (_title, inFront, tabs) => {
  switchTab.mockClear()
  isInFront.mockReturnValue(true)
  send.mockImplementation(async () => {
    // The answer changes during the request, so the user is in front at the tap but may have left
    // when the response arrives.
    isInFront.mockReturnValue(inFront)
    return Response.json({ code: 0, msg: '抢单成功' })
  })
  const before = $store.isWrokerGenXiin
  toasts.text = undefined
  void grab(1).mainActionDoPick()
  await vi.waitFor(() => expect(toasts.text).toBe('抢单成功'))
  // Compared with the count taken before the grab, because the store is shared by both cases.
  expect($store.isWrokerGenXiin).toBe(before + 1)
  expect(switchTab.mock.calls.flat()).toEqual(tabs)
})
