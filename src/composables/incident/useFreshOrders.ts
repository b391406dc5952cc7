import { watch } from 'vue'
import { $store, markOrderListsStale } from '@/core/store'
import { onHide, onShow, usePage } from '@/platform/pages'

/**
 * Loads the orders of a tab whenever it comes back, unless the user has only looked at one of them,
 * and also when the server accepts a change after the user has returned.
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
