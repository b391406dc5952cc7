import { settings } from '@/core/settings'
import { $cache } from '@/core/cache'
import { signKey } from '@/core/request/signKey'
import { signedInUser } from '@/core/session/user'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { formatAddress } from '@/platform/pages/address'
import { share } from '@/platform/share'

/** Shares the link to an order's web page. No screen offers it yet. */
export async function shareOrder({ incBaseInfo, handlerInfo }: IncidentDetail): Promise<void> {
  const { userNameCn = '', itCode = '' } = handlerInfo || signedInUser()
  const id = {
    id: incBaseInfo.incidentId,
    sytexts: `${userNameCn} ${itCode}`,
    username: $cache.get('username'),
    // The page behind the link is opened without a login and asks the back end with this key.
    sign: await signKey(),
  }
  const page = formatAddress('pages/module/workorder/shareDetail', { id })
  await share({
    title: '青梧云修',
    text: '点击进入青梧云修工单详情页面',
    url: `${settings.shareUrl}/h5/#/${page}`,
  })
}
