import { computed, ref, shallowRef } from 'vue'
import { renewTabBadges } from '@/composables/appMenuCount'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useFreshOrders } from '@/composables/incident/useFreshOrders'
import { $cache } from '@/core/cache'
import { latest } from '@/core/latest'
import { callApi } from '@/core/request'
import {
  getAfterTomorrowIncList,
  getIncTabListCount,
  getTodayIncList,
  getTomorrowIncVisitList,
} from '@/data/incident/lists/endpoints'
import { todayStates, type HomeTabCounts } from '@/data/incident/lists/homeCounts'

/**
 * The orders of the home tab by the day of their visit, those of today by how far they are.
 * `onOutdated` runs whenever they are reloaded because they may have changed.
 */
export function useHomeOrders(onOutdated: () => void) {
  /** 0 today, 1 tomorrow, 2 the day after. */
  const day = ref(0)
  /** The place in `todayStates`. */
  const state = ref(0)
  /** Of those to accept, only the ones that are not yet dispatched for good. */
  const preDispatched = ref(false)

  const today = todayStates.map((_, index) =>
    useScollerSimple(getTodayIncList, () => ({
      status: index + 1,
      advanceAllocationFlag: index === 0 && preDispatched.value ? (1 as const) : undefined,
    })),
  )
  const visits = [getTomorrowIncVisitList, getAfterTomorrowIncList].map((endpoint) =>
    useScollerSimple(endpoint, () => ({
      type: 0 as const,
      username: $cache.get('username'),
      orderType: '' as const,
    })),
  )
  const list = computed(() => (day.value ? visits[day.value - 1] : today[state.value])!)

  const counts = shallowRef<HomeTabCounts>({})
  const ask = latest()
  /** Counts the orders anew: for the tabs here, and for the badges of the tab bar. */
  async function renewCounts(): Promise<void> {
    void renewTabBadges()
    const isLatest = ask()
    const answer = await callApi(getIncTabListCount)
    if (answer && isLatest()) counts.value = answer.data || {}
  }

  const renew = () => Promise.all([list.value.renew(), renewCounts()])

  function showDay(index: number): void {
    day.value = index
    void renew()
  }
  function showState(index: number, onlyPreDispatched = false): void {
    state.value = index
    preDispatched.value = onlyPreDispatched
    void renew()
  }

  useFreshOrders(
    () => {
      void renew()
      onOutdated()
    },
    () => list.value.isOutdated(),
  )

  return { day, state, preDispatched, list, counts, renewCounts, renew, showDay, showState }
}
