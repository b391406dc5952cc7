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

const owner = { partsId: 'p', incidentId: 'i', incidentCode: 'GD1', isOpenPartsSn: 0 }
const local = markRecordOf({ markFlag: 2 }, owner)
const barcoded = { ...local, markFlag: '4', myBarCode: 1, partsBarCode: 'A', receiveBarcode: 'B' }
const photos = [{ id: 'f1' }, { id: 'f2' }] as SysFile[]

const formOf = (type: UseType, record: PartMarkRecord, given: Partial<UseTypeForm>) => ({
  ...blankUseTypeForm(type, record),
  ...given,
})

type Case<Expected> = [UseType, PartMarkRecord, Partial<UseTypeForm>, Expected]

test.each<Case<string | undefined>>([
  [1, barcoded, { partCodeXin: '' }, '请选择换上件条码'],
  [1, barcoded, {}, '请输入换下件条码'],
  [1, { ...local, isOpenPartsSn: 1 }, {}, '请输入换下件条码'],
  [1, { ...local, isOpenPartsSn: 1, myBarCode: 0 }, {}, '请上传换下件照片'],
  [1, local, { photos, desc: '  ' }, '请输入故障描述'],
  [2, { ...barcoded, myBarCode: 0, partsBarCode: '' }, {}, undefined],
  [3, barcoded, { desc: '裂' }, '请选择备件条码'],
  [4, barcoded, {}, '请输入不归还原因'],
])('check of use type %i, case %#', (type, record, given, message) => {
  expect(validateUseType(type, record, formOf(type, record, given))).toBe(message)
})

test.each<Case<object>>([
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
])('fields of use type %i', (type, record, given, fields) => {
  expect(fieldsOfUseType(type, record, formOf(type, record, given))).toEqual({
    incidentId: 'i',
    partsId: 'p',
    exchangeUseType: type,
    isBarCode: record.myBarCode,
    ...fields,
  })
})

test('a part that arrived damaged is offered only that use type', () => {
  const range = ['1', '2', '3', '4'].map((value) => ({ name: value, value }))
  expect(rangeEv(range, { isShDoa: 1 })).toEqual([range[2]])
  expect(rangeEv(range, { isShDoa: '' })).toEqual(range)
})
