import { onScopeDispose, reactive } from 'vue'
import type { Endpoint, PageFields } from '@/core/request/endpoint'
import { answerOf } from '@/core/request/http'
import { latest, newestRun } from '@/core/latest'
import { send } from '@/core/request'
import { is, type Received, type ServerCode } from '@/core/values'

/** A row as a list holds it. */
export type ListRow<Row> = Row & {
  /** For pages that let the user tick rows. A row keeps its tick when the list reloads. */
  isSelect: boolean
  /** Its position in its page, from 1. */
  mockIndex: number
  /** The number of the page it came in. */
  pageType: number
}

export interface ListPageState<Row> {
  /** The rows shown, in the order of the answers. */
  scrollerData: ListRow<Row>[]
  /** How many rows the server has, as text. */
  scollerTotal: string
  /** The next page to ask for, from 1. */
  pageNo: number
  /** 0: more can be loaded; 1: loading; 2: no more rows. */
  loadingType: 0 | 1 | 2
  /** The last page request failed and can be retried. */
  failed: boolean
}

/** Each function that loads the first page resolves to whether it succeeded. */
export interface ScollerSimple<Row> extends ListPageState<Row> {
  /** Starts anew: drops the rows and loads the first page. */
  reset: () => Promise<boolean>
  /** Loads the first page, and keeps the rows until it is there. */
  reloadData: () => Promise<boolean>
  /** Whether the filter has changed since the rows were asked for, or nothing has come yet. */
  isOutdated: () => boolean
  /**
   * Reloads the pages that are shown, keeping the scroll position. If the filter has changed, the
   * rows are dropped at once; otherwise they stay until the answer arrives.
   */
  renew: () => Promise<boolean>
  /** Loads the next page, if there is one and no request is running. */
  loadMore: () => Promise<void>
  /** Waits for the running request, and reloads what is outdated or has failed. */
  current: () => Promise<boolean>
}

export interface ListAnswer<Row> {
  total?: ServerCode
  rows?: Row[] | ''
  data?: Row[] | { total?: ServerCode; rows?: Row[] | '' } | ''
}

/** The row type of an answer, wherever `ListAnswer` allows the rows to be. */
type RowOf<Answer> = Answer extends { rows: (infer Row)[] }
  ? Received<Row> & object
  : Answer extends { data: (infer Row)[] | { rows: (infer Row)[] } }
    ? Received<Row> & object
    : never

export interface ListOptions<Row> {
  pageSize?: number
  /**
   * What ends the list. `total` (the default): the answer's total, or a short page without one.
   * `emptyPage`: a short first page or an empty later one, whatever the total says.
   * `firstPage`: the list is not paged, and a declaration is sent no page fields.
   */
  endsBy?: 'total' | 'emptyPage' | 'firstPage'
  /** Drops a row whose key is already listed, as happens when new rows shift the server's pages. */
  uniqueBy?: (row: Row) => unknown
  /** Sees the rows of each page before they are shown, for instance to tick some. */
  arrived?: (rows: ListRow<Row>[]) => void
}

/** The filter may be left out where none of its fields is required. */
type FilterAndOptions<Filter, Row> = object extends Filter
  ? [filter?: () => Filter, options?: ListOptions<Row>]
  : [filter: () => Filter, options?: ListOptions<Row>]

/** Loads one page; `undefined` when that failed. */
type PageLoader<Row, Filter> = (
  fields: PageFields & Filter,
) => Promise<ListAnswer<Row> | undefined> | ListAnswer<Row>

/** Maximum number of pages that `renew` requests at once. */
const maxRenewedPages = 20

/**
 * One paged list; a page may have any number of them. It loads nothing until `reset`, `reloadData`
 * or `renew`. `filter` is read for each first page only: later pages repeat its values.
 *
 * The source is an endpoint declaration, or a function: for rows that are already at hand, and for
 * an endpoint with other names for the page fields, the rows or the total.
 */
