import { nextTick, shallowReactive, shallowRef, type Component } from 'vue'
import { formatAddress, parseAddress, type Address } from './address'
import { navigation, type PageLink, type PagePath } from './routes'
import type { PageWindow, Tab } from './table'

/**
 * The living pages, kept in step with the browser's own history.
 *
 * Each history entry knows the depth of its page and the run it belongs to. A relaunch and a tab
 * switch go back to depth 0 and begin a new run there; what lies ahead then belongs to an older
 * run, and a forward into it is undone. Navigations wait in one queue, and each ends when its own
 * `popstate` has come: overlapping ones would lose pages.
 */
interface Entry {
  run: string
  depth: number
  /** An extra entry above the page's own, so that the browser's back reaches us first. */
  guard?: boolean
}

/** Something that the back key closes before it leaves the page. */
export interface Layer {
  close: () => void
}

/** Where a press on "back" came from. */
export type BackSource = 'key' | 'titleBar' | 'browser'

export interface Page extends Address {
  readonly key: number
  readonly address: string
  readonly depth: number
  readonly tab: boolean
  readonly window: PageWindow
  title: string
  /** False while another page or another app covers it, and once it is closed. */
  visible: boolean
  readonly shown: Set<() => void>
  readonly hidden: Set<() => void>
  readonly layers: Layer[]
  onBack?: (source: BackSource) => boolean
  onTitleButton?: () => void
}

export interface PageSetup {
  pages: Record<string, PageWindow>
  tabs: readonly Tab[]
  /** Loads the file of a page; absent for a page that has none yet. */
  load: (path: string) => (() => Promise<Component>) | undefined
  /** The page of an address that names none. */
  first: string
  /** Where "back" leads when nothing lies below. */
  home: () => string
  /** What "back" does on a page that leaves the app. */
  quit: () => void
}

export const living = shallowReactive<Page[]>([])
export const front = shallowRef<Page>()
/** What lies above every page: modals and action sheets of the app. */
const appLayers: Layer[] = []

let setup: PageSetup
let at: Entry = { run: '', depth: 0 }
let keys = 0

export function startPages(options: PageSetup): void {
  setup = options
  const entry = history.state as Entry | null
  if (entry?.run) at = entry
  else begin(location.hash.slice(2))
  addEventListener('popstate', popped)
  place(at.depth, location.hash.slice(2))
  renewGuard()
}

export const pageSetup = (): PageSetup => setup

export const isPage = (path: string): boolean => Object.hasOwn(setup.pages, parseAddress(path).path)

const isTab = (path: string): boolean => setup.tabs.some((tab) => tab.path === path)

// ---- Navigations -------------------------------------------------------------------------

/** Opens a page above the current one. */
export const openPage = navigation((link) =>
  inTurn(async () => {
    const address = addressOf(link)
    if (!address) return
    if (isTab(parseAddress(address).path)) return restart(address, false)
    const next = { run: at.run, depth: at.depth + 1 }
    enter(at.guard ? 'replaceState' : 'pushState', next, address)
    place(at.depth, address)
  }),
)

/** Puts a page in the place of the current one. */
export const replacePage = navigation((link) =>
  inTurn(async () => {
    const address = addressOf(link)
    if (!address) return
    if (isTab(parseAddress(address).path)) return restart(address, false)
    if (at.guard) await travel(-1)
    enter('replaceState', { run: at.run, depth: at.depth }, address)
    place(at.depth, address, (page) => page.depth >= at.depth)
  }),
)

/** Closes everything, tabs too, and opens the page afresh. */
export const relaunch = navigation((link) =>
  inTurn(async () => {
    const address = addressOf(link)
    if (address) await restart(address, true)
  }),
)

/** Shows a tab as it was left and closes the pages above it. */
export function switchTab(path: PagePath): Promise<void> {
  return inTurn(async () => {
    const address = addressOf({ path })
    if (address) await restart(address, false)
  })
}

/** Closes the topmost pages; asks nobody. */
export function goBack(pages = 1): Promise<void> {
  return inTurn(() => descend(pages))
}

/** What a press on "back" does: close the topmost layer, ask the page, or leave it. */
export function pressBack(source: BackSource): Promise<void> {
  return inTurn(() => press(source))
}

async function press(source: BackSource): Promise<void> {
  const layer = appLayers.at(-1) ?? front.value?.layers.at(-1)
  if (layer) layer.close()
  else if (!front.value?.onBack?.(source)) await descend(1)
}

function addressOf({ path, query }: PageLink): string | undefined {
  if (isPage(path)) return formatAddress(path, query)
  console.error(`No such page: ${path}`)
  return undefined
}

async function descend(pages: number): Promise<void> {
  if (at.depth === 0) {
    if (front.value?.window.quit) setup.quit()
    else await restart(setup.home(), true)
    return
  }
  const depth = Math.max(0, at.depth - pages)
  await travel(depth - at.depth - (at.guard ? 1 : 0))
  place(at.depth, location.hash.slice(2))
}

async function restart(address: string, fresh: boolean): Promise<void> {
  // Twice at most: the user's own "back" may have come in between.
  for (let tries = 0; level(at) > 0 && tries < 3; tries++) await travel(-level(at))
  begin(address)
  place(0, address, fresh ? () => true : undefined)
}

