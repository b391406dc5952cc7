import { computed, ref } from 'vue'
import { renewTabBadges } from '@/composables/appMenuCount'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useFreshOrders } from '@/composables/incident/useFreshOrders'
import { useLoad } from '@/composables/useLoad'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import {
  getAfterTomorrowIncList,
  getIncTabListCount,
  getTodayIncList,
  getTomorrowIncVisitList,
} from '@/data/incident/lists/endpoints'
import { todayStates, type HomeTabCounts } from '@/data/incident/lists/homeCounts'

export type HomeOrders = ReturnType<typeof useHomeOrders>

/**
 * The orders of the home tab, grouped by the day of their visit, and today's by their status.
 * `onOutdated` runs whenever a show reloads them: because they may have changed, or because
 * `needsRenewal` asks for it.
 */
export function useHomeOrders(onOutdated: () => void, needsRenewal: () => boolean) {
  /** 0 today, 1 tomorrow, 2 the day after. */
  const day = ref(0)
  /** The index in `todayStates`. */
  const state = ref(0)
  /** Lists only pre-dispatched orders on the sub-tab 待接单. */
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

  const loadedCounts = useLoad(
    async () => {
      const answer = await callApi(getIncTabListCount)
      return answer && (answer.data || {})
    },
    { lazy: true },
  )
  const counts = computed<HomeTabCounts>(() => loadedCounts.data ?? {})

  function renew(): Promise<boolean> {
    // The rows are asked for first, since a browser sends only a few requests at a time.
    const renewed = list.value.renew()
    void loadedCounts.reload()
    return renewed
  }

  function showDay(index: number): void {
    day.value = index
    if (index === 0) void renewTabBadges()
    void renew()
  }
  function showState(index: number, onlyPreDispatched = false): void {
    state.value = index
    preDispatched.value = onlyPreDispatched
    void renew()
  }

  useFreshOrders(
    () => {
      const renewed = renew()
      onOutdated()
      return renewed
    },
    () => list.value.isOutdated() || needsRenewal(),
  )

  return {
    day,
    state,
    preDispatched,
    list,
    counts,
    isCounted: computed(() => loadedCounts.state === 'done'),
    renewCounts: loadedCounts.reload,
    renew,
    showDay,
    showState,
  }
}
