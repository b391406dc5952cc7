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

/** Whether a switch is set, be it a boolean, a number or a text. */
export const isOn = (value: unknown): boolean => Boolean(value) && !is(value, 0)

/** A count to add or to show as a badge: missing or empty counts as 0. */
export function toCount(value: unknown): number {
  const count = Number(value)
  return Number.isFinite(count) ? count : 0
}

declare const neverNull: unique symbol

/** Marks a nested list or record that the server always sends, so `Received` leaves it alone. */
export type Always<Value> = Value & { readonly [neverNull]?: true }

/**
 * A record as it reaches the app. The request layer turns null into "", so every field that is
 * a list, a record, a number or a boolean may be "". Declare a record as
 * `type Fee = Received<{ files: SysFile[] }>`.
 */
export type Received<Value> = Value extends readonly unknown[]
  ? Received<Value[number]>[]
  : Value extends object
    ? { [Key in keyof Value]: ReceivedField<Value[Key]> }
    : Value

type ReceivedField<Value> = Value extends object
  ? typeof neverNull extends keyof Value
    ? Value
    : Received<Value> | ''
  : Value extends number | boolean
    ? Value | ''
    : Value

/** For parameters that take a received list or record, which may be empty or absent. */
export type OrEmpty<Value> = Value | '' | undefined

/** A list from the server; a null or missing one is empty. */
export const listOf = <Item>(list: OrEmpty<Item[]> | null): Item[] =>
  Array.isArray(list) ? list : []

/** The ids of records as a request carries them: one text, joined by ",". */
export const joinIds = (rows: readonly { id: string }[]): string =>
  rows.map(({ id }) => id).join(',')

/** The entries of such a text; an empty or missing one has none. */
export const splitIds = (joined?: ServerCode | null): string[] =>
  String(joined ?? '')
    .split(',')
    .filter(Boolean)

/** "张三(zhangsan)". A missing name or account is left out. */
export const personText = (name?: ServerCode | null, account?: ServerCode | null): string =>
  `${name ?? ''}${account ? `(${account})` : ''}`
