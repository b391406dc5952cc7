/**
 * Lets only the answer to the latest question count. `const isLatest = ask()` before the request;
 * when `isLatest()` is false afterwards, a newer question has been asked.
 */
export function latest(): () => () => boolean {
  let newest = 0
  return () => {
    const mine = ++newest
    return () => mine === newest
  }
}
