/*
 * Drives paged lists against a fake server that records its requests and can refuse or delay the
 * answers. The cases cover paging to the end, retries, overlapping requests, the shapes of an
 * answer, the rules that end a list, rows that shift between pages, kept ticks and changed
 * filters. The lists run in effect scopes, because they register a cleanup with the current scope.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { $cache } from '@/core/cache'
import { runWrite } from '@/core/latest'
import type { PageFields } from '@/core/request/endpoint'
import { answerOf, type ApiResponse } from '@/core/request/http'
import { getTodayIncList } from '@/data/incident/lists/endpoints'
import { toasts } from '@/platform/overlays'
import { useScollerSimple, type ListAnswer, type ListOptions } from './scollerSimple'

interface Row {
  id: number
}

/** A fake server with this number of rows, whose answers can be delayed or refused. */
function serve(count: number) {
  const rows = Array.from({ length: count }, (_, index) => ({ id: index + 1 }))
  const server = {
    rows,
    asked: [] as PageFields[],
    refuses: false,
    gate: Promise.resolve(),
    async ask(fields: PageFields): Promise<ListAnswer<Row> | undefined> {
      server.asked.push(fields)
      const size = fields.pageSize
      const start = (fields.pageNo - 1) * size
      // Built before the wait, so a delayed answer still holds the rows, or the refusal, of the
      // moment it was asked for.
      const answer: ApiResponse<ListAnswer<Row>> = server.refuses
        ? { code: 500, msg: '服务繁忙' }
        : { code: 0, msg: '', total: rows.length, rows: rows.slice(start, start + size) }
      await server.gate
      return answerOf(['', { statusCode: 200, header: {}, data: answer }])
    },
    /** Holds the answers from now on back until the returned function is called. */
    hold: (): (() => void) => {
      // The promise runs its callback at once, so `open` is already the real release when it is
      // returned. A request that is waiting keeps its older gate, which lets a test answer two
      // requests in either order.
      let open = () => undefined as void
      server.gate = new Promise((resolve) => (open = resolve))
      return open
    },
  }
  return server
}

const listOf = (
  loadPage: (fields: PageFields) => Promise<ListAnswer<Row> | undefined> | ListAnswer<Row>,
  filter?: () => object,
  options?: ListOptions<Row>,
) => effectScope().run(() => useScollerSimple(loadPage, filter, options))!

test('25 rows load in three pages, and no further page is requested', async () => {
  const server = serve(25)
  const list = listOf(server.ask)
  // `pageNo` is still 1, which `loadMore` takes as a list that has not been started.
  await list.loadMore()
  expect(server.asked).toEqual([])

  await list.reset()
  expect(list).toMatchObject({ loadingType: 0, scollerTotal: '25' })
  // The second call finds the list loading and does nothing; otherwise page 2 would be requested
  // twice.
  await Promise.all([list.loadMore(), list.loadMore()])
  await list.loadMore()
  await list.loadMore()

  expect(list.loadingType).toBe(2)
  expect(list.scrollerData.map((row) => row.id)).toEqual(server.rows.map((row) => row.id))
  // Row 13 is the third row in the answer for page 2, and positions count from 1.
  expect(list.scrollerData[12]).toEqual({ id: 13, isSelect: false, mockIndex: 3, pageType: 2 })
  expect(server.asked.map((fields) => fields.pageNo)).toEqual([1, 2, 3])
})

test('a refused page can be retried, with the filter of the first page', async () => {
  const server = serve(25)
  let text = 'a'
  const list = listOf(server.ask, () => ({ text }))
  await list.reset()
  // Later pages must go on with 'a', or the list would mix the rows of two filters.
  text = 'b'

  server.refuses = true
  await list.loadMore()
  expect(toasts.text).toBe('服务繁忙')
  // `loadingType` goes back to 0 and `pageNo` stays at 2, so the next `loadMore` asks for the same
  // page.
  expect(list).toMatchObject({ failed: true, loadingType: 0 })
  expect(list.scrollerData).toHaveLength(10)

  // A reload with another filter fails too, so the next page still uses the first filter.
  await list.reloadData()
  server.refuses = false
  await list.loadMore()
  expect(list.failed).toBe(false)
  expect(list.scrollerData.at(-1)?.id).toBe(20)
  expect(server.asked.at(-1)).toEqual({ pageNo: 2, pageSize: 10, text: 'a' })
})

