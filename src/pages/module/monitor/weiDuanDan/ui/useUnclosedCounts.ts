import { computed, ref, watch } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import {
  queryUnCloseIncAppointCount,
  queryUnCloseIncStatistics,
  queryUnCloseIncSupervisorStatistics,
} from '@/data/coordination/endpoints'
import {
  isAppointmentTile,
  type UnclosedFilter,
  type UnclosedScope,
} from '@/data/coordination/unclosed'

const allOrders: UnclosedScope = { incScope: 'incTotal', incAppointScope: '' }

/**
 * The count tree, the day row and the reason table of the customer's unclosed orders. Every request
 * reads the current `filter`, even before the user has tapped 搜索.
 */
export function useUnclosedCounts(filter: () => UnclosedFilter) {
  /** The count tapped last. The reason table breaks its orders down. */
  let scope = allOrders
  /** The appointment tile tapped last, whose orders the day row breaks down. */
  const weekincScope = ref<string>()
  const highlighted = computed(() => weekincScope.value ?? 'appointTotal')

  const statistics = useLoad(() => callApi(queryUnCloseIncStatistics, filter()))
  const tileDays = useLoad(
    () => callApi(queryUnCloseIncAppointCount, { ...filter(), incScope: highlighted.value }),
    { lazy: true },
  )
  watch(
    () => statistics.data,
    () => weekincScope.value && tileDays.reload(),
  )
  const days = computed(() => {
    const { data, state, reload } = weekincScope.value ? tileDays : statistics
    return { data: data && (data.appointDetailCount || {}), state, reload }
  })
  const reasons = useLoad(async () => {
    const answer = await callApi(queryUnCloseIncSupervisorStatistics, { ...filter(), ...scope })
    return answer && listOf(answer.supervisorVoList)
  })

  function select(selected: UnclosedScope) {
    scope = selected
    void reasons.reset()
  }

  return {
    statistics,
    days,
    reasons,
    highlighted,
    scope: () => scope,
    selectTile(incScope: string) {
      if (isAppointmentTile(incScope)) {
        weekincScope.value = incScope
        void tileDays.reset()
      }
      select({ incScope, incAppointScope: '' })
    },
    selectDay: (incAppointScope: string) =>
      select({ incScope: highlighted.value, incAppointScope }),
    /** Returns the day row to "已预约", without a request. */
    forgetTile: () => (weekincScope.value = undefined),
    search() {
      weekincScope.value = undefined
      void statistics.reset()
      select(allOrders)
    },
  }
}
