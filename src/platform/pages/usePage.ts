import {
  inject,
  onBeforeMount,
  onUnmounted,
  toValue,
  watch,
  type InjectionKey,
  type MaybeRefOrGetter,
} from 'vue'
import { modal, modals, type ModalOptions } from '../overlays'
import { hold } from './holds'
import { pointTo } from './pointTo'
import { navigation } from './routes'
import {
  addLayer,
  front,
  goBack,
  markSent,
  openPages,
  openPage,
  renewGuard,
  replacePage,
  returnToPage,
  type BackSource,
  type Page,
} from './stack'

export const pageKey: InjectionKey<Page> = Symbol('page')

export function injectPage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and its components can ask for their page')
  return page
}

/**
 * The page that contains the calling component. Its navigation methods act only while the page is
 * in front, so a late answer can't close or cover another page.
 */
export function usePage() {
  const page = injectPage()
  const isInFront = () => front.value === page
  const isOpen = () => openPages.includes(page)
  const timers = new Set<ReturnType<typeof setTimeout>>()
  let isMounted = true
  onUnmounted(() => {
    isMounted = false
    timers.forEach(clearTimeout)
  })

  return {
    /** The raw query, for passing on. Pages read theirs with `useRouteRecord` or `useRouteQuery`. */
    query: page.query,
    address: page.address,
    /** Tells it from another open page with the same address. */
    key: page.key,
    /** For a form that stays open below the next page. It is remembered over a reload. */
    markSent: (): void => void markSent(page),
    wasSent: page.wasSent,
    setTitle: (title: string): void => void (page.title = title),
    /** Whether it is the top page, even while the app is in the background. */
    isInFront,
    isVisible: (): boolean => page.visible,
    isOpen,
    /** Teleport target for the page's pop-ups: above its bars, and hidden with the page. */
    popups: `#popups-${page.key}`,

    open: navigation((link): void => void (isInFront() && openPage(link))),
    replace: navigation((link): void => void (isInFront() && replacePage(link))),
    /** Goes back to the open page of that path, or else puts it in the place of this one. */
    returnTo: navigation((link): void => void (isInFront() && returnToPage(link))),
    back: (pages = 1): void => void (isInFront() && goBack(pages)),
    /** Asks a question. It is withdrawn, and counts as declined, unless the page stays in front. */
    ask: (question: string | ModalOptions) => askOn(page, question),
    /** Scrolls to the page's element with this `data-field`, and highlights it. */
    pointTo: (field: string): void =>
      pointTo(document.querySelector(`#page-${page.key} [data-field="${field}"]`)),
    /** For a control that leaves the page: asks, as "back" does, if that would drop an upload. */
    mayLeave: async (): Promise<boolean> => page.mayLeave?.() ?? true,
    /** Shows the frame's progress bar during the work. `useSave` does this for every write. */
    async whileSaving<Result>(work: () => Promise<Result>): Promise<Result> {
      page.writes++
      try {
        return await work()
      } finally {
        page.writes--
      }
    },
    /**
     * Until the returned function is called, the page takes no input, or only its topmost pop-up. A
     * tap meanwhile shows the notice.
     */
    hold: (notice?: string): (() => void) => hold(page, { notice }).release,
    /** Runs after a delay, unless the page or the calling component is gone by then. */
    later(ms: number, run: () => void): void {
      if (isMounted && isOpen()) timers.add(setTimeout(run, ms))
    },
  }
}

export async function askOn(page: Page | undefined, question: string | ModalOptions) {
  const options = typeof question === 'string' ? { content: question } : question
  if (front.value !== page) return false
  const answer = modal(options)
  const shown = modals.at(-1)
  const stop = watch(front, () => shown?.dismiss(), { flush: 'sync' })
  return (await answer.finally(stop)) && front.value === page
}

/** Runs each time the page comes to the front: before its first rendering, and at every return. */
export function onShow(run: () => void): void {
  const page = injectPage()
  onBeforeMount(() => {
    page.shown.add(run)
    if (page.visible) run()
  })
  onUnmounted(() => page.shown.delete(run))
}

/** Runs when another page or another app covers the page. */
export function onHide(run: () => void): void {
  const page = injectPage()
  page.hidden.add(run)
  onUnmounted(() => page.hidden.delete(run))
}

/** Handles "back" before the page is left. Return true to stay on the page. */
export function onBack(handle: (source: BackSource) => boolean): void {
  const page = injectPage()
  page.onBack = handle
  renewGuard()
  onUnmounted(() => (page.onBack = undefined))
}

/** Taps on the button at the right of the title bar, which is busy while the page saves. */
export function onTitleButton(run: () => unknown): void {
  const page = injectPage()
  page.onTitleButton = run
  onUnmounted(() => (page.onTitleButton = undefined))
}

/**
 * For a component that reaches the bottom edge of the screen and keeps its own controls above the
 * home indicator. Without one, the page's content ends above the indicator.
 */
export function useBottomEdge(): void {
  const page = injectPage()
  page.bottomBars++
  onUnmounted(() => page.bottomBars--)
}

/**
 * Lets "back" and Escape close a pop-up of this page while it is open. A modal one gives the id of
 * its panel, which then holds the focus.
 */
export function useLayer(
  open: MaybeRefOrGetter<boolean>,
  close: () => void,
  panelId?: string,
): void {
  const page = injectPage()
  const panel = panelId ? () => `#${panelId}` : undefined
  let remove: (() => void) | undefined
  watch(
    () => toValue(open),
    (isOpen) => {
      remove?.()
      remove = isOpen ? addLayer({ close, panel }, page) : undefined
    },
    { immediate: true },
  )
  onUnmounted(() => remove?.())
}
