import { $store } from '@/core/store'
import { onHide, onShow } from '@/platform/pages'

/** Sets the store flags of a detail screen. `readOnly` is true on the read-only screens. */
export function useOrderFlags(readOnly: boolean): void {
  // Viewing an order doesn't outdate the lists. A second order opened above this one must not clear
  // a change made to this one.
  $store.isWrokerGenXiin = false
  let listsAreOld = false
  onHide(() => (listsAreOld = $store.isWrokerGenXiin))
  onShow(() => {
    $store.isWrokerGenXiin ||= listsAreOld
    $store.isChaKanPage = readOnly
  })
}
