import { reactive, ref, watch } from 'vue'
import { renewTabBadges } from '@/composables/appMenuCount'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useFilter } from '@/composables/useFilter'
import { useFreshOrders } from '@/composables/incident/useFreshOrders'
import { v2getIncList } from '@/data/incident/lists/endpoints'

/** What the lists can be sorted by, as the server names it. */
type SortKey = 'kdsj' | 'smsj'

/** The user's own orders: to accept, in service, finished. */
export function useOrderLists() {
  const tab = ref(0)
  const filter = useFilter({ projectName: '', incidentCode: '', cusUserName: '' }, renew)
  /** Empty until the user has chosen one. */
  const sort = ref('')
  const upwards = reactive<Record<SortKey, boolean>>({ kdsj: true, smsj: true })

  const lists = [1, 2, 3].map((type) =>
    useScollerSimple(v2getIncList, () => ({ type, sort: sort.value, ...filter.applied })),
  )
  function renew(): void {
    for (const list of lists) void list.renew()
  }
  useFreshOrders(
    () => {
      renew()
      void renewTabBadges()
    },
    () => lists.every((list) => !list.scrollerData.length),
  )

  function sortBy(key: SortKey): void {
    upwards[key] = !upwards[key]
    sort.value = `${key}${upwards[key] ? 'zx' : 'dx'}`
    void lists[tab.value]?.renew()
  }
  // The other lists follow the new order when they come into view.
  watch(tab, (index) => {
    if (lists[index]?.isOutdated()) void lists[index].renew()
  })

  return { tab, lists, sort, upwards, sortBy, filter }
}
