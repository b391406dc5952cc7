import { $store } from '@/core/store'
import { onHide, onShow } from '@/platform/pages'

/** What a detail screen leaves for other pages to know; `readOnly` is true where the user only looks on. */
export function useOrderFlags(readOnly: boolean): void {
  // The lists need not reload for an order that was only looked at. Another one that is opened
  // above this one says so too, but only of itself.
  $store.isWrokerGenXiin = false
  let listsAreOld = false
  onHide(() => (listsAreOld = $store.isWrokerGenXiin))
  onShow(() => {
    $store.isWrokerGenXiin ||= listsAreOld
    $store.isChaKanPage = readOnly
  })
}
