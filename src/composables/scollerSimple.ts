import { onScopeDispose, reactive } from 'vue'
import { $cache } from '@/core/cache'
import { $http, answerOf, SIGN, type ApiResult, type FormFields } from '@/core/http'
import { latest } from '@/core/latest'
import type { ServerCode } from '@/core/values'

/** A row as a list holds it. */
export type ListRow<Row> = Row & {
  /** For pages that let the user tick rows. */
  isSelect: boolean
  /** Its place in its page, from 1. */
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
  /** The page that was asked for last is missing and can be asked for again. */
  failed: boolean
}

export interface ScollerSimple<Row> extends ListPageState<Row> {
  /** Starts anew: drops the rows and loads the first page. */
  reset: () => Promise<void>
  /** Loads the first page, and keeps the rows until it is there. */
  reloadData: () => Promise<void>
  /** Whether the filter has changed since the rows were asked for, or nothing has come yet. */
  isOutdated: () => boolean
  /**
   * Loads what is shown anew, so that the user finds his place again. Rows that no longer fit the
   * filter go at once, others stay until the answer is there.
   */
  renew: () => Promise<void>
  /** Loads the next page, if there is one and nothing else is on its way. */
  loadMore: () => Promise<void>
}

export interface ListAnswer<Row> {
  total?: ServerCode
  rows?: Row[] | ''
  data?: Row[] | { total?: ServerCode; rows?: Row[] | '' } | ''
}

interface ListOptions<Row> {
  pageSize?: number
  /** Sees the rows of each page before they are shown, for instance to tick some. */
  arrived?: (rows: ListRow<Row>[]) => void
}

/** How many pages a renewal asks for at once. */
const mostPages = 5

/**
 * One paged list; a page may have any number of them. `fields` gives the filter and is read for
 * each first page only: later pages carry the filter that their first page was asked with.
 *
 * `source` is an address that takes the usual form, or a function that asks otherwise.
 */
export function useScollerSimple<Row extends object>(
  source: string | ((fields: FormFields) => Promise<ApiResult<ListAnswer<Row>>>),
  fields: () => FormFields = () => ({}),
  { pageSize = 10, arrived }: ListOptions<Row> = {},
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
    renew: () => {
      const pages = Math.ceil(list.scrollerData.length / pageSize) || 1
      return list.isOutdated() ? list.reset() : load(1, fields(), Math.min(pages, mostPages))
    },
    async loadMore() {
      if (list.loadingType === 0 && list.pageNo > 1) await load(list.pageNo, filter)
    },
  }) as ScollerSimple<Row>

  let filter: FormFields = {}
  let hasMore = true
  const ask = latest()
  onScopeDispose(ask)

  const send =
    typeof source === 'function'
      ? source
      : (page: FormFields) =>
          $http.post<ListAnswer<Row>>(source, {
            sign: SIGN,
            userId: $cache.get('username'),
            ...page,
          })

  async function load(pageNo: number, asked: FormFields, pages = 1): Promise<void> {
    const isLatest = ask()
    list.loadingType = 1
    list.failed = false
    const result = await send({ pageNo, pageSize: pageSize * pages, ...asked })
    if (!isLatest()) return
    const answer = await answerOf(result)
    if (answer) {
      filter = asked
      take(answer, pageNo)
    } else if (!list.scrollerData.length) {
      list.failed = hasMore = true
      list.pageNo = 1
    } else {
      // A reload that fails leaves everything as it was.
      list.failed = pageNo > 1
    }
    list.loadingType = hasMore ? 0 : 2
  }

  function take(answer: ListAnswer<Row>, pageNo: number): void {
    const { rows, total } = read(answer)
    const page = rows.map((row, index) =>
      Object.assign(row, {
        isSelect: false,
        mockIndex: (index % pageSize) + 1,
        pageType: pageNo + Math.floor(index / pageSize),
      }),
    )
    arrived?.(page)
    if (pageNo === 1) list.scrollerData = page
    else list.scrollerData.push(...page)

    const shown = list.scrollerData.length
    list.pageNo = pageNo + (Math.ceil(rows.length / pageSize) || 1)
    list.scollerTotal = String(total ?? shown)
    hasMore = rows.length > 0 && (total === undefined ? rows.length >= pageSize : shown < +total)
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
