/*
 * Drives `useSave` together with `useDraft` and `useLoad` on a faked clock and a fake page.
 * `openForm` builds the page, the draft and their scope; a test then edits the draft, starts a
 * write with `tap`, changes the page with `become` and lets time run with `pass`. What reached
 * `send` is read from `sent`. The forms share the draft name `fee 1`, so a second `openForm`
 * within a test is the same form opened again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { $bus } from '@/core/bus'
import { $cache } from '@/core/cache'
import type { Outcome } from '@/core/request/write'
import { changeUser } from '@/core/session/user'
import { toasts } from '@/platform/overlays'
import { useDraft } from './useDraft'
import { useLoad } from './useLoad'
import { useSave, type SaveSteps } from './useSave'

/**
 * `vi.mock` is moved above the imports, so what its factory uses must be hoisted too.
 */
const opening = vi.hoisted(() => ({ page: {}, listeners: [] as (() => void)[] }))
vi.mock('@/platform/pages', () => ({
  onShow: (run: () => void) => opening.listeners.push(run),
  onHide: (run: () => void) => opening.listeners.push(run),
  usePage: () => opening.page,
}))

const accepted: Outcome = { state: 'accepted', answer: 'id' }
const refused: Outcome = { state: 'refused', message: '不可以' }
const unknown: Outcome = { state: 'unknown', message: '加载失败' }
/**
 * Resolves to `true`, because `prepare` returning nothing or `false` would abort the write, and a
 * loader returning `undefined` would count as failed.
 */
const wait = (ms: number) => new Promise<true>((resolve) => setTimeout(resolve, ms, true))
const pass = (ms = 5000) => vi.advanceTimersByTimeAsync(ms)

type Steps = Partial<SaveSteps<{ amount: number }, true>>

/** A page with a form, whose write is answered after 100 ms. */
function openForm() {
  let state = 'visible'
  const page = {
    back: vi.fn(),
    ask: vi.fn(async () => state === 'visible'),
    isOpen: () => state !== 'closed',
    isVisible: () => state === 'visible',
    isInFront: () => state === 'visible',
    whileSaving: (work: () => Promise<unknown>) => work(),
    hold: () => () => undefined,
  }
  // Each form has its own list, so `become` on the first form doesn't wake the second.
  const listeners: (() => void)[] = []
  // Must come before `scope.run`, in which `useSave` asks for the page and registers its hooks.
  Object.assign(opening, { page, listeners })
  const scope = effectScope()
  const base = shallowRef({ amount: 0, files: [] as number[] })
  const store = (values: typeof base.value) => (base.value = values)
  const { draft, busy, save } = scope.run(() => ({
    ...useDraft('fee 1', base, { lists: ['files'] }),
    ...useSave(),
  }))!
  const sent: number[] = []
  // Doesn't wait for the write. The amount is noted when sending starts, 100 ms before the
  // outcome, and `steps` can override the defaults.
  const tap = (outcome: Outcome, steps: Steps = {}) =>
    void save<{ amount: number }, true>({
      input: draft,
      send: ({ amount }) => (sent.push(amount), wait(100).then(() => outcome)),
      reload: false,
      ...steps,
    })
  function become(next: 'visible' | 'hidden' | 'closed') {
    state = next
    // Closing runs no show or hide listener; the stopped scope itself wakes a write that waits to
    // leave.
    if (next === 'closed') scope.stop()
    else listeners.forEach((run) => run())
  }
  return { page, draft, busy, sent, tap, become, store }
}

beforeEach(() => {
  vi.useFakeTimers()
  $bus.emit('userGone')
})
afterEach(async () => {
  // Lets writes still under way finish on the faked clock, so that they don't reach into the next
  // test.
  await pass()
  vi.useRealTimers()
})

test('sends the input as it was at the tap, and keeps what was typed afterwards', async () => {
  const { draft, sent, tap } = openForm()
  draft.amount = 80
  tap(accepted, { prepare: () => wait(500), leave: false })
  // Typed during the 500 ms of `prepare`, so before `send` runs, which must still get the 80.
  draft.amount = 960
  await pass()
  expect([sent, draft.amount]).toEqual([[80], 960])
})

