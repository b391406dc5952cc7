/*
 * Runs the page stack on a simulated browser history and checks what the object from `usePage`
 * still does once its page is closed or covered. Each test starts with the home page at depth 0
 * and another page in front at depth 1. The stack's module state outlives a test, while the
 * history and the fake clock are set up anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'
import { front, frontPath, openPage, relaunch, replacePage, showTab, startPages } from './stack'
import { pageKey, usePage } from './usePage'

const home = 'pages/tabBar/home/home'
const first = 'pages/module/sms/sms'
const second = 'pages/module/sms/register'

/** A minimal browser history. */
function stubHistory() {
  const entries: { state: unknown; hash: string }[] = [{ state: null, hash: `#/${home}` }]
  let index = 0
  const events = new EventTarget()
  const write = (state: unknown, _title: string, hash: string) => (entries[index] = { state, hash })
  vi.stubGlobal('addEventListener', events.addEventListener.bind(events))
  vi.stubGlobal('location', {
    get hash() {
      return entries[index]?.hash
    },
  })
  // Without a `state` here, `startPages` finds no entry to resume and starts a new run at depth 0.
  vi.stubGlobal('history', {
    replaceState: write,
    pushState(...entry: Parameters<typeof write>) {
      index++
      write(...entry)
    },
    // Fires `popstate` before returning. Going back from depth 1 moves the index from 1 to 0, and
    // level 0 matches the awaited end, so the 3000 ms fallback isn't needed.
    go(steps: number) {
      index += steps
      events.dispatchEvent(Object.assign(new Event('popstate'), { state: entries[index]?.state }))
    },
  })
}

/** What `usePage` gives a component of the front page. The component is never unmounted. */
async function frontPage() {
  let page: ReturnType<typeof usePage> | undefined
  const setup = () => {
    page = usePage()
    return () => null
  }
  await renderToString(createSSRApp({ setup }).provide(pageKey, front.value!))
  return page!
}

beforeEach(async () => {
  vi.useFakeTimers()
  stubHistory()
  startPages({
    pages: { [home]: { quit: true }, [first]: {}, [second]: {} },
    tabs: [],
    load: async () => ({}),
    first: home,
    home: () => home,
    quit: () => undefined,
  })
  await openPage(first)
})
afterEach(() => void vi.useRealTimers())

test.each<[string, (page: ReturnType<typeof usePage>) => unknown, string]>([
  ['going back', (page) => page.back(), home],
  ['a replacement', () => replacePage(second), second],
  ['a relaunch', () => relaunch(second), second],
  ['a tab switch', () => showTab(home), home],
])(
  'a page closed by %s is not visible, and starts no timer or navigation',
  async (_how, close, next) => {
    const page = await frontPage()
    expect(page.isVisible()).toBe(true)
    await close(page)
    // `page.back()` returns nothing to await, so this also lets the queued navigation finish.
    await vi.runAllTimersAsync()
    expect([page.isOpen(), page.isVisible()]).toEqual([false, false])

    // With no unmount, only the `isOpen` check can stop `later` here; `open` and `replace` stop
    // because the page isn't in front.
    const run = vi.fn()
    page.later(100, run)
    page.open(first)
    page.replace(first)
    await vi.runAllTimersAsync()
    expect(run).not.toHaveBeenCalled()
    expect(frontPath()).toBe(next)
  },
)

test('a covered page still runs its timers, but cannot close the page above it', async () => {
  const page = await frontPage()
  await openPage(second)
  expect([page.isOpen(), page.isVisible()]).toEqual([true, false])

  // The timer fires because the page is still open below, but `back` does nothing from there.
  const run = vi.fn(() => page.back())
  page.later(100, run)
  await vi.runAllTimersAsync()
  expect(run).toHaveBeenCalledOnce()
  expect(frontPath()).toBe(second)
})
