import { nextTick, watch } from 'vue'
import { isPast } from '@/core/latest'
import { $store } from '@/core/store'
import { serverNow } from '@/platform/clock'
import { frontPath, onHide, onShow, usePage } from '@/platform/pages'

const orderScreens = ['pages/module/workorder/detail', 'pages/module/workorder/project-detail']

/**
 * Reloads a page's orders when it is shown again, unless the user has only viewed an order for up to
 * five minutes. It also reloads when an order changes while the page is in front. `renew` tells
 * whether it has worked.
 */
export function useFreshOrders(renew: () => Promise<boolean>, isMissing: () => boolean): void {
  const page = usePage()
  const never = -1
  /** The count of changes at the last reload. */
  let loadedAt = never
  let started = 0
  async function update(): Promise<void> {
    started = serverNow()
    loadedAt = $store.isWrokerGenXiin
    if (!(await renew())) loadedAt = never
  }

  onShow(() => {
    const isOld = $store.isWrokerGenXiin > loadedAt || isPast(started, 5)
    if (isOld || isMissing()) void update()
  })
  watch(
    () => $store.isWrokerGenXiin,
    (count) => count > loadedAt && page.isVisible() && void update(),
  )
  onHide(async () => {
    await nextTick()
    if (!orderScreens.includes(frontPath())) loadedAt = never
  })
}
