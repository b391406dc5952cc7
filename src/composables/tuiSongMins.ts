import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { goLogin } from '@/core/session'
import { settings } from '@/core/settings'
import { is, type ServerCode } from '@/core/values'
import { tuiSongGetOrderInfo } from '@/data/home/endpoints'
import { markOrderDetailStale } from '@/data/incident/store'
import { locate } from '@/platform/location'
import { frontRecord, openPage } from '@/platform/pages'
import { externalLink } from '@/platform/pages/routes'
import { push, type PushMessage } from '@/platform/push'

/** Handles push messages from now on, for as long as the app runs. */
export async function tuiSongMins(): Promise<void> {
  if (!settings.hasPush) return
  const device = await push()
  await device.watch({ tapped, received: (message) => void isTitleSpllit(message) })
  const client = await device.clientInfo()
  if (client) $cache.put('clientInfo', client)
}

function tapped(payload: unknown): void {
  const { url, businessId } = (parsed(payload) ?? {}) as { url?: string; businessId?: string }
  if (!url) return
  if (!$cache.get('token')) void goLogin()
  const target = externalLink(url, { id: { id: businessId } })
  const order = 'pages/module/workorder/detail'
  const shown = target.path === order && frontRecord(order, 'id')
  // The order in front only loads what is new: a second page of it would hide what was typed.
  if (shown && is(businessId, shown.id)) markOrderDetailStale()
  else void openPage(target)
}

interface Notice {
  oderType?: ServerCode
  title: string
  content: string
}

/**
 * A message is either a notice to show, or a request to report the phone's position with the
 * attached records.
 */
async function isTitleSpllit({ title, payload }: PushMessage): Promise<void> {
  const notice = payload as Notice | null
  if (typeof notice === 'object' && title && is(notice?.oderType, 1)) {
    const { title, content } = notice as Notice
    await (await push()).notify({ title, content, payload: JSON.stringify(notice) })
    return
  }
  const tracks = typeof payload === 'string' && parsed(payload)
  if (Array.isArray(tracks)) await reportPosition(tracks as object[])
}

async function reportPosition(tracks: object[]): Promise<void> {
  const place = await locate('wgs84')
  if (!place) return
  const { latitude, longitude } = place
  const located = tracks.map((track) => ({
    ...track,
    latitude: latitude || '',
    longitude: longitude || '',
  }))
  await callApi(tuiSongGetOrderInfo, located)
}

function parsed(payload: unknown): unknown {
  if (typeof payload !== 'string') return payload
  try {
    return JSON.parse(payload)
  } catch {
    return undefined
  }
}
