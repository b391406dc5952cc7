/*
 * Checks the floating button of an engineering order: which server answers change its count, and
 * how far it can be dragged. `fetch` is a fake whose calls are counted, and the drag handler gets
 * hand-made touch events.
 */
import { expect, test, vi } from 'vitest'
import type { IncidentBase } from '@/data/incident/order/incidentDetail'
import { windowHeight } from '@/platform/windowHeight'
import { useGongChenMove } from './gongChenMove'

const { send } = vi.hoisted(() => ({ send: vi.fn() }))
vi.stubGlobal('fetch', send)

const order = { incidentId: '7', isBack: 0, isOpenSslOrder: '1' } as IncidentBase

test('only states with a count update the count, and other orders send no request', async () => {
  const { button, getWindowInfo } = useGongChenMove(() => order, vi.fn())
  const answers = [
    { state: '1', unReadCount: 4, isShowAddBtn: true },
    { state: 3, unReadCount: 0, isShowAddBtn: false },
  ]
  for (const answer of answers) {
    send.mockResolvedValueOnce(new Response(JSON.stringify({ code: 0, ...answer })))
    await getWindowInfo()
  }
  // State 3 replaces the type, but its count of 0 and its `false` are ignored, so 4 and `true`
  // remain from state 1.
  expect(button).toEqual({ gongChengType: 3, unReadCount: 4, isShowAddBtn: true })

  await useGongChenMove(() => ({ ...order, isOpenSslOrder: '' }), vi.fn()).getWindowInfo()
  expect(send).toHaveBeenCalledTimes(2)
})

test('the button can be dragged, but stays between the bars, also of a smaller window', () => {
  const { top, drag } = useGongChenMove(() => order, vi.fn())
  const finger = (clientY: number) =>
    ({ touches: [{ clientY }], preventDefault: () => undefined }) as unknown as TouchEvent
  const moved = [300, 0, 900].map((y) => {
    drag.touchmove(finger(y))
    return top.value
  })
  expect(moved).toEqual([300, 72, 700])
  // The button was left at 700; shrinking the window alone moves it to 300, without another touch.
  windowHeight.value = 400
  expect(top.value).toBe(300)
})
