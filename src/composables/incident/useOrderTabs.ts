import { reactive, ref, watch } from 'vue'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useFilter } from '@/composables/useFilter'
import { v2getIncList, type OrderScope } from '@/data/incident/lists/endpoints'

/** What the lists can be sorted by, as the server names it. */
type SortKey = 'kdsj' | 'smsj'

export type OrderTabs = ReturnType<typeof useOrderTabs>

/**
 * Orders in three lists: to accept, in service, finished. Without a scope they are the user's own.
 * Nothing is loaded until `renew`.
 */
export function useOrderTabs(scope: OrderScope = {}) {
  const tab = ref(0)
  const filter = useFilter({ projectName: '', incidentCode: '', cusUserName: '' }, renew)
  /** Empty until the user has chosen one. */
  const sort = ref('')
  const upwards = reactive<Record<SortKey, boolean>>({ kdsj: true, smsj: true })

  const lists = [1, 2, 3].map((type) =>
    useScollerSimple(v2getIncList, () => ({ ...scope, type, sort: sort.value, ...filter.applied })),
  )
  async function renew(): Promise<boolean> {
    return (await Promise.all(lists.map((list) => list.renew()))).every(Boolean)
  }

  function sortBy(key: SortKey): void {
    upwards[key] = !upwards[key]
    sort.value = `${key}${upwards[key] ? 'zx' : 'dx'}`
    void lists[tab.value]?.renew()
  }
  // The other lists are sorted again when they are next shown.
  watch(tab, (index) => {
    if (lists[index]?.isOutdated()) void lists[index].renew()
  })

  return { tab, lists, sort, upwards, sortBy, filter, renew }
}