test('a reload keeps the rows until its answer arrives, and ignores older requests', async () => {
  const server = serve(25)
  const list = listOf(server.ask)
  await list.reset()

  const answerOld = server.hold()
  const older = list.loadMore()
  const answerNew = server.hold()
  const newer = list.reloadData()
  expect(list.scrollerData).toHaveLength(10)
  answerNew()
  await newer
  // The answer for page 2 comes after the reload has replaced the list. If it were not ignored,
  // its rows would make 20.
  answerOld()
  await older
  expect(list.scrollerData).toHaveLength(10)

  await list.loadMore()
  expect(list.scrollerData.at(-1)?.id).toBe(20)
})

test('an empty list fills when it is reloaded', async () => {
  const server = serve(0)
  const list = listOf(server.ask)
  server.refuses = true
  await list.reset()
  // A failed first load leaves 0 and not 2: nothing is known about the rows yet, whereas the empty
  // answer below ends the list.
  expect(list).toMatchObject({ failed: true, loadingType: 0 })
  server.refuses = false
  await list.reloadData()
  expect(list).toMatchObject({ failed: false, loadingType: 2, scrollerData: [] })
  server.rows.push({ id: 1 })
  // A reload does not look at `loadingType`, so a list that has ended can still grow.
  await list.reloadData()
  expect(list.scrollerData).toHaveLength(1)
})

const ten = Array.from({ length: 10 }, (_, id) => ({ id }))
// Ten rows end the list at a total of 10, but not at 11. Without a total the page size decides:
// ten rows are a full page, so more may follow, while nine end the list and are counted as its
// total.
test.each<[string, ListAnswer<Row>, Partial<ReturnType<typeof listOf>>]>([
  ['rows at the top', { rows: ten, total: '10' }, { scollerTotal: '10', loadingType: 2 }],
  ['rows under data', { data: { rows: ten, total: 11 } }, { scollerTotal: '11', loadingType: 0 }],
  ['data itself, untold how many', { data: ten, total: '' }, { loadingType: 0 }],
  ['data itself, a short page', { data: ten.slice(1) }, { scollerTotal: '9', loadingType: 2 }],
  ['nothing', { data: '', rows: '', total: 0 }, { scollerTotal: '0', loadingType: 2 }],
])('reads an answer with %s', async (_, answer, state) => {
  const list = listOf(() => answer)
  await list.reset()
  expect(list).toMatchObject(state)
})

test('a declaration is sent with the page and the filter, or the filter alone if not paged', async () => {
  // Both cached values return in the expected bodies, as `sign` and `userId`.
  $cache.put('state_openid', 'key')
  $cache.put('username', 'engineer')
  // Creates a new `Response` for each call, since a body can be read only once and the loop sends
  // two requests.
  const fetched = vi.fn(async (_url: string, _init: RequestInit) => new Response('{"code":0}'))
  vi.stubGlobal('fetch', fetched)
  for (const endsBy of ['total', 'firstPage'] as const) {
    await effectScope()
      .run(() => useScollerSimple(getTodayIncList, () => ({ status: 1 }), { endsBy }))!
      .reset()
  }
  expect(fetched.mock.calls.map(([, { body }]) => body)).toEqual([
    'userId=engineer&pageNo=1&pageSize=10&status=1&sign=key',
    'userId=engineer&status=1&sign=key',
  ])
})

