const MAX_DRIFT_MS = 2000
/** An answer may be this old when it arrives, so a smaller difference says nothing. */
const MAX_DELAY_MS = 60_000

/**
 * The server's clock. Between syncs it follows the monotonic clock, which the user can't set but
 * which stops while the phone sleeps. A sleep can't be told from a changed phone clock: after
 * either, `hasDrifted` is true.
 */
export function createServerClock() {
  let phoneOffset = 0
  let monotonicOffset = Date.now() - performance.now()
  const byPhone = () => Date.now() + phoneOffset
  const now = () => Math.round(performance.now() + monotonicOffset)
  return {
    now,
    hasDrifted: () => Math.abs(byPhone() - now()) > MAX_DRIFT_MS,
    /** Takes a drift ahead for a sleep, and ignores one back. */
    withSleep: () => Math.max(now(), byPhone()),
    /** Without a server time it falls back to the phone's clock and the last known offset. */
    sync(serverTime?: number): void {
      if (serverTime) phoneOffset = serverTime - Date.now()
      monotonicOffset = byPhone() - performance.now()
    },
  }
}

const clock = createServerClock()

/**
 * The time to compare with the server's, in milliseconds: the phone's clock may be wrong by days.
 * It never runs back when that is set back.
 */
export const serverNow = clock.withSleep

/** Reads the header `Date` of an answer. A web page can't see it on another host by default. */
export function readServerDate(date = ''): void {
  const time = Date.parse(date)
  if (Math.abs(time - serverNow()) > MAX_DELAY_MS) clock.sync(time)
}
