import type { ScollerSimple } from '../scollerSimple'

/** The list of the parts that still wait for a write. After a lost answer it shows the outcome. */
export interface Outstanding {
  reload: () => Promise<boolean>
  /** Whether the parts have left the list; `undefined` if the loaded rows can't tell. */
  haveLeft: (ids: string[]) => boolean | undefined
}

/** `filter` names what the list is filtered by, where that can change while a write is under way. */
export function outstandingIn<Row>(
  list: ScollerSimple<Row>,
  idsOf: (row: Row) => string[],
  filter: () => unknown = () => undefined,
): Outstanding {
  const listed = () => new Set(list.scrollerData.flatMap(idsOf).map(String))
  let before = { ids: listed(), filter: filter() }
  return {
    reload() {
      before = { ids: listed(), filter: filter() }
      return list.renew()
    },
    haveLeft(ids) {
      const countIn = (set: Set<string>) => ids.filter((id) => set.has(String(id))).length
      // A list that has been opened for other parts says nothing about these.
      if (before.filter !== filter() || countIn(before.ids) < ids.length) return undefined
      const remaining = countIn(listed())
      if (remaining === ids.length) return false
      const isFullyLoaded = list.loadingType === 2
      return (!remaining && isFullyLoaded) || undefined
    },
  }
}
