/*
 * Tests the lookups about an order against a stubbed `fetch` and a mocked page opener. Each test
 * sets the server's answer first, then checks what was opened, stored or shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { $store } from '@/core/store'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { modals } from '@/platform/overlays'
import { askAssistant, askPerson, showCost } from './askAbout'

/**
 * Hoisted, so the mocks exist before the imported modules run.
 */
const { send, openPage } = vi.hoisted(() => ({ send: vi.fn(), openPage: vi.fn() }))
vi.stubGlobal('fetch', send)

/**
 * A response body can be read only once, so one call of this serves a single request.
 */
const answers = (data: unknown, msg = '') =>
  send.mockResolvedValue(new Response(JSON.stringify({ code: 0, msg, data })))
beforeEach(() => {
  vi.clearAllMocks()
  $cache.put('username', 'engineer')
})

test('the chat opens with the order’s handler, unless that is the user', async () => {
  // Each of the two calls fails one condition: first the handler is the user, then the chat flag
  // is 0. Neither may reach the server.
  await askPerson({ ...sampleIncident(), orderPerson: 'engineer', chatShowFlag: 1 }, openPage)
  await askPerson({ ...sampleIncident(), orderPerson: 'coordinator', chatShowFlag: 0 }, openPage)
  expect(send).not.toHaveBeenCalled()

  // The order matters: the first entry is the handler, the second the user. The user has no photo
  // here, which must become an empty string.
  answers([{ photo: 'p.png', userNameCn: '林晓燕' }, { userNameCn: '陈志远' }])
  await askPerson({ ...sampleIncident(), orderPerson: 'coordinator', chatShowFlag: 1 }, openPage)
  expect(openPage).toHaveBeenCalledWith('pages/module/mine/aboutus/chat/liaoTianPage', {
    param: {
      urlData: 'coordinator',
      toFace: 'p.png',
      toName: '林晓燕',
      fromName: '陈志远',
      fromFace: '',
    },
  })
})

test('the assistant gets the order, with its description in Base64', async () => {
  answers({ incidentCode: 'GD1', incidentDescription: '打印机卡纸' })
  await askAssistant(sampleIncident(), openPage)
  const { pathname, searchParams } = new URL($store.jiQiRenPath)
  // Used twice, because the description is encoded within JSON that is encoded again.
  // `searchParams` has already undone the percent encoding.
  const read = (text: string) => Buffer.from(text, 'base64').toString()
  const order = JSON.parse(read(searchParams.get('data') ?? '')) as Record<string, string>
  expect(pathname).toMatch(/\/callcenterv2\/$/)
  expect(order.incidentCode).toBe('GD1')
  expect(read(order.incidentDescription ?? '')).toBe('打印机卡纸')
  expect(openPage).toHaveBeenCalledWith('pages/tabBar/workorder/jiqirenPreview')
})

test('the cost notice shows the server’s message', async () => {
  answers(null, '上门费 80 元')
  // Not awaited yet, since it ends only after the modal is answered below.
  const shown = showCost(sampleIncident())
  await vi.waitFor(() => expect(modals[0]).toMatchObject({ content: '上门费 80 元' }))
  modals[0]?.answer(true)
  await shown
})
