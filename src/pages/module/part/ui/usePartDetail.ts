import { reactive } from 'vue'
import { useLoad, type Load } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { listOf, type ServerCode } from '@/core/values'
import { partsDetail } from '@/data/parts/endpoints'
import { barcodeSwitchOf, kindOf, type PartEntry, type PartKind } from '@/data/parts/partDetail'
import type { PendingPartDetailRouteParam } from '@/data/parts/routes'
import { onShow } from '@/platform/pages'

export interface ShownPart {
  /** Nothing is drawn for an unknown kind. */
  kind?: PartKind
  entry: PartEntry
  entries: PartEntry[]
  isOpenPartsSn: ServerCode
}

/** Loads the part of a detail page at every show. An answer without entries counts as a failure. */
export function usePartDetail({ partsId, partsType }: PendingPartDetailRouteParam) {
  const part: Load<ShownPart> = useLoad(
    async () => {
      // A reload masks the page, whose buttons may be outdated.
      const loading = part.state === 'done'
      const detail = await callApi(partsDetail, { partsId, partsType }, { loading })
      const entries = listOf(detail?.partsList)
      const [entry] = entries
      if (!detail || !entry) return undefined
      return reactive({
        kind: kindOf(detail),
        entry,
        entries,
        isOpenPartsSn: barcodeSwitchOf(detail),
      })
    },
    { lazy: true },
  )
  onShow(() => void part.reload())
  return part
}