test('what is taken back during a write stays so', async () => {
  const { draft, tap, store } = openForm()
  Object.assign(draft, { amount: 80, files: [7, 8] })
  tap(accepted, { accepted: () => store({ amount: 80, files: [7, 8] }), leave: false })
  // The amount is back at its value from before the write, and file 7 is removed. Both must count
  // as changes against the record that `accepted` stores.
  Object.assign(draft, { amount: 0, files: [8] })
  await pass()
  expect(draft).toEqual({ amount: 0, files: [8] })
})

test('is busy from the tap until the page has gone, and sends once', async () => {
  const { page, draft, busy, sent, tap, become } = openForm()
  draft.amount = 80
  tap(accepted, { delay: 500 })
  expect(busy.value).toBe(true)
  // The answer comes at 100 ms and the delay adds 500, so the page is left at 600 and not yet at
  // 599.
  await pass(599)
  expect(page.back).not.toHaveBeenCalled()
  await pass()
  tap(accepted)
  // `back` is a mock that closes nothing, so the write still waits for the page to go. That keeps
  // `busy` true and blocks the second tap.
  expect([sent, page.back.mock.calls.length, busy.value, draft.amount]).toEqual([[80], 1, true, 80])
  become('closed')
  await pass()
  expect([busy.value, openForm().draft.amount]).toEqual([false, 0])
})

test('after a refusal the input stays, and can be sent again at once', async () => {
  const { draft, sent, tap } = openForm()
  const reload = vi.fn()
  draft.amount = 80
  tap(refused, { reload })
  await pass(100)
  expect([toasts.text, draft.amount, reload.mock.calls]).toEqual(['不可以', 80, []])
  tap(accepted)
  // Checked without advancing the clock: with nothing to prepare or ask, `save` reaches `send`
  // within the tap.
  expect(sent).toEqual([80, 80])
})

test.each<[string, Steps, { left: number; asked: number }]>([
  ['nothing can prove it', {}, { left: 0, asked: 1 }],
  ['the reload fails', { reload: () => false, isDone: () => false }, { left: 0, asked: 1 }],
  [
    'the reload lacks the record',
    { reload: () => true, isDone: () => false },
    { left: 0, asked: 0 },
  ],
  [
    'the reload shows the record',
    { reload: () => true, isDone: () => true },
    { left: 1, asked: 0 },
  ],
])('a lost answer to a creating write, where %s', async (_case, steps, { left, asked }) => {
  const { page, draft, sent, tap } = openForm()
  const changed = vi.fn()
  draft.amount = 80
  tap(unknown, { creates: true, changed, ...steps })
  await pass()
  expect([changed.mock.calls.length, page.back.mock.calls.length]).toEqual([1, left])

  // Answers the repeat question with no, so where it is asked, the second tap sends nothing.
  page.ask.mockResolvedValue(false)
  tap(accepted, { creates: true })
  await pass()
  expect(page.ask).toHaveBeenCalledTimes(asked)
  // A second 80 is sent only where the reload proved that the record is missing. After a proven
  // success the first write still holds the row until the page goes.
  expect(sent).toEqual(left || asked ? [80] : [80, 80])
})

test('another write of the form proves nothing about a lost one', async () => {
  const { page, tap } = openForm()
  // The accepted write in the middle doesn't create, so it neither asks nor clears the doubt that
  // the first one left. Only the third asks.
  for (const [outcome, creates] of [
    [unknown, true],
    [accepted, false],
    [refused, true],
  ] as const) {
    tap(outcome, { creates, leave: false })
    await pass()
  }
  expect(page.ask).toHaveBeenCalledOnce()
})

test('a form that was closed after a lost answer opens empty, and still asks before it sends', async () => {
  const first = openForm()
  first.draft.amount = 80
  first.tap(unknown, { creates: true })
  await pass()
  first.become('closed')
  const second = openForm()
  // The typed amount goes with the closed form, but the doubt about the lost answer outlives it.
  expect(second.draft.amount).toBe(0)
  second.tap(accepted, { creates: true })
  await pass()
  expect(second.page.ask).toHaveBeenCalledWith('上次提交可能已成功，是否再次提交？')
})

test.each(['hidden', 'closed'] as const)(
  'a page that is %s meanwhile sends nothing',
  async (state) => {
    const { sent, tap, become } = openForm()
    tap(accepted, { prepare: () => wait(500) })
    // Falls within `prepare`; the check just before sending then finds the page no longer in
    // front.
    become(state)
    await pass()
    expect(sent).toEqual([])
  },
)

