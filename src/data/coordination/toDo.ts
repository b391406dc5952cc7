import { is, type ServerCode } from '@/core/values'
import type { BoardIncidentRow } from './boardRow'
import { indexedTile } from './cells'

/** A coordinator's to-do categories. The index is the to-do code. */
export const toDoTiles = [
  indexedTile(0, '接单', 'jdCount'),
  indexedTile(1, '联系', 'lxCount'),
  indexedTile(2, '改约确认', 'gyqrCount'),
  indexedTile(3, '分配', 'fpCount'),
  indexedTile(4, '工单审核', 'gdshCount'),
  indexedTile(5, '可关单', 'kgdCount'),
  indexedTile(6, '特费审核', 'tfshCount'),
]
export type ToDoField = (typeof toDoTiles)[number]['field']

const shortNames: Partial<Record<string, string>> = {
  工单审核: '审核',
  特费审核: '审核',
  可关单: '关单',
}
export const shortNameOf = (name: string): string => shortNames[name] ?? name

/** The label of a row's action button. "代" marks a step that is somebody else's. */
export function actionLabelOf(category: string, { izCurrentPerson }: BoardIncidentRow): string {
  const isOwn = izCurrentPerson && !is(izCurrentPerson, 0)
  return (isOwn ? '' : '代') + shortNameOf(category)
}

/** The to-do code of the orders that wait for an engineer. */
export const toAssign = 3

export type RowControl = 'arrow' | 'button'
export type RowTarget = 'feeReview' | 'appointmentReview' | 'assignment' | 'detail'

/** Where a control of a row leads. Rows of other panels have no to-do code. */
export function targetOf(toDoCode: ServerCode | undefined, control: RowControl): RowTarget {
  if (is(toDoCode, 6)) return 'feeReview'
  if (is(toDoCode, 2)) return 'appointmentReview'
  return is(toDoCode, toAssign) && control === 'button' ? 'assignment' : 'detail'
}

/** The texts of the dictionaries by type and value. The rows need only this one. */
export interface DictMap {
  inc_borrow_status?: Partial<Record<string, string>> | ''
}

export const partStateOf = ({ borrowState = '' }: BoardIncidentRow, map: DictMap = {}): string =>
  (map.inc_borrow_status && map.inc_borrow_status[borrowState]) || '备件状态：无'
