import { watch } from 'vue'
import { $store, markOrderListsStale } from '@/core/store'
import { onHide, onShow, usePage } from '@/platform/pages'

/**
 * Reloads a tab's orders when it is shown again, unless the user has only viewed an order. It also
 * reloads when a write is accepted after the user has returned.
 */
export function useFreshOrders(renew: () => void, isMissing: () => boolean): void {
  const page = usePage()
  const update = () => {
    $store.isWrokerGenXiin = false
    renew()
  }
  onShow(() => {
    if ($store.isWrokerGenXiin || isMissing()) update()
  })
  watch(
    () => $store.isWrokerGenXiin,
    (areOld) => areOld && page.isVisible() && update(),
  )
  onHide(markOrderListsStale)
}