// ---- The browser's history ---------------------------------------------------------------

function begin(address: string): void {
  const run = Date.now().toString(36) + Math.random().toString(36).slice(2, 6)
  enter('replaceState', { run, depth: 0 }, address)
}

function enter(how: 'pushState' | 'replaceState', entry: Entry, address: string): void {
  at = entry
  history[how](entry, '', `#/${address}`)
}

let queue: Promise<void> = Promise.resolve()

function inTurn(step: () => void | Promise<void>): Promise<void> {
  queue = queue.then(step).then(keepGuard).catch(console.error)
  return queue
}

/** The journey under way: the level it ends on, and how it says so. */
let journey: { end: number; done: () => void } | undefined

async function travel(steps: number, end = level(at) + steps): Promise<void> {
  if (steps === 0) return
  await new Promise<void>((done) => {
    journey = { end, done }
    history.go(steps)
    // The browser stays silent when it has no such entry, and a busy phone takes its time.
    setTimeout(done, 3000)
  })
  journey = undefined
}

function popped({ state }: PopStateEvent): void {
  const entry = state as Entry | null
  if (journey && entry?.run) {
    at = entry
    if (level(entry) === journey.end) journey.done()
  } else {
    const address = location.hash.slice(2)
    void inTurn(() => arrive(entry, address))
  }
}

/** The user has moved through the history. */
async function arrive(entry: Entry | null, address: string): Promise<void> {
  if (!entry?.run) {
    // An address typed by hand or a plain link. Each level has one entry, so it takes the guard's.
    if (at.guard) await travel(-1, level(at))
    enter('replaceState', { run: at.run, depth: at.depth + 1 }, address)
    place(at.depth, address)
  } else if (entry.run !== at.run) {
    await travel(level(at) - level(entry), level(at))
  } else {
    const pressed = at.guard && !entry.guard && entry.depth === at.depth
    at = entry
    if (pressed) await press('browser')
    else place(at.depth, address)
  }
}

const level = (entry: Entry): number => entry.depth + (entry.guard ? 1 : 0)

/** To call when a page may have begun to need its guard. */
export const renewGuard = (): void => void inTurn(() => undefined)

/** A guard that is no longer needed stays: the next press on "back" then goes one further. */
function keepGuard(): void {
  const page = front.value
  if (!page || at.guard) return
  const needed =
    appLayers.length || page.layers.length || page.onBack || (at.depth === 0 && !page.window.quit)
  if (needed) enter('pushState', { ...at, guard: true }, page.address)
}

// ---- The pages themselves ----------------------------------------------------------------

/** Brings the page of a history entry to the front and closes those that lay above it. */
function place(
  depth: number,
  address: string,
  closes: (page: Page) => boolean = () => false,
): void {
  const asked = parseAddress(address).path
  const wanted = isPage(asked) ? address : asked ? setup.home() : setup.first
  if (asked && wanted !== address) enter('replaceState', at, wanted)
  const { path, query } = parseAddress(wanted)
  const tab = isTab(path)

  const kept = living.filter(
    (page) =>
      !closes(page) &&
      (page.depth < depth || (page.depth === depth && (tab ? page.tab : page.address === wanted))),
  )
  const known = kept.find((page) => page.depth === depth && (!tab || page.path === path))
  const before = front.value
  if (before && before !== known && kept.includes(before)) disappear(before)

  for (const page of living) if (!kept.includes(page)) page.visible = false

  const page = known ?? bear({ path, query }, wanted, depth, tab)
  living.splice(0, living.length, ...kept, ...(known ? [] : [page]))
  front.value = page
  if (known) void nextTick(() => front.value === page && appear(page))
}

function bear({ path, query }: Address, address: string, depth: number, tab: boolean): Page {
  const window = setup.pages[path] ?? {}
  return shallowReactive<Page>({
    key: ++keys,
    path,
    query,
    address,
    depth,
    tab,
    window,
    title: window.title ?? '',
    visible: true,
    shown: new Set(),
    hidden: new Set(),
    layers: [],
  })
}

function appear(page: Page): void {
  if (page.visible) return
  page.visible = true
  for (const run of [...page.shown]) run()
}

function disappear(page: Page): void {
  if (!page.visible) return
  page.visible = false
  for (const run of [...page.hidden]) run()
}

// ---- The app in front of and behind other apps --------------------------------------------

const appWatchers = { show: new Set<() => void>(), hide: new Set<() => void>() }
let away = 0

/** Runs at each return of the app to the foreground. */
export const onAppShow = (run: () => void): void => void appWatchers.show.add(run)
export const onAppHide = (run: () => void): void => void appWatchers.hide.add(run)

/**
 * Work that leads the user out of the app and back, such as taking a photo: the page below
 * counts as shown all the while.
 */
export async function whileAway<T>(work: () => Promise<T>): Promise<T> {
  away++
  try {
    return await work()
  } finally {
    // The phone reports the return a moment after the picture has arrived.
    setTimeout(() => away--, 500)
  }
}

export function appShown(): void {
  if (away) return
  for (const run of appWatchers.show) run()
  if (front.value) appear(front.value)
}

export function appHidden(): void {
  if (away) return
  for (const run of appWatchers.hide) run()
  if (front.value) disappear(front.value)
}

// ---- Layers -------------------------------------------------------------------------------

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
