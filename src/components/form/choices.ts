import { toRaw } from 'vue'

/** What a picker offers, and which fields of its entries are read. */
export interface Choices<Entry> {
  /**
   * The entries, which may also arrive while the picker is open. A function is asked at every
   * opening, and nothing is offered until it has answered.
   */
  options: readonly Entry[] | (() => Promise<readonly Entry[] | undefined>)
  /** Default: "name". */
  labelKey?: keyof Entry & string
  /** The field that identifies an entry. Default: "value". */
  valueKey?: keyof Entry & string
  /** Default: "children". An entry whose children are still on their way has an empty list. */
  childrenKey?: keyof Entry & string
  /** How many levels of a tree are offered. Default: three. */
  columns?: 1 | 2 | 3
}

/** Which dates and times a picker offers, and how it writes them. */
export interface Moments {
  /** Default: a date: YYYY-MM-DD. A time is HH:mm, and "datetime" both with a blank between. */
  type?: 'date' | 'time' | 'datetime'
  /** Adds ":ss" to the time. */
  seconds?: boolean
  /** The first and the last day. Default: ten years back and ten years ahead. */
  min?: string
  max?: string
  /** The first and the last time of any day, as HH:mm. */
  minTime?: string
  maxTime?: string
}

/** The props shared by all form rows whose value is picked. */
export interface FormRow {
  label: string
  /** Default: "请选择" and the label. */
  placeholder?: string
  required?: boolean
  disabled?: boolean
  /** Shows a button that clears the choice. */
  clearable?: boolean
}

const read = (entry: object, key: string) => (entry as Record<string, unknown>)[key]

export const labelOf = (entry: object, key = 'name'): string => String(read(entry, key) ?? '')

export function childrenOf<Entry extends object>(entry: Entry, key = 'children') {
  const children = read(entry, key)
  return Array.isArray(children) ? (children as Entry[]) : undefined
}

/** Resolves a chosen path against the given entries, as far as they contain it. */
export function findPath<Entry extends object>(
  entries: readonly Entry[],
  [wanted, ...rest]: readonly Entry[],
  { valueKey = 'value', childrenKey }: { valueKey?: string; childrenKey?: string },
): Entry[] {
  if (!wanted) return []
  const value = read(wanted, valueKey)
  const found =
    entries.find((entry) => toRaw(entry) === toRaw(wanted)) ??
    entries.find((entry) => value !== undefined && String(read(entry, valueKey)) === String(value))
  if (!found) return []
  return [found, ...findPath(childrenOf(found, childrenKey) ?? [], rest, { valueKey, childrenKey })]
}
