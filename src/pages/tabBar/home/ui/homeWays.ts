import { settings } from '@/core/settings'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { $store } from '@/core/store'
import { getChatGptSwitch } from '@/data/home/endpoints'
import { openPage } from '@/platform/pages'
import type { Navigate } from '@/platform/pages/routes'
import { shell } from '@/platform/shell'

/* Navigation actions of the home tab. Only `chaKANclick` has a button so far. */

/** Opens the assistant that the server has chosen. `open` is that of the calling page. */
export async function jiQiHomeEv(open: Navigate<void>): Promise<void> {
  const answer = await callApi(getChatGptSwitch)
  if (!answer) return
  const query = new URLSearchParams({
    gptsAssistantId: answer.assistantId ?? '',
    userId: $cache.get('username'),
  })
  $store.jiQiRenPath = `${settings.assistantUrl}gptsMessage/chat/index?${query.toString()}`
  open('pages/tabBar/workorder/jiqirenPreview')
}

/** The electronic work orders. */
export const dianQianMi = () => openPage('pages/module/dian-zi-gong-dan/dian-zi-gong-dan')
/** The board of the regional coordination. */
export const chaKANclick = () => openPage('pages/module/monitor/Regionalkanban/Regionalkanban')
export const goLiaoTianList = () => openPage('pages/module/mine/aboutus/chat/chatList')
export const goKnowledge = () => openPage('pages/tabBar/km/homeProblemList')
/** Hands an address to the system. */
export const openApp = async (address: string) => (await shell()).openAddress(address)
/** The orders around the user on a map. */
export const patternEv = () => openPage('pages/module/home/homeMap/homeMap')
