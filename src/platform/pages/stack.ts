import { nextTick, shallowReactive, shallowRef, type Component } from 'vue'
import { is_ios } from '../system'
import { formatAddress, parseAddress, type Address } from './address'
import type { Hold } from './holds'
import { navigation, type PageLink, type PagePath } from './routes'
import type { PageWindow, Tab } from './table'
import type { Unfinished } from './unfinishedUploads'

/**
 * The open pages, synchronised with the browser history.
 *
 * Each history entry stores the depth of its page and the id of its run. A relaunch or tab switch
 * goes back to depth 0 and starts a new run; going forward into an entry of an older run is undone.
 * Navigations are queued and each waits for its own `popstate`, because overlapping ones would lose
 * pages.
 */
interface Entry {
  run: string
  depth: number
  /**
   * An extra entry above the page's own, which lets the app intercept the browser's back button.
   */
  guard?: boolean
  /**
   * The entry's address, if the app itself chose it. A link can't set this, and a reload keeps it.
   * It is the address and not a flag, so that another address typed into the same entry isn't
   * trusted.
   */
  trusted?: string
  /** The page's form has been sent. After a reload it must not be offered as new. */
  isSent?: boolean
  /**
   * The paths of the pages up to this one, since a reload opens only the front page. An entry from
   * before an update of the app may lack them.
   */
  paths?: string[]
}

/** Where a navigation leads. */
interface Target extends Pick<Entry, 'trusted'> {
  address: string
}

/** An overlay that "back" closes before it leaves the page. */
export interface Layer {
  close: () => void
  /** For a modal overlay: the selector of the element that holds the focus while it is on top. */
  panel?: () => string
}

/** How a page has come to the front: from above, or from below. */
export type Arrival = 'forward' | 'back'

/** Where a press on "back" came from. */
export type BackSource = 'key' | 'titleBar' | 'browser'

export interface Page extends Address {
  readonly key: number
  readonly address: string
  readonly depth: number
  readonly tab: boolean
  readonly window: PageWindow
  /** An internal page that was reached by a link. Its frame shows a notice instead. */
  readonly refused: boolean
  /** Its form had been sent when the browser was reloaded. */
  readonly wasSent: boolean
  title: string
  /** False while another page or another app covers it, and once it is closed. */
  visible: boolean
  /** It has content, or has been waiting for it so long that its title and a spinner must show. */
  isDrawn: boolean
  /** Picks the entry animation; there is none without it. */
  arrival?: Arrival
  /** Number of its components that reach the bottom edge and avoid the home indicator themselves. */
  bottomBars: number
  readonly shown: Set<() => void>
  readonly hidden: Set<() => void>
  readonly layers: Layer[]
  readonly holds: Hold[]
  readonly uploaders: Set<Unfinished>
  /** Asks the user if leaving would drop an upload. */
  mayLeave?: () => Promise<boolean>
  onBack?: (source: BackSource) => boolean
  onTitleButton?: () => unknown
  /** The number of its writes that are under way. */
  writes: number
}

export interface PageSetup {
  pages: Record<string, PageWindow>
  tabs: readonly Tab[]
  /** Loads the component of a page. */
  load: (path: string) => Promise<Component>
  /** The page to open when the address has no path. */
  first: string
  /** Where "back" leads when nothing lies below. */
  home: () => string
  /** What "back" does on a page that leaves the app. */
  quit: () => void
}

export const openPages = shallowReactive<Page[]>([])
export const front = shallowRef<Page>()
/** The app-wide overlays: modals and action sheets. */
const appLayers = shallowReactive<Layer[]>([])

let setup: PageSetup
let current: Entry = { run: '', depth: 0 }
let lastKey = 0

export function startPages(options: PageSetup): void {
  setup = options
  const entry = history.state as Entry | null
  if (entry?.run) current = entry
  else startRun({ address: location.hash.slice(2) })
  addEventListener('popstate', onPopState)
  bringToFront(current.depth, location.hash.slice(2))
  renewGuard()
}

export const pageSetup = (): PageSetup => setup

export const isPage = (path: string): boolean => Object.hasOwn(setup.pages, parseAddress(path).path)

