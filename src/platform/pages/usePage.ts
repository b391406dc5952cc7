import {
  inject,
  onBeforeMount,
  onUnmounted,
  toValue,
  watch,
  type InjectionKey,
  type MaybeRefOrGetter,
} from 'vue'
import { readRecord, type Query } from './address'
import {
  addLayer,
  front,
  goBack,
  living,
  openPage,
  renewGuard,
  replacePage,
  type BackSource,
  type Page,
} from './stack'

export const pageKey: InjectionKey<Page> = Symbol('page')

function owner(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and its components can ask for their page')
  return page
}

/**
 * The page that a component stands on.
 *
 * Its navigations act only while the page is in front: an answer that comes after the user has
 * left neither closes nor covers what he is looking at now.
 */
export function usePage() {
  const page = owner()
  const inFront = () => front.value === page
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onUnmounted(() => timers.forEach(clearTimeout))

  return {
    query: page.query,
    /** The record that the opener has put into the query, or nothing when it can't be read. */
    record: <T extends object>(key: string): T | undefined => readRecord<T>(page.query[key]),
    setTitle: (title: string): void => void (page.title = title),
    isVisible: (): boolean => page.visible,
    isOpen: (): boolean => living.includes(page),
    /** Where its pop-ups are drawn: above its bars, and hidden with it. */
    popups: `#popups-${page.key}`,

    open: (target: string, query?: Query): void => void (inFront() && openPage(target, query)),
    replace: (target: string, query?: Query): void =>
      void (inFront() && replacePage(target, query)),
    back: (pages = 1): void => void (inFront() && goBack(pages)),
    /** Runs after a while, unless the page has gone by then. */
    later: (ms: number, run: () => void): void => void timers.add(setTimeout(run, ms)),
  }
}

/** Runs each time the page comes to the front: before its first rendering, and at every return. */
export function onShow(run: () => void): void {
  const page = owner()
  onBeforeMount(() => {
    page.shown.add(run)
    if (page.visible) run()
  })
  onUnmounted(() => page.shown.delete(run))
}

/** Runs when another page or another app covers the page. */
export function onHide(run: () => void): void {
  const page = owner()
  page.hidden.add(run)
  onUnmounted(() => page.hidden.delete(run))
}

/** Asks before the user leaves by "back"; true keeps the page. */
export function onBack(handle: (source: BackSource) => boolean): void {
  const page = owner()
  page.onBack = handle
  renewGuard()
  onUnmounted(() => (page.onBack = undefined))
}

/** Taps on the button at the right of the title bar. */
export function onTitleButton(run: () => void): void {
  const page = owner()
  page.onTitleButton = run
  onUnmounted(() => (page.onTitleButton = undefined))
}

/** Lets "back" close a pop-up of this page while it is open. */
export function useLayer(open: MaybeRefOrGetter<boolean>, close: () => void): void {
  const page = owner()
  let remove: (() => void) | undefined
  watch(
    () => toValue(open),
    (isOpen) => {
      remove?.()
      remove = isOpen ? addLayer({ close }, page) : undefined
    },
    { immediate: true },
  )
  onUnmounted(() => remove?.())
}
