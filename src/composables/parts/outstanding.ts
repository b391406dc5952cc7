import { is } from '@/core/values'
import type { ScollerSimple } from '../scollerSimple'

/** The list of the parts that still wait for a write. After a lost answer it shows the outcome. */
export interface Outstanding {
  reload: () => Promise<boolean>
  /** Whether the parts have left the list; `undefined` if the loaded rows can't tell. */
  haveLeft: (ids: string[]) => boolean | undefined
}

export const outstandingIn = <Row>(
  list: ScollerSimple<Row>,
  idsOf: (row: Row) => string[],
): Outstanding => ({
  reload: list.renew,
  haveLeft(ids) {
    const listed = list.scrollerData.flatMap(idsOf)
    const remaining = ids.filter((id) => listed.some((other) => is(other, id)))
    if (remaining.length === ids.length) return false
    const isFullyLoaded = list.loadingType === 2
    return (!remaining.length && isFullyLoaded) || undefined
  },
})