const isTab = (path: string): boolean => setup.tabs.some((tab) => tab.path === path)

// ---- Navigations -------------------------------------------------------------------------

/** Opens a page above the current one. */
export const openPage = navigation((link) =>
  enqueue(async () => {
    const target = targetOf(link)
    if (!target) return
    const { address, trusted } = target
    if (isTab(parseAddress(address).path)) return restart(target, false)
    const next = { run: current.run, depth: current.depth + 1, trusted }
    writeEntry(current.guard ? 'replaceState' : 'pushState', next, address)
    bringToFront(current.depth, address)
  }),
)

/** Puts a page in the place of the current one. */
export const replacePage = navigation((link) =>
  enqueue(async () => {
    const target = targetOf(link)
    if (!target) return
    const { address, trusted } = target
    if (isTab(parseAddress(address).path)) return restart(target, false)
    if (current.guard) await moveInHistory(-1)
    writeEntry('replaceState', { run: current.run, depth: current.depth, trusted }, address)
    bringToFront(current.depth, address, (page) => page.depth >= current.depth)
  }),
)

/** Goes back to the open page of that path, or else puts it in the place of the current one. */
export const returnToPage = navigation((link) => {
  const depth = current.paths?.indexOf(link.path) ?? -1
  const isBelow = depth >= 0 && depth < current.depth
  return isBelow ? goBack(current.depth - depth) : replacePage(link)
})

/** Closes everything, tabs too, and opens the page afresh. */
export const relaunch = navigation((link) =>
  enqueue(async () => {
    const target = targetOf(link)
    if (target) await restart(target, true)
  }),
)

/** Reloads the app at the page, so that nothing stays in memory. No navigation runs after it. */
export function reloadAt(path: PagePath): Promise<void> {
  return enqueue(async () => {
    await returnToStart()
    startRun({ address: path, trusted: path })
    location.reload()
    await new Promise(() => undefined)
  })
}

/** Shows a tab as it was left and closes the pages above it. Pages call `switchTab`, which asks. */
export function showTab(path: PagePath): Promise<void> {
  return enqueue(async () => {
    const target = targetOf({ path })
    if (target) await restart(target, false)
  })
}

/** Remembers over a reload of the browser that the form of the front page has been sent. */
export function markSent(page: Page): Promise<void> {
  return enqueue(async () => {
    if (front.value !== page) return
    if (current.guard) await moveInHistory(-1)
    writeEntry('replaceState', { ...current, isSent: true }, page.address)
  })
}

/** Closes the topmost pages without consulting overlays or back handlers. */
export function goBack(pages = 1): Promise<void> {
  return enqueue(() => closeTopPages(pages))
}

/** What a press on "back" does: close the topmost layer, ask the page, or leave it. */
export function pressBack(source: BackSource): Promise<void> {
  return enqueue(() => handleBack(source))
}

async function handleBack(source: BackSource): Promise<void> {
  const page = front.value
  const layer = topLayer()
  const leave = async () => (page?.onBack?.(source) ? undefined : closeTopPages(1))
  if (layer) layer.close()
  else if (!page || page.tab || !hasUnfinishedUploads(page)) await leave()
  // Not awaited: the question's own "back" goes through this queue, which would deadlock.
  else void page.mayLeave?.().then((leaves) => (leaves ? enqueue(leave) : undefined))
}

export const hasUnfinishedUploads = (page: Page): boolean =>
  [...page.uploaders].some(({ any }) => any())

function targetOf(link: Pick<PageLink, 'path' | 'query' | 'external'>): Target | undefined {
  if (!isPage(link.path)) {
    console.error(`No such page: ${link.path}`)
    return undefined
  }
  const address = formatAddress(link.path, link.query)
  return { address, trusted: link.external ? undefined : address }
}

async function closeTopPages(pages: number): Promise<void> {
  if (current.depth === 0) {
    if (front.value?.window.quit) setup.quit()
    else await restart({ address: setup.home() }, true)
    return
  }
  const depth = Math.max(0, current.depth - pages)
  await moveInHistory(depth - current.depth - (current.guard ? 1 : 0))
  bringToFront(current.depth, location.hash.slice(2))
}

