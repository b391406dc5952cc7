import { computed, ref, shallowRef } from 'vue'
import { renewTabBadges } from '@/composables/appMenuCount'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useFreshOrders } from '@/composables/incident/useFreshOrders'
import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { answerOf } from '@/core/http'
import { latest } from '@/core/latest'
import { todayStates, type HomeTabCounts } from '@/data/incident/lists/homeCounts'
import type { IncidentRow } from '@/data/incident/lists/incidentRow'
import { getIncTabListCount } from '@/data/incident/requests'

/** The orders of the home tab by the day of their visit, those of today by how far they are. */
export function useHomeOrders() {
  /** 0 today, 1 tomorrow, 2 the day after. */
  const day = ref(0)
  /** The place in `todayStates`. */
  const state = ref(0)
  /** Of those to accept, only the ones that are not yet dispatched for good. */
  const preDispatched = ref(false)

  const today = todayStates.map((_, index) =>
    useScollerSimple<IncidentRow>(cigApi.getTodayIncList, () => ({
      status: index + 1,
      advanceAllocationFlag: index === 0 && preDispatched.value ? 1 : undefined,
    })),
  )
  const visits = [cigApi.getTomorrowIncVisitList, cigApi.getAfterTomorrowIncList].map((url) =>
    useScollerSimple<IncidentRow>(url, () => ({
      type: 0,
      username: $cache.get('username'),
      orderType: '',
    })),
  )
  const list = computed(() => (day.value ? visits[day.value - 1] : today[state.value])!)

  const counts = shallowRef<HomeTabCounts>({})
  const ask = latest()
  /** Counts the orders anew: for the tabs here, and for the badges of the tab bar. */
  async function renewCounts(): Promise<void> {
    void renewTabBadges()
    const isLatest = ask()
    const answer = await answerOf(getIncTabListCount())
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

  useFreshOrders(renew, () => list.value.isOutdated())

  return { day, state, preDispatched, list, counts, renewCounts, renew, showDay, showState }
}
