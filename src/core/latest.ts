import { hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { serverNow } from '@/platform/clock'
import { soon, startUnawaited } from '@/platform/overlays'
import { pageKey } from '@/platform/pages/usePage'

/**
 * Guards against out-of-order responses. Call `const isLatest = ask()` before a request; if
 * `isLatest()` is false afterwards, a newer request has been started.
 */
export function latest(): () => () => boolean {
  let newest = 0
  return () => {
    const mine = ++newest
    return () => mine === newest
  }
}

/** The newest load of one thing that a page shows. */
interface Read {
  /** When it ended, on `clock`; later than everything while it is under way. */
  ended: number
  /** A write has ended since it was requested. */
  isOutdated: boolean
  repeat: () => void
}

/** Counts the starts and ends of reads and writes, to tell which of them overlapped. */
let clock = 0
const reads = new Set<Read>()

/**
 * Runs a write. Each read that was under way at the same time may have brought the state from
 * before it, and is repeated, unless the write has changed nothing.
 */
export async function runWrite<Outcome>(
  send: () => Promise<Outcome>,
  hasChanged: (outcome: Outcome) => boolean,
): Promise<Outcome> {
  const started = ++clock
  const outcome = await send()
  if (hasChanged(outcome)) {
    const overlapping = [...reads].filter(({ ended }) => ended > started)
    for (const read of overlapping) read.isOutdated = true
    // The writing page first gets the chance to reload what it shows.
    setTimeout(() => {
      for (const read of overlapping) if (read.isOutdated) startUnawaited(read.repeat)
    })
  }
  return outcome
}

/** Whether that many minutes have passed, also asleep. After a change of the phone's clock too. */
export const isPast = (start: number, minutes: number): boolean =>
  Math.abs(serverNow() - start) > minutes * 60_000

/**
 * Tracks overlapping loads, each of which resolves to whether it succeeded. A caller waiting for a
 * superseded load gets the result of the newest, since only that one sets the data. A load that a
 * write has outdated is repeated. So is one that has failed or began over an hour ago, when its page
 * is shown again. `ages: false` is for what is loaded at each use, or together with something else.
 */
export function newestRun({ ages = true } = {}) {
  let newest = Promise.resolve(false)
  let hasFailed = true
  const read: Read = { ended: 0, isOutdated: false, repeat: () => undefined }
  reads.add(read)
  onScopeDispose(() => {
    reads.delete(read)
    read.isOutdated = false
  }, true)

  let started = 0
  const page = ages && hasInjectionContext() ? inject(pageKey, undefined) : undefined
  // This runs after `onShow`, so it repeats nothing that the page reloads at every showing.
  watch(
    () => page?.visible,
    (visible) => visible && (hasFailed || isPast(started, 60)) && startUnawaited(read.repeat),
  )

  async function settled(): Promise<boolean> {
    const awaited = newest
    const worked = await awaited
    if (read.isOutdated) read.repeat()
    if (awaited !== newest) return settled()
    hasFailed = !worked
    return worked
  }

  /** `repeat` is for a load that can't simply run again. */
  function add(load: () => Promise<boolean>, repeat = () => void add(load)): Promise<boolean> {
    hasFailed = false
    started = serverNow()
    Object.assign(read, { ended: Infinity, isOutdated: false, repeat })
    const run = (newest = load())
    const end = () => void (run === newest && (read.ended = ++clock))
    run.then(end, end)
    return settled()
  }

  /**
   * For a tap that acts on what is loaded: waits for a load under way, and loads again if nothing
   * current is there. `false` means that it couldn't be loaded in time.
   */
  async function current(reload: () => Promise<boolean>): Promise<boolean> {
    return (await soon(hasFailed || read.isOutdated ? reload() : settled())) ?? false
  }

  return { add, current }
}