async function restart(target: Target, fresh: boolean): Promise<void> {
  await returnToStart()
  startRun(target)
  bringToFront(0, target.address, fresh ? () => true : undefined)
}

async function returnToStart(): Promise<void> {
  // Retries, because the user may have pressed "back" in the meantime.
  for (let tries = 0; level(current) > 0 && tries < 3; tries++) await moveInHistory(-level(current))
}

// ---- The browser's history ---------------------------------------------------------------

function startRun({ address, trusted }: Target): void {
  const run = Date.now().toString(36) + Math.random().toString(36).slice(2, 6)
  writeEntry('replaceState', { run, depth: 0, trusted }, address)
}

function writeEntry(how: 'pushState' | 'replaceState', entry: Entry, address: string): void {
  const paths = [...(current.paths ?? [])]
  paths.length = entry.depth
  current = { ...entry, paths: [...paths, parseAddress(address).path] }
  history[how](current, '', `#/${address}`)
}

let queue: Promise<void> = Promise.resolve()

function enqueue(step: () => void | Promise<void>): Promise<void> {
  queue = queue.then(step).then(ensureGuard).catch(console.error)
  return queue
}

/** The `history.go()` in progress: its target level and its completion callback. */
let pendingMove: { end: number; done: () => void } | undefined

async function moveInHistory(steps: number, end = level(current) + steps): Promise<void> {
  if (steps === 0) return
  await new Promise<void>((done) => {
    pendingMove = { end, done }
    history.go(steps)
    // No `popstate` fires if the entry doesn't exist. The timeout is long enough for a busy phone.
    setTimeout(done, 3000)
  })
  pendingMove = undefined
}

/** True while the app follows a swipe through the history that the browser has animated itself. */
let browserAnimates = false

function onPopState(event: PopStateEvent): void {
  const entry = event.state as Entry | null
  if (pendingMove && entry?.run) {
    current = entry
    if (level(entry) === pendingMove.end) pendingMove.done()
  } else {
    const address = location.hash.slice(2)
    void enqueue(async () => {
      // Older versions of iOS animate their back gesture without saying so.
      // eslint-disable-next-line project/old-browsers -- undefined there, which is handled
      browserAnimates = event.hasUAVisualTransition ?? is_ios
      await followHistory(entry, address).finally(() => (browserAnimates = false))
    })
  }
}

/** The user has moved through the history. */
async function followHistory(entry: Entry | null, address: string): Promise<void> {
  if (!entry?.run) {
    // A typed address or a plain link. Each level has one entry, so the new one replaces the guard.
    if (current.guard) await moveInHistory(-1, level(current))
    writeEntry('replaceState', { run: current.run, depth: current.depth + 1 }, address)
    bringToFront(current.depth, address)
  } else if (entry.run !== current.run) {
    await moveInHistory(level(current) - level(entry), level(current))
  } else {
    const before = current
    current = entry
    // WebKit's own "back" skips entries that were added long after the last tap, and then one more.
    // Only one step is meant.
    const skipped = level(before) - level(entry) - 1
    if (skipped > 0) await moveInHistory(skipped)
    if (before.guard && !current.guard && current.depth === before.depth) {
      await handleBack('browser')
    } else bringToFront(current.depth, skipped > 0 ? location.hash.slice(2) : address)
  }
}

const level = (entry: Entry): number => entry.depth + (entry.guard ? 1 : 0)

/** Adds the guard entry if the front page now needs one. */
export const renewGuard = (): void => void enqueue(() => undefined)

/** Adds a guard entry when needed. An unneeded guard stays, and the next "back" skips it. */
function ensureGuard(): void {
  const page = front.value
  if (!page || current.guard) return
  const needed =
    appLayers.length ||
    page.layers.length ||
    page.onBack ||
    hasUnfinishedUploads(page) ||
    (current.depth === 0 && !page.window.quit)
  if (needed) writeEntry('pushState', { ...current, guard: true }, page.address)
}

// ---- The pages themselves ----------------------------------------------------------------

