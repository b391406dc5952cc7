/*
 * Holds the pending lists and the own stock, which share one applied filter, and decides which of
 * them to load when the page shows, the top tab changes or the filter is applied. `huanJian` is
 * the common path for the pending side: showing the page and switching to that tab both end in it.
 */
import { ref } from 'vue'
import { renewTabBadges } from '@/composables/appMenuCount'
import { useScollerSimple, type ScollerSimple } from '@/composables/scollerSimple'
import { useFilter } from '@/composables/useFilter'
import { useLoad } from '@/composables/useLoad'
import { $cache } from '@/core/cache'
import * as api from '@/data/parts/endpoints'
import type { PendingList } from '@/data/parts/pendingLists'
import type { PartsIncidentRow } from '@/data/parts/records'
import { getSelectData } from '@/data/parts/useTypes'
import { onShow } from '@/platform/pages'

export type PendingLists = Record<PendingList, ScollerSimple<PartsIncidentRow>>

/** The lists of the parts tab, their common filter, and when each of them loads. */
export function usePartLists(firstList: PendingList) {
  /** 0 pending parts, 1 the own stock. */
  const topTabIndex = ref(0)
  const beiTabIndex = ref(firstList)
  // The callback uses lists declared further down, so it must not run before this function has got
  // past them.
  const filter = useFilter({ searchText: '' }, () => {
    const lists = topTabIndex.value === 0 ? Object.values(pending) : [stock]
    for (const list of lists) void list.reset()
  })

  // Passed as a function because `filter.applied` is replaced by a new object later; a stored
  // value would go stale.
  const applied = () => filter.applied
  const orders = (endpoint: typeof api.getIncForDshPartsList) =>
    useScollerSimple(endpoint, applied, { uniqueBy: ({ incidentId }) => String(incidentId) })
  const pending: PendingLists = {
    0: orders(api.getIncForDshPartsList),
    1: orders(api.getIncForDtfPartsList),
    2: orders(api.getIncForDhxPartsList),
    3: orders(api.getIncForLsbjPartsList),
  }
  const stock = useScollerSimple(api.getUserStockList, applied)
  const range = useLoad(getSelectData, { lazy: true })

  /** Reloads what an action on a part can change, and tells whether the lists have loaded. */
  async function huanJian(): Promise<boolean> {
    // The result covers these three lists. The fourth, the badges and the range are started but
    // not awaited, so they can't delay it or turn it false.
    const loads = [pending[0], pending[1], pending[2]].map((list) => list.renew())
    // The filter may have been changed on the other top tab.
    if (beiTabIndex.value === 3 && pending[3].isOutdated()) void pending[3].reset()
    void renewTabBadges()
    void range.reload()
    return (await Promise.all(loads)).every(Boolean)
  }

  function waiTabChange(index: number): void {
    topTabIndex.value = index
    if (index === 0) void huanJian()
    else void stock.reset()
  }

  onShow(() => {
    const handedOver = $cache.get('cachePartInfo')
    // Removed at once, so that coming back to the page later doesn't override the user's own tab
    // and filter again.
    $cache.remove('cachePartInfo')
    if (handedOver && handedOver.workOrderNum) {
      topTabIndex.value = 0
      beiTabIndex.value = handedOver.subscriptIndex
      // Both halves are set before the load below, so it already asks for the handed-over order.
      // The spread keeps later typing out of the applied filter.
      filter.typed = { searchText: handedOver.workOrderNum }
      filter.applied = { ...filter.typed }
    }
    if (topTabIndex.value === 0) void huanJian()
    else void stock.renew()
  })

  return { topTabIndex, beiTabIndex, filter, pending, stock, range, waiTabChange, huanJian }
}