export function useScollerSimple<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  ...rest: FilterAndOptions<NoInfer<Omit<Fields, keyof PageFields>>, NoInfer<RowOf<Answer>>>
): ScollerSimple<RowOf<Answer>>
export function useScollerSimple<Row extends object, Filter extends object = object>(
  loadPage: PageLoader<Row, Filter>,
  filter?: () => Filter,
  options?: ListOptions<NoInfer<Row>>,
): ScollerSimple<Row>
export function useScollerSimple<Row extends object>(
  source: Endpoint | PageLoader<Row, object>,
  fields: () => object = () => ({}),
  { pageSize = 10, endsBy = 'total', uniqueBy, arrived }: ListOptions<Row> = {},
): ScollerSimple<Row> {
  const list = reactive({
    scrollerData: [],
    scollerTotal: '0',
    pageNo: 1,
    loadingType: 0,
    failed: false,
    reset() {
      list.scrollerData = []
      list.pageNo = 1
      return load(1, fields())
    },
    reloadData: () => load(1, fields()),
    isOutdated: () => list.pageNo === 1 || JSON.stringify(filter) !== JSON.stringify(fields()),
    renew: () => (list.isOutdated() ? list.reset() : reloadShown()),
    async loadMore() {
      if (list.loadingType === 0 && list.pageNo > 1) await load(list.pageNo, filter)
    },
    current: () => loads.current(list.renew),
  }) as ScollerSimple<Row>

  let filter = {}
  let hasMore = true
  const ask = latest()
  onScopeDispose(ask)

  async function request(page: PageFields, asked: object, isLatest: () => boolean) {
    if (typeof source === 'function') return source({ ...page, ...asked })
    const result = await send(source, endsBy === 'firstPage' ? asked : { ...page, ...asked })
    // The failure of an outdated request is not shown.
    return isLatest() ? answerOf<ListAnswer<Row>>(result) : undefined
  }

  const loads = newestRun()
  const load = (pageNo: number, asked: object, pages = 1) =>
    loads.add(
      () => loadPages(pageNo, asked, pages),
      // A later page can't be repeated alone once its rows are listed.
      pageNo > 1 ? () => void reloadShown() : undefined,
    )

  function reloadShown(): Promise<boolean> {
    const pages = Math.ceil(list.scrollerData.length / pageSize) || 1
    return load(1, filter, Math.min(pages, maxRenewedPages))
  }

  async function loadPages(pageNo: number, asked: object, pages: number): Promise<boolean> {
    const isLatest = ask()
    list.loadingType = 1
    list.failed = false
    const answer = await request({ pageNo, pageSize: pageSize * pages }, asked, isLatest)
    const skipped = answer && isLatest() && (await skippedBefore(pageNo, answer, isLatest))
    if (!isLatest()) return false
    if (answer && skipped) {
      filter = asked
      take(answer, pageNo, skipped)
    } else if (!list.scrollerData.length) {
      list.failed = hasMore = true
      list.pageNo = 1
    } else {
      // A reload that fails leaves everything as it was.
      list.failed = pageNo > 1
    }
    list.loadingType = hasMore ? 0 : 2
    return Boolean(answer && skipped)
  }

  /** Whether the server's list has changed its length since the previous page. */
  function hasShifted(pageNo: number, answer: ListAnswer<Row>): boolean {
    const { total = list.scollerTotal } = read(answer)
    return pageNo > 1 && endsBy === 'total' && !is(total, list.scollerTotal)
  }

  /**
   * If the server's list has shifted, rows may have moved up into the previous page. Returns those
   * that are not listed yet, or `undefined` if the request failed.
   */
  async function skippedBefore(
    pageNo: number,
    answer: ListAnswer<Row>,
    isLatest: () => boolean,
  ): Promise<ListRow<Row>[] | undefined> {
    if (!hasShifted(pageNo, answer)) return []
    const before = await request({ pageNo: pageNo - 1, pageSize }, filter, isLatest)
    if (!before) return undefined
    const listed = new Set([...list.scrollerData, ...read(answer).rows].map(keyOf))
    return listRows(before, pageNo - 1).filter((row) => !listed.has(keyOf(row)))
  }

  const listRows = (answer: ListAnswer<Row>, pageNo: number): ListRow<Row>[] =>
    read(answer).rows.map((row, index) => ({
      ...row,
      isSelect: false,
      mockIndex: (index % pageSize) + 1,
      pageType: pageNo + Math.floor(index / pageSize),
    }))

  function take(answer: ListAnswer<Row>, pageNo: number, skipped: ListRow<Row>[]): void {
    const { rows, total } = read(answer)
    const page = [...skipped, ...listRows(answer, pageNo)].filter(
      isNewAfter(pageNo === 1 ? [] : list.scrollerData, hasShifted(pageNo, answer)),
    )
    const ticked = new Set(list.scrollerData.filter(({ isSelect }) => isSelect).map(keyOf))
    for (const row of page) row.isSelect = ticked.has(keyOf(row))
    arrived?.(page)
    if (pageNo === 1) list.scrollerData = page
    else list.scrollerData.push(...page)

    const received = (pageNo - 1) * pageSize + rows.length
    list.pageNo = pageNo + (Math.ceil(rows.length / pageSize) || 1)
    list.scollerTotal = String(total ?? list.scrollerData.length)
    const isFull = rows.length % pageSize === 0
    const continues = {
      total: total === undefined ? isFull : received < +total,
      emptyPage: isFull || pageNo > 1,
      firstPage: false,
    }
    hasMore = rows.length > 0 && continues[endsBy]
  }

  /** Tells a row from the others, also after a reload. */
  function keyOf(row: Row): unknown {
    if (uniqueBy) return uniqueBy(row)
    return 'id' in row && row.id !== '' ? String(row.id) : contentOf(row)
  }
  const contentOf = (row: Row) => JSON.stringify({ ...row, isSelect: 0, mockIndex: 0, pageType: 0 })

  /**
   * Without `uniqueBy`, a repeated row is dropped only if the list has shifted and if all is equal:
   * several rows may have the `id` of one order.
   */
  function isNewAfter(listed: Row[], isShifted: boolean): (row: Row) => boolean {
    const key = uniqueBy ?? (isShifted ? contentOf : undefined)
    if (!key) return () => true
    const keys = new Set(listed.map(key))
    return (row) => !keys.has(key(row)) && !!keys.add(key(row))
  }

  return list
}

/** Servers put rows and total at the top, under `data`, or the rows as `data` itself. */
function read<Row>({ total, rows, data }: ListAnswer<Row>) {
  const inner = Array.isArray(data) ? { rows: data } : data || {}
  return {
    rows: rows || inner.rows || [],
    total: [total, inner.total].find((count) => count !== undefined && count !== ''),
  }
}

/** Removes all ticks of a list. */
export function untick(rows: { isSelect: boolean }[]): void {
  for (const row of rows) row.isSelect = false
}
