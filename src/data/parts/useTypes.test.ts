/*
 * Checks the rules of the use-type pop-up without any UI: which message stops a form, which fields
 * a save sends, and which use types a part is offered. The records and forms come from the
 * module's own builders, so the validation and field tables also cover the prefilled values. Each
 * row overrides just what its case needs.
 */
import { expect, test } from 'vitest'
import type { SysFile } from '../files/records'
import {
  blankUseTypeForm,
  fieldsOfUseType,
  markRecordOf,
  rangeEv,
  validateUseType,
  type PartMarkRecord,
  type UseType,
  type UseTypeForm,
} from './useTypes'

/**
 * `local` gets neither `isBarcode` nor barcodes, so `markRecordOf` fills them with ''. An empty
 * `myBarCode` means unknown, which differs from 0.
 */
const owner = { partsId: 'p', incidentId: 'i', incidentCode: 'GD1', isOpenPartsSn: 0 }
const local = markRecordOf({ markFlag: 2 }, owner)
const barcoded = { ...local, markFlag: '4', myBarCode: 1, partsBarCode: 'A', receiveBarcode: 'B' }
const photos = [{ id: 'f1' }, { id: 'f2' }] as SysFile[]

const formOf = (type: UseType, record: PartMarkRecord, given: Partial<UseTypeForm>) => ({
  ...blankUseTypeForm(type, record),
  ...given,
})

// The first failing check wins: unit, removed barcode, photos, then description. In row 3
// `isOpenPartsSn` alone demands the removed barcode; in row 4 `myBarCode` 0 cancels that demand,
// so the photos are next. Type 3 starts without a unit although the record holds 'A', hence its
// pick message.
test.each<[UseType, string | undefined, PartMarkRecord, Partial<UseTypeForm>]>([
  [1, '请选择换上件条码', barcoded, { partCodeXin: '' }],
  [1, '请输入换下件条码', barcoded, {}],
  [1, '请输入换下件条码', { ...local, isOpenPartsSn: 1 }, {}],
  [1, '请上传换下件照片', { ...local, isOpenPartsSn: 1, myBarCode: 0 }, {}],
  [1, '请输入故障描述', local, { photos, desc: '  ' }],
  [2, undefined, { ...barcoded, myBarCode: 0, partsBarCode: '' }, {}],
  [3, '请选择备件条码', barcoded, { desc: '裂' }],
  [4, '请输入不归还原因', barcoded, {}],
])('use type %i is validated with the message %j', (type, message, record, given) => {
  expect(validateUseType(type, record, formOf(type, record, given))).toBe(message)
})

// In the first row `partsBarCode` is empty, so the form is prefilled with the received 'B', while
// the former barcode stays ''. `local` has no known barcode, so its row expects no borrow fields
// at all.
test.each<[UseType, PartMarkRecord, Partial<UseTypeForm>, object]>([
  [
    1,
    { ...barcoded, partsBarCode: '' },
    { photos, desc: ' 坏 ', returnBarCode: 'C' },
    {
      desc: '坏',
      returnBarCode: 'C',
      exchangePartImg: 'f1,f2',
      borrowBarCodej: '',
      borrowBarCode: 'B',
    },
  ],
  [2, barcoded, {}, { borrowBarCodej: 'A', borrowBarCode: 'A' }],
  [
    3,
    barcoded,
    { partCodeXin: 'D', desc: '裂' },
    { desc: '裂', borrowBarCodej: '', borrowBarCode: 'D' },
  ],
  [4, local, { desc: '留用' }, { desc: '留用' }],
])('use type %i sends its own fields', (type, record, given, fields) => {
  // `toEqual` fails on an extra key that has a value, so a `desc` sent for type 2 would be caught
  // here.
  expect(fieldsOfUseType(type, record, formOf(type, record, given))).toEqual({
    incidentId: 'i',
    partsId: 'p',
    exchangeUseType: type,
    isBarCode: record.myBarCode,
    ...fields,
  })
})

test('a part that arrived damaged is offered only that use type', () => {
  // The values are strings, while `rangeEv` compares with the numbers 1 and 3.
  const range = ['1', '2', '3', '4'].map((value) => ({ name: value, value }))
  expect(rangeEv(range, { isShDoa: 1 })).toEqual([range[2]])
  expect(rangeEv(range, { isShDoa: '' })).toEqual(range)
})
