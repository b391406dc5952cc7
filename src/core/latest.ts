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
