import { settings } from '@/core/settings'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { $store } from '@/core/store'
import { is, isOn, listOf } from '@/core/values'
import { orderRefOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import { getChatPhoto, getIncCost, getRobotParam } from '@/data/incident/order/endpoints'
import { modal, waitFor } from '@/platform/overlays'
import type { Navigate } from '@/platform/pages/routes'

/*
 * Lookups about an order. No screen offers them yet.
 * `open` is that of the calling page, so a late answer doesn't cover another page.
 */

/** Opens the chat with the order's handler, unless that is the signed-in user. */
export async function askPerson(
  { orderPerson, chatShowFlag }: IncidentDetail,
  open: Navigate<void>,
): Promise<void> {
  if (!orderPerson || is(orderPerson, $cache.get('username')) || !isOn(chatShowFlag)) return
  const answer = await callApi(getChatPhoto, { toUser: orderPerson })
  if (!answer) return
  const [peer, user] = listOf(answer.data)
  open('pages/module/mine/aboutus/chat/liaoTianPage', {
    param: {
      urlData: orderPerson,
      toFace: peer?.photo ?? '',
      toName: peer?.userNameCn ?? '',
      fromName: user?.userNameCn ?? '',
      fromFace: user?.photo ?? '',
    },
  })
}

/** Opens the assistant, with the order's summary in the address. */
export async function askAssistant(
  { incBaseInfo }: IncidentDetail,
  open: Navigate<void>,
): Promise<void> {
  const answer = await callApi(getRobotParam, orderRefOf(incBaseInfo))
  if (!answer) return
  const order = { ...(answer.data || {}) }
  if (order.incidentDescription) order.incidentDescription = base64(order.incidentDescription)
  const data = encodeURIComponent(base64(JSON.stringify(order)))
  $store.jiQiRenPath = `${settings.assistantUrl}callcenterv2/?data=${data}`
  open('pages/tabBar/workorder/jiqirenPreview')
}

/** Shows the server's message about the order's costs. */
export async function showCost({ incBaseInfo }: IncidentDetail): Promise<void> {
  const answer = await waitFor(() => callApi(getIncCost, orderRefOf(incBaseInfo)))
  if (!answer) return
  await modal({ title: '工单结费', content: answer.msg, confirm: '已知晓', cancel: false })
}

const base64 = (text: string): string =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))
