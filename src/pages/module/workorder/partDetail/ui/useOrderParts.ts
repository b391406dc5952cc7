import { reactive } from 'vue'
import { loadedData, useLoad, type Load } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { getEngineerAddress, getParts } from '@/data/parts/order/endpoints'
import type { OrderAddress } from '@/data/parts/order/records'
import type { PartDetailRouteParam } from '@/data/parts/order/routes'
import { getSelectData } from '@/data/parts/useTypes'
import { onShow } from '@/platform/pages'

/** Loads the parts of an order, its delivery address and the use types, each time the page shows. */
export function useOrderParts({ incidentId, projectId, incidentCode }: PartDetailRouteParam) {
  const address: Load<OrderAddress | ''> = useLoad(
    async () => {
      const answer = await callApi(getEngineerAddress, { incidentId })
      return answer && (answer.data || address.data || '')
    },
    { lazy: true },
  )

  const parts = useLoad(
    async () => {
      const answer = await callApi(getParts, { incidentId, projectId, incidentCode })
      if (!answer?.data) return undefined
      void address.reload()
      // Reactive, because a picked use type is shown before it is saved.
      return reactive(answer.data)
    },
    { lazy: true },
  )

  const range = useLoad(getSelectData, { lazy: true })
  const reloadAll = () => void Promise.all([parts.reload(), range.reload()])
  onShow(reloadAll)

  /** The address is requested only once the parts have loaded, so this waits for both. */
  const loadedAddress = async () => ((await parts.current()) ? loadedData(address) : undefined)

  return { parts, address, loadedAddress, range, reloadAll }
}