// With `emptyPage`, 9 rows are a short first page and end the list. 10 rows fill it, so page 2 is
// requested and turns out empty. 15 rows lead to page 3, because a short later page is not taken
// as the end.
test.each([
  ['emptyPage', 9, [1]],
  ['emptyPage', 10, [1, 2]],
  ['emptyPage', 15, [1, 2, 3]],
  ['firstPage', 25, [1]],
] as const)(
  'a list that ends by its %s, with %i rows, requests the pages %j',
  async (endsBy, count, pages) => {
    const server = serve(count)
    const list = listOf(server.ask, undefined, { endsBy })
    await list.reset()
    // More calls than any case needs, so that a request after the end would show up.
    for (let turn = 0; turn < 4; turn++) await list.loadMore()
    expect(server.asked.map((fields) => fields.pageNo)).toEqual(pages)
    expect(list.loadingType).toBe(2)
  },
)

// A new first row pushes row 10 onto page 2, where it must not be listed again, and puts row 99 on
// page 1, which was already loaded. A removed first row moves row 11 up to page 1, so page 2 alone
// would miss it.
test.each<[string, (rows: Row[]) => unknown, number[]]>([
  ['come', (rows) => rows.unshift({ id: 99 }), [10, 99, 11]],
  ['gone', (rows) => rows.shift(), [10, 11, 12]],
])('a list whose first row has %s meanwhile shows every row once', async (_, change, middle) => {
  const server = serve(25)
  const list = listOf(server.ask)
  await list.reset()
  change(server.rows)
  await list.loadMore()
  await list.loadMore()
  const ids = list.scrollerData.map((row) => row.id)
  expect(ids.slice(9, 12)).toEqual(middle)
  // The removed row stays listed, so 24 rows on the server still give 25 here; the added one gives
  // 26.
  expect(ids).toHaveLength(Math.max(25, server.rows.length))
  // Three pages take four requests, because the changed total makes the list fetch page 1 again.
  expect([list.loadingType, server.asked.length]).toEqual([2, 4])
})

test('a row keeps its tick when the list reloads, and so does a repeated later page', async () => {
  const server = serve(15)
  const list = listOf(server.ask)
  await list.reset()
  list.scrollerData[4]!.isSelect = true
  await runWrite(
    async () => void (await list.loadMore()),
    () => true,
  )
  // The 15 listed rows span two pages, so the repeat asks for both in one request of 20 rows.
  await vi.waitFor(() => expect(server.asked.at(-1)).toEqual({ pageNo: 1, pageSize: 20 }))
  await list.current()
  expect(list.scrollerData).toHaveLength(15)
  // Ticks are carried over by the row's `id`, so only the fifth row has one.
  expect(list.scrollerData.filter(({ isSelect }) => isSelect)).toEqual([list.scrollerData[4]])
})

test('renew keeps the rows if the filter is unchanged, and otherwise drops them at once', async () => {
  const server = serve(25)
  let text = 'a'
  const list = listOf(server.ask, () => ({ text }))
  expect(list.isOutdated()).toBe(true)
  await list.renew()
  expect(list.isOutdated()).toBe(false)

  await list.loadMore()
  const same = list.renew()
  // Checked before the answer arrives, while the old rows must still be there.
  expect(list.scrollerData).toHaveLength(20)
  await same
  // The joint reload counts as two pages and sets `pageNo` to 3, so this call adds the last five
  // rows.
  await list.loadMore()
  expect(list.scrollerData.map((row) => row.id)).toEqual(server.rows.map((row) => row.id))
  // Positions are worked out within the joint answer: index 12 gives 12 % 10 + 1 = 3, on page 1 +
  // 1 = 2.
  expect(list.scrollerData[12]).toMatchObject({ mockIndex: 3, pageType: 2 })

  text = 'b'
  expect(list.isOutdated()).toBe(true)
  server.refuses = true
  const other = list.renew()
  expect(list.scrollerData).toHaveLength(0)
  await other
  // A list that has never loaded still sends its request.
  expect(list).toMatchObject({ failed: true })
  // The failure put `pageNo` back to 1, so a later `renew` tries again.
  expect(list.isOutdated()).toBe(true)
})
