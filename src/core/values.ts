/** A code, switch or count as the server sends it: a number or its text, and "" for null. */
export type ServerCode = number | string

/**
 * Whether a code or switch of the server has the given value.
 * An empty one has none, so an empty switch is neither 1 nor 0.
 */
export function is(value: unknown, expected: ServerCode): boolean {
  if (value === '' || value === null || value === undefined) return expected === ''
  return String(value) === String(expected)
}

/** A count to add or to show as a badge: missing or empty counts as 0. */
export function toCount(value: unknown): number {
  const count = Number(value)
  return Number.isFinite(count) ? count : 0
}