test('a late answer takes effect at once, but navigates only while its page is visible', async () => {
  const { page, tap, become } = openForm()
  const steps = { accepted: vi.fn(), notice: '成功' }
  tap(accepted, steps)
  become('hidden')
  await pass(1000)
  expect([steps.accepted.mock.calls.length, toasts.text]).toEqual([1, '成功'])
  expect(page.back).not.toHaveBeenCalled()
  // Wakes the loop that has held back `leave` since the answer.
  become('visible')
  await pass()
  expect(page.back).toHaveBeenCalledOnce()
})

test.each([
  [accepted, 120],
  [refused, 80],
])(
  'a form reopened during its write sends nothing, and follows its record after the outcome: %o',
  async (outcome, amount) => {
    const first = openForm()
    first.draft.amount = 80
    first.tap(outcome)
    first.become('closed')
    const second = openForm()
    // The reopened form shares the status of its draft, which is still sending, so this tap is
    // turned away as invalid input would be.
    second.tap(accepted)
    expect(second.draft.amount).toBe(80)
    await pass()
    // What it has loaded may be older than the write.
    expect([second.sent, second.draft.amount]).toEqual([[], 80])
    second.store({ amount: 120, files: [] })
    // After acceptance the 80 is no longer an edit, so the stored 120 shows; after a refusal it
    // still is one and covers the 120.
    expect(second.draft.amount).toBe(amount)
    expect([first.page.back.mock.calls, second.page.back.mock.calls]).toEqual([[], []])
  },
)

// The number before the last is the start of the load relative to the tap. Write and load take 100
// ms each, so -50 overlaps the write's first half, 50 its second, and -150 and 150 miss it.
test.each<[Outcome, string, number, number]>([
  [accepted, 'began before the write and ended during it', -50, 2],
  [accepted, 'began during the write and ended after it', 50, 2],
  [unknown, 'began during the write and ended after it', 50, 2],
  [refused, 'began during the write and ended after it', 50, 1],
  [accepted, 'ended before the write', -150, 1],
  [accepted, 'began after the write', 150, 1],
])('after the outcome %o, a load that %s (%i ms) is asked %i times', async (...row) => {
  const [outcome, , start, times] = row
  const { tap } = openForm()
  const loader = vi.fn(() => wait(100))
  const beginAttempt = vi.fn(() => wait(100))
  const loads = effectScope().run(() => [
    useLoad(loader, { lazy: true }),
    useLoad(beginAttempt, { lazy: true, repeats: false }),
  ])!
  setTimeout(() => loads.forEach((load) => void load.reload()), 200 + start)
  setTimeout(() => tap(outcome, { leave: false }), 200)
  await pass()
  expect(loader).toHaveBeenCalledTimes(times)
  // With `repeats: false` even an outdated load isn't asked again.
  expect(beginAttempt).toHaveBeenCalledOnce()
})

test('the writes of different rows run side by side, and a second one of the same row says so', async () => {
  const { busy, sent, tap } = openForm()
  // The third tap finds row 2 still waiting for its outcome, so it shows the notice instead of
  // sending.
  for (const row of [1, 2, 2]) tap(accepted, { input: { amount: row }, row, leave: false })
  expect([sent, busy.value, toasts.text]).toEqual([[1, 2], true, '正在提交，请稍候'])
  await pass()
  expect(busy.value).toBe(false)
})

test('a covered page sends a write only with evenIfCovered', async () => {
  const { sent, tap, become } = openForm()
  become('hidden')
  tap(refused)
  await pass()
  expect(sent).toEqual([])
  tap(refused, { evenIfCovered: true })
  await pass()
  // The 0 is the untouched amount of the second tap; the first was dropped before anything was
  // sent.
  expect(sent).toEqual([0])
})

test("a page sends nothing in the next user's name; one from before the first sign-in goes on", async () => {
  // The form must be opened before this: it remembers an empty owner, which switches the
  // comparison of users off.
  const registration = openForm()
  // Another browser tab has signed in.
  $cache.put('username', 'engineer')
  registration.tap(refused)
  await pass()
  expect(registration.sent).toEqual([0])

  const form = openForm()
  // This form has remembered an owner, so the change of user makes `save` return before it sends.
  changeUser('provider')
  form.tap(refused)
  await pass()
  expect(form.sent).toEqual([])
})
