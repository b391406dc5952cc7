import type { ServerCode } from '@/core/values'
import { orNone } from '../records'

export type PlatformAction = 'newApply' | 'delApply' | 'cancelApply'
export type LocalAction =
  | 'toback'
  | 'newApplyLocalBorrows'
  | 'delApplyLocal'
  | 'newApplyLocalReturn'
  | 'delApplyLocalRetuen'

/** `false` leaves the row out. A value with a slot is filled by the card. */
export type BlockRow =
  [label: string, value: string | { slot: 'useType' | 'photos'; text?: string }] | false

/** One half of a part card: the faulty or the good part, the receipt or the return. */
export interface PartBlock<Action> {
  /** A block without a badge has no header. */
  badge?: '故障' | '好件' | '收件' | '退返'
  states?: string[]
  part?: { name: string; code: string }
  /** The groups of rows, with a line between them. */
  groups: BlockRow[][]
  actions: Action[]
  /** A text shown in the action bar. */
  note?: string
}

export const row = (label: string, value?: ServerCode): BlockRow => [label, orNone(value)]

export const partOf = (part: { partsName?: string; partsCode?: string }, label = '编码：') => ({
  name: orNone(part.partsName),
  code: label + orNone(part.partsCode),
})

/** The keys whose condition holds, in their order. */
export const offered = <Key extends string>(conditions: Partial<Record<Key, boolean>>): Key[] =>
  (Object.keys(conditions) as Key[]).filter((key) => conditions[key])
