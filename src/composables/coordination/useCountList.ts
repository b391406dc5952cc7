import { shallowReactive, shallowReadonly, watch } from 'vue'
import type { Endpoint, PageFields, Rows } from '@/core/request/endpoint'
import type { BoardIncidentRow } from '@/data/coordination/boardRow'
import { useScollerSimple, type ScollerSimple } from '../scollerSimple'

/** The list behind a count, as `CountPopup` shows it. */
export interface CountList {
  readonly show: boolean
  /** The list's title and the tapped count, which the list then brings up to date. */
  readonly clkName: string
  readonly toalNum: number
  /** The text in the search box. */
  readonly seachVal: string
  readonly list: ScollerSimple<BoardIncidentRow>
  type: (text: string) => void
  /** Lists the orders that match the text in the search box. */
  search: () => void
  close: () => void
}

/**
 * The state of a board's count pop-up. `searchField` is the endpoint's name for the search text.
 * `togglePop` opens the list with the fields that select its orders, unless the count is 0.
 */
export function useCountList<Fields extends PageFields, Search extends keyof Fields & string>(
  endpoint: Endpoint<Fields, Rows<BoardIncidentRow>>,
  searchField: Search,
) {
  let selection = {}
  let keyword = ''
  const source = endpoint as Endpoint<PageFields, Rows<BoardIncidentRow>>
  const list = useScollerSimple(source, () => ({ ...selection, [searchField]: keyword }))

  const popData = shallowReactive({
    show: false,
    clkName: '',
    toalNum: 0,
    seachVal: '',
    list,
    type(text: string): void {
      popData.seachVal = text
    },
    close(): void {
      popData.show = false
    },
    search(): void {
      keyword = popData.seachVal
      void list.reset()
    },
    togglePop(clkName: string, toalNum: number, fields: Omit<Fields, keyof PageFields | Search>) {
      if (toalNum <= 0) return
      selection = fields
      Object.assign(popData, { clkName, toalNum, seachVal: '', show: true })
      popData.search()
    },
  })
  watch(
    () => list.pageNo > 1 && list.scollerTotal,
    (total) => total && !keyword && (popData.toalNum = Number(total)),
  )
  return shallowReadonly(popData)
}
