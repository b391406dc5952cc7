import { expect, test, vi } from 'vitest'
import type { PushDevice } from '@/platform/push'
import { $store } from '@/core/store'
import { tuiSongMins } from './tuiSongMins'

const phone = vi.hoisted(() => {
  vi.stubEnv('VITE_PUSH', '1')
  return {
    place: { latitude: 0, longitude: 116.4, address: '' },
    openPage: vi.fn(),
    frontRecord: vi.fn(),
    notify: vi.fn(),
    send: vi.fn(() => Promise.resolve(new Response('{"code":0}'))),
    on: {} as Parameters<PushDevice['watch']>[0],
  }
})
vi.stubGlobal('fetch', phone.send)
vi.mock('@/platform/location', () => ({ locate: async () => phone.place }))
vi.mock('@/platform/pages', () => ({
  frontRecord: phone.frontRecord,
  openPage: phone.openPage,
  relaunch: vi.fn(),
}))
vi.mock('@/platform/push', () => ({
  push: async () => ({
    clientInfo: async () => undefined,
    watch: async (on: typeof phone.on) => (phone.on = on),
    notify: phone.notify,
  }),
}))

test('push messages open pages, become notices or ask for the position', async () => {
  await tuiSongMins()

  const target = { url: '/pages/module/workorder/detail', businessId: '7' }
  phone.on.tapped(target)
  phone.on.tapped(JSON.stringify(target))
  const link = { path: 'pages/module/workorder/detail', query: { id: { id: '7' } }, external: true }
  expect(phone.openPage.mock.calls).toEqual(Array(2).fill([link]))

  const before = $store.flagImgAppGenXin
  phone.frontRecord.mockReturnValue({ id: 7 })
  phone.on.tapped(target)
  phone.on.tapped({ ...target, businessId: '8' })
  expect($store.flagImgAppGenXin, 'the order in front is reloaded').toBe(before + 1)
  expect(phone.openPage.mock.calls.slice(2)).toEqual([[{ ...link, query: { id: { id: '8' } } }]])

  const notice = { oderType: '1', title: '新工单', content: '请尽快处理' }
  phone.on.received({ payload: notice })
  phone.on.received({ title: '推送', payload: notice })
  await vi.waitFor(() => expect(phone.notify).toHaveBeenCalled())
  expect(phone.notify.mock.calls).toEqual([
    [{ title: '新工单', content: '请尽快处理', payload: JSON.stringify(notice) }],
  ])

  phone.on.received({ payload: 'no JSON' })
  phone.on.received({ payload: '[{"track":1}]' })
  await vi.waitFor(() => expect(phone.send).toHaveBeenCalled())
  expect(phone.send.mock.calls).toEqual([
    [
      expect.stringMatching(/serviceTrack\/add$/),
      expect.objectContaining({ body: '[{"track":1,"latitude":"","longitude":116.4}]' }),
    ],
  ])
})
