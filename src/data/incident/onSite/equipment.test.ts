/*
 * Checks which facts of a device reach its card, with the flags off and on. Flags are given as 1
 * and "1", which must count the same.
 */
import { expect, it } from 'vitest'
import { equipmentCardOf, type EquipmentRow } from './equipment'

/**
 * The cast is needed because fields such as `manufacturer` are left out.
 */
const row = {
  name: '打印机',
  isWarranty: '保外',
  code: '',
  quantity: 2,
  sn: '',
  type: '',
} as EquipmentRow

it('shows only the model when no flag is set', () => {
  expect(equipmentCardOf(row, { equNameState: 0 })).toEqual({
    name: '',
    warranty: '',
    model: '无',
    quantity: '',
    rows: [],
  })
})

it('shows the flagged facts, and "无" for every empty one but the serial number', () => {
  const flags = {
    equNameState: '1',
    isWarrantyState: 1,
    equNumberState: 1,
    equSnState: 1,
    equTypeState: 1,
  }
  expect(equipmentCardOf(row, flags)).toMatchObject({
    name: '打印机',
    warranty: '保外',
    quantity: 'x2',
    rows: [
      ['设备序列号：', ''],
      ['设备类型：', '无'],
    ],
  })
  // An unknown warranty text stays hidden even though its flag is set.
  expect(equipmentCardOf({ ...row, isWarranty: '未知' }, flags).warranty).toBe('')
})
