/*
 * Turns a device and its project's display flags into the texts of one card. The `facts` table
 * drives both the optional rows and the type of the flags, so the two can't drift apart.
 */
import { is, type ServerCode } from '@/core/values'

export interface EquipmentRow {
  name: string
  /** "保内" or "保外". */
  isWarranty: string
  /** The model. */
  code: string
  quantity: ServerCode
  sn: string
  type: string
  manufacturer: string
  size: string
  serviceMode: string
  classify: string
  remarks: string
}

/**
 * Flag, label and field of each optional row, in display order. `as const` keeps the literal names
 * from which Flag is derived.
 */
const facts = [
  ['equSnState', '设备序列号：', 'sn'],
  ['equTypeState', '设备类型：', 'type'],
  ['equBelongSupplyState', '所属厂商：', 'manufacturer'],
  ['equSizeState', '设备尺寸：', 'size'],
  ['serviceMethodState', '服务方式：', 'serviceMode'],
  ['typeState', '设备分类：', 'classify'],
  ['remarksState', '备注：', 'remarks'],
] as const

type Flag = 'equNameState' | 'isWarrantyState' | 'equNumberState' | (typeof facts)[number][0]

/** Which facts a project shows: those whose flag is 1. */
export type EquipmentDisplayConfig = Partial<Record<Flag, ServerCode>>

/** What the card of one device shows. A hidden value is empty. */
export function equipmentCardOf(row: EquipmentRow, config: EquipmentDisplayConfig) {
  const shows = (flag: Flag) => is(config[flag], 1)
  // The tag needs its flag and one of the two known texts.
  const hasTag = shows('isWarrantyState') && ['保内', '保外'].includes(row.isWarranty)
  // The model has no flag: it is shown for every device, as "无" when the code is empty.
  return {
    name: shows('equNameState') ? row.name : '',
    warranty: hasTag ? row.isWarranty : '',
    model: row.code || '无',
    quantity: shows('equNumberState') ? `x${row.quantity ?? ''}` : '',
    rows: facts
      .filter(([flag]) => shows(flag))
      .map(([, label, field]) => [label, row[field] || (field === 'sn' ? '' : '无')] as const),
  }
}
