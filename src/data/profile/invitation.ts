import { settings } from '@/core/settings'
import { openScheme } from '@/platform/openScheme'
import { formatAddress } from '@/platform/pages/address'
import type { ShareMessage } from '@/platform/share'
import { shell } from '@/platform/shell'
import { is_ios } from '@/platform/system'
import type { InvitationCodeRecord } from './records'

export function invitationOf({ invitationCode, failureTime }: InvitationCodeRecord): ShareMessage {
  const query = { code: JSON.stringify(invitationCode), time: JSON.stringify(failureTime) }
  const page = formatAddress('pages/module/my/inviteCode/shareInviteCode', query)
  return { title: '青梧云修', text: '点击加入青梧云修', url: `${settings.shareUrl}/h5/#/${page}` }
}

/** Reads the query of an invitation link. A value that is no JSON string is empty. */
export function readInvitation(query: { code?: string; time?: string }) {
  return { code: jsonString(query.code), time: jsonString(query.time).slice(0, 16) }
}

function jsonString(text = ''): string {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'string' ? value : ''
  } catch {
    return ''
  }
}

/** "2025-03-01 ~ 2025-03-31". A time that is not complete leaves its side empty. */
export const validityOf = ({ effectiveTime, failureTime }: InvitationCodeRecord): string =>
  [effectiveTime, failureTime]
    .map((time) => (time?.length === 19 ? time.slice(0, 10) : ''))
    .join(' ~ ')

/** Opens the installed app, and a second later its download. No control offers it yet. */
export function goApp(): void {
  openScheme('voVodoruva://')
  const download = is_ios ? settings.iosUrl : settings.androidUrl
  setTimeout(async () => (await shell()).openAddress(download), 1000)
}
