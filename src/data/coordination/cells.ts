import { toCount, type ServerCode } from '@/core/values'

/** One count of a board. */
export interface CountCell<Field extends string = string> {
  /** The field of the answer that holds the count. */
  field: Field
  /** One entry per line. */
  label: readonly string[]
  /** The title of the list behind the count. */
  title: string
  /** Has two sub-counts, in the fields `<field>0` and `<field>1`. */
  split?: boolean
  /** The count is drawn in red. */
  alarming?: boolean
  /** The count is not underlined like a link. */
  plain?: boolean
  /** No count is shown. */
  blank?: boolean
  /** The cell can't be tapped. */
  inactive?: boolean
}

/** A count that list requests name by a number. */
export type IndexedCell<Field extends string = string> = CountCell<Field> & { index: number }

export type Counts<Field extends string = string> = Partial<Record<Field, ServerCode>>

/** An answer that holds counts, possibly beside other fields such as `code` and `msg`. */
export type CountSource = Readonly<Record<string, unknown>>

/** The first or the second sub-count; empty for the whole count. */
export type SubCountFilter = 0 | 1 | ''

export interface CountTap<Cell extends CountCell = CountCell> {
  cell: Cell
  /** The tapped number, which may be a sub-count. */
  count: number
  screenNumType: SubCountFilter
  /** Both sub-counts of a split cell. */
  subCounts?: [number, number]
}

/** A cell whose list has the cell's label as its title. */
export const tile = <Field extends string>(label: string, field: Field): CountCell<Field> => ({
  field,
  label: [label],
  title: label,
})

export const indexedTile = <Field extends string>(
  index: number,
  label: string,
  field: Field,
): IndexedCell<Field> => ({ ...tile(label, field), index })

export function tapOn<Cell extends CountCell>(
  cell: Cell,
  counts: CountSource = {},
  screenNumType: SubCountFilter = '',
): CountTap<Cell> {
  const read = (part: SubCountFilter) => toCount(counts[`${cell.field}${part}`])
  return {
    cell,
    count: read(screenNumType),
    screenNumType,
    subCounts: cell.split ? [read(0), read(1)] : undefined,
  }
}

/** Adds up the given fields over several records. */
export const sumCounts = <Field extends string>(
  fields: readonly Field[],
  records: readonly Counts<NoInfer<Field>>[],
) =>
  Object.fromEntries(
    fields.map((field) => [field, records.reduce((sum, one) => sum + toCount(one[field]), 0)]),
  ) as Record<Field, number>
