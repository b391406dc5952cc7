/*
 * Tests how an order is loaded and reloaded, with requests for the record held back until a test
 * answers them. That lets a test choose the order of the answers and act while a load is still
 * running. The list of held requests is shared, so indexes count from the last time it was
 * emptied.
 */
import { expect, test, vi } from 'vitest'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { toasts } from '@/platform/overlays'
import { useGetDetail } from './useGetDetail'

/**
 * Holds the callback given to `onShow`. The mock doesn't run it, so a page show happens only when
 * a test calls this.
 */
let comeBack = () => {}
vi.mock('@/platform/pages', () => ({
  onShow: (run: () => void) => (comeBack = run),
  usePage: () => ({ isOpen: () => true }),
}))

/** Answers the pending requests for the record, oldest first. Other requests succeed at once. */
const loads: ((code: number, activityRecordId?: string) => void)[] = []
vi.stubGlobal('fetch', (url: string) => {
  return new Promise((resolve) => {
    const answer = (code: number, data?: object) =>
      resolve(new Response(JSON.stringify({ code, msg: '', data })))
    if (!url.endsWith('/inc/detail')) answer(0)
    else {
      // The entry is added when the request is made, so the length of `loads` tells how many loads
      // have begun.
      loads.push((code, activityRecordId = '') =>
        answer(code, sampleIncident({ incActivityInfo: { activityRecordId } })),
      )
    }
  })
})

async function open() {
  let order: ReturnType<typeof useGetDetail> | undefined
  const setup = () => {
    order = useGetDetail('inc1')
    return () => null
  }
  // Rendering to a string runs `setup` within a component and needs no DOM. The first load is
  // already under way when this returns.
  await renderToString(createSSRApp({ setup }))
  return order!
}

test('an older answer that comes late doesn’t bring back its step', async () => {
  const { detail, state, resetDetailsRequest } = await open()
  const step = () => detail.value?.incActivityInfo.activityRecordId
  const reload = resetDetailsRequest()
  // Index 0 is the load from opening the page, index 1 the reload. They are answered in reverse.
  await vi.waitFor(() => expect(loads).toHaveLength(2))
  loads[1]?.(0, 'newer')
  await reload
  loads[0]?.(0, 'older')
  // Nothing signals that an answer was dropped, so this gives the late one time to do harm.
  await new Promise((done) => setTimeout(done, 20))
  expect([step(), state.value]).toEqual(['newer', 'done'])

  // A failed reload keeps the screen as it is, and is repeated at the next show.
  const failing = resetDetailsRequest()
  await vi.waitFor(() => expect(loads).toHaveLength(3))
  loads[2]?.(1)
  await failing
  expect([step(), state.value]).toEqual(['newer', 'failed'])
  // The failure has reset the count of the last load to -1, so even an unchanged counter leads to
  // a fourth request.
  comeBack()
  await vi.waitFor(() => expect(loads).toHaveLength(4))
})

test('a write waits for a running reload, and ends if the order has left its step', async () => {
  // Drops the requests of the test before, so that index 0 is this test's first load.
  loads.length = 0
  const { writing, resetDetailsRequest } = await open()
  const reloadTo = async (step: string) => {
    const { length } = loads
    void resetDetailsRequest()
    // Called before the answer arrives, so it remembers the old step. With 'step 1' shown, an
    // answer of 'step 2' makes it undefined, and the same step gives true.
    const mayWrite = writing.prepare()
    await vi.waitFor(() => expect(loads).toHaveLength(length + 1))
    loads[length]?.(0, step)
    return mayWrite
  }
  loads[0]?.(0, 'step 1')
  await writing.prepare()
  expect(await reloadTo('step 1')).toBe(true)
  expect(await reloadTo('step 2')).toBeUndefined()
  expect(toasts.text).toContain('工单已更新')
})

test('loading an engineering order also loads the state of its progress reports', async () => {
  const data = sampleIncident({ incBaseInfo: { isOpenSslOrder: 1 } })
  // Replaces the held requests by immediate answers. The window state stands beside `code`, while
  // the record is wrapped in `data`.
  vi.stubGlobal('fetch', async (url: string) => {
    const answer = url.endsWith('/getWindowInfo') ? { state: 1, unReadCount: 3 } : {}
    return Response.json({ code: 0, ...(url.endsWith('/inc/detail') ? { data } : answer) })
  })
  const { gongChenMove } = await open()
  await vi.waitFor(() => expect(gongChenMove.button.unReadCount).toBe(3))
})
