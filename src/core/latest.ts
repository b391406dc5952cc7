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

/**
 * Tracks overlapping loads, each of which resolves to whether it succeeded. A caller waiting for a
 * superseded load gets the result of the newest, since only that one sets the data.
 */
export function newestRun() {
  let newest = Promise.resolve(false)
  let hasFailed = true

  async function settled(): Promise<boolean> {
    const awaited = newest
    const worked = await awaited
    if (awaited !== newest) return settled()
    hasFailed = !worked
    return worked
  }

  function add(load: () => Promise<boolean>): Promise<boolean> {
    hasFailed = false
    newest = load()
    return settled()
  }

  /** `hasFailed` also holds before the first load. */
  return { add, settled, hasFailed: () => hasFailed }
}