/** Brings the page of a history entry to the front and closes those that lay above it. */
function bringToFront(
  depth: number,
  address: string,
  closes: (page: Page) => boolean = () => false,
): void {
  const asked = parseAddress(address).path
  const wanted = isPage(asked) ? address : asked ? setup.home() : setup.first
  if (asked && wanted !== address) writeEntry('replaceState', current, wanted)
  const { path, query } = parseAddress(wanted)
  const tab = isTab(path)

  const kept = openPages.filter(
    (page) =>
      !closes(page) &&
      (page.depth < depth || (page.depth === depth && (tab ? page.tab : page.address === wanted))),
  )
  const known = kept.find((page) => page.depth === depth && (!tab || page.path === path))
  const before = front.value
  if (before && before !== known && kept.includes(before)) markHidden(before)

  for (const page of openPages) if (!kept.includes(page)) page.visible = false

  const page = known ?? createPage({ path, query }, wanted, depth, tab)
  if (page !== before) page.arrival = arrivalAt(depth, before)
  openPages.splice(0, openPages.length, ...kept, ...(known ? [] : [page]))
  front.value = page
  if (known) void nextTick(() => front.value === page && markShown(page))
}

function arrivalAt(depth: number, before?: Page): Arrival | undefined {
  if (!before || before.path === setup.first || browserAnimates) return undefined
  if (depth > before.depth) return 'forward'
  // The page below is still on screen if the one above it hasn't been drawn.
  return depth < before.depth && before.isDrawn ? 'back' : undefined
}

function createPage({ path, query }: Address, address: string, depth: number, tab: boolean): Page {
  const window = setup.pages[path] ?? {}
  return shallowReactive<Page>({
    key: ++lastKey,
    path,
    query,
    address,
    depth,
    tab,
    window,
    refused: Boolean(window.internal) && current.trusted !== address,
    wasSent: Boolean(current.isSent),
    title: window.title ?? '',
    visible: true,
    isDrawn: false,
    bottomBars: 0,
    shown: new Set(),
    hidden: new Set(),
    layers: shallowReactive([]),
    holds: shallowReactive([]),
    uploaders: new Set(),
    writes: 0,
  })
}

function markShown(page: Page): void {
  if (page.visible) return
  page.visible = true
  for (const run of [...page.shown]) run()
}

function markHidden(page: Page): void {
  if (!page.visible) return
  page.visible = false
  for (const run of [...page.hidden]) run()
}

// ---- The app in front of and behind other apps --------------------------------------------

const appWatchers = { show: new Set<() => void>(), hide: new Set<() => void>() }
/** Work for which the user is leaving the app. */
const trips = new Set<Promise<unknown>>()

/** Runs at each return of the app to the foreground. */
export const onAppShow = (run: () => void): void => void appWatchers.show.add(run)
export const onAppHide = (run: () => void): void => void appWatchers.hide.add(run)

/**
 * Runs work that leaves the app for a moment, such as taking a photo, without firing hide and show.
 * That covers one return: a cancelled pick may never end.
 */
export async function whileAway<T>(work: () => Promise<T>): Promise<T> {
  const trip = work()
  trips.add(trip)
  try {
    return await trip
  } finally {
    // The phone reports the return a moment after the picture has arrived.
    setTimeout(() => trips.delete(trip), 500)
  }
}

export function appShown(): void {
  if (trips.size) return trips.clear()
  for (const run of appWatchers.show) run()
  if (front.value) markShown(front.value)
}

export function appHidden(): void {
  if (trips.size) return
  for (const run of appWatchers.hide) run()
  if (front.value) markHidden(front.value)
}

// ---- Layers -------------------------------------------------------------------------------

export const topLayer = (): Layer | undefined => appLayers.at(-1) ?? front.value?.layers.at(-1)

/** Puts a layer on a page, or on the whole app, until the returned function is called. */
export function addLayer(layer: Layer, page?: Page): () => void {
  const layers = page ? page.layers : appLayers
  layers.push(layer)
  renewGuard()
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0) layers.splice(index, 1)
  }
}

/** The path of the page in front. */
export const frontPath = (): string => front.value?.path ?? ''

/** The address of the page in front, if a link from outside has opened it. */
export const linkedAddress = (): string | undefined =>
  current.trusted === undefined ? front.value?.address : undefined

export const isPageOpen = (path: string): boolean => openPages.some((page) => page.path === path)
