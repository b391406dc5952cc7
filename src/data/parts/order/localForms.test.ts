/*
 * Checks the path of local part forms from server prefill to form, through validation, and on to
 * the fields that are sent. The cases concentrate on where the forms differ, on codes that arrive
 * as numbers or texts, and on values missing from the server's lists. Dates and clock readings are
 * passed in, so the results don't depend on when the tests run.
 */
import { describe, expect, it } from 'vitest'
import { noSlotPhotos } from '../photoTemplate'
import {
  receiptFieldsOf,
  receiptFormOf,
  returnFieldsOf,
  returnFormOf,
  showsSaved,
  validateNewPart,
  validateReceipt,
  validateReturn,
  validateSigningTime,
  type LocalPartForm,
} from './localForms'
import type { LocalReturnPrefill } from './records'

const shippers = [{ name: '顺丰速运', value: '1' }]
const types = [
  { name: '坏件退返', value: '1' },
  { name: '好件退返', value: '2' },
]
/**
 * Passes all three validations even with the barcode switch on; each row below spoils one or two
 * fields of it.
 */
const complete: LocalPartForm = {
  number: 'A1',
  name: '电源',
  partsBarCode: 'SN1',
  shipper: shippers,
  trackingNumber: 'SF1',
  trackingMobile: '13800010001',
  signInTime: '',
}
const all = (text?: string) => [text, text, text]
const wrongMobile = '手机号码有误，请重填'
const noMobile = '请填写发/收件人手机号'

// Without a waybill number a new part ignores even the mobile 'x'. With a number but no mobile,
// adding reports a wrong number, while signing and returning ask for one.
it.each([
  [{}, 1, all()],
  [{ number: '', name: '' }, 1, all('请输入物料编码')],
  [{ name: '' }, 1, all('请输入物料名称')],
  [{ partsBarCode: '' }, '1', all('请输入物料条码')],
  [{ partsBarCode: '' }, 0, all()],
  [{ shipper: [] }, 1, all('请选择物流发货商')],
  [{ trackingNumber: '', trackingMobile: 'x' }, 1, [undefined, '填写发货单号', '请输入发货单号']],
  [{ trackingMobile: '' }, 1, [wrongMobile, noMobile, noMobile]],
  [{ trackingMobile: '12800010001' }, 1, all(wrongMobile)],
])('%j with barcode switch %j: adding, signing and returning say %j', (changed, sn, texts) => {
  // The empty photo slots and the empty template keep the photo check silent, so the return
  // reaches the checks it shares with the receipt.
  const part = { ...complete, ...changed }
  expect([
    validateNewPart(part, sn),
    validateReceipt(part, sn),
    validateReturn({ ...part, ...noSlotPhotos(), type: types }, {}, sn),
  ]).toEqual(texts)
})

it('refuses a signing time only when it is later than now', () => {
  // Months count from 0, so this is 7 March at 09:05. The same minute passes and the next one is
  // refused.
  const now = new Date(2025, 2, 7, 9, 5)
  expect(validateSigningTime('2025-03-07 09:05:00', now)).toBeUndefined()
  expect(validateSigningTime('2025-03-07 09:06:00', now)).toBe('签收时间应小于当前时间')
})

// The number 1 finds the option '1' and sends its value. 9 matches no option, so the picker starts
// empty and an empty text goes out.
it.each([
  [1, '1'],
  [9, ''],
])('an untouched receipt with shipper %j sends %j, and no seconds', (shippingDeler, sent) => {
  const partsBorrow = { shippingDeler, partsReceiveTime: '2024-05-06 07:08:09' }
  expect(receiptFieldsOf(receiptFormOf({ list: shippers, partsBorrow }))).toMatchObject({
    shippingDeler: sent,
    partsReceiveTime: '2024-05-06 07:08:00',
  })
})

describe('the return form', () => {
  const formOf = (partsReturn: object, changed: Partial<LocalReturnPrefill> = {}) =>
    returnFormOf({
      list: shippers,
      returnTypeList: types,
      parts: '',
      partsBorrow: '',
      partsReturn,
      ...changed,
    })

  // Use type 1 keeps the return barcode even when it is empty, and 2 takes the received one even
  // over 'OLD'. Other types fall back to the received one only when nothing was saved.
  it.each([
    [1, 'OLD', 'OLD'],
    [1, '', ''],
    [2, 'OLD', 'NEW'],
    [3, '', 'NEW'],
    [3, 'SAVED', 'SAVED'],
  ])('use type %j with return barcode %j starts with %j', (exchangeUseType, barCode, shown) => {
    const partsBorrow = { exchangeUseType, partsBarCode: 'NEW' }
    expect(formOf({ barCode }, { partsBorrow }).partsBarCode).toBe(shown)
  })

  // An empty type becomes '1' even if the list lacks it; then only the name stays empty, and
  // validation still passes.
  it.each([
    ['', types, '1', '坏件退返'],
    [2, types, '2', '好件退返'],
    ['', types.slice(1), '1', ''],
    ['', '' as const, '1', ''],
  ])(
    'type %j among %j goes out as %j, shown as %j',
    (partsReturnType, returnTypeList, value, name) => {
      const form = formOf({ partsReturnType, partsReturnTypeName: '' }, { returnTypeList })
      expect(form.type).toEqual([{ name, value }])
      expect(validateReturn({ ...form, ...complete }, {}, 0)).toBeUndefined()
    },
  )

  it('recognises a stored type, also where the server lists types as numbers', () => {
    const fieldsOf = (type: unknown) =>
      returnFieldsOf({ ...formOf({}), type: [{ name: '', value: type as string }] }, {})
    // Sending 2 over a stored '1' and reading back '2' proves the save. In the next check the form
    // agreed beforehand, so nothing can be concluded.
    expect(showsSaved(fieldsOf(2), fieldsOf('1'), fieldsOf('2'))).toBe(true)
    expect(showsSaved(fieldsOf(1), fieldsOf('1'), fieldsOf('1'))).toBeUndefined()
  })

  it('keeps each photo in its slot, and asks for a required one first', () => {
    // The slots name their file by id, not by its position in the list: file 8 comes second but
    // belongs to slot 3. The missing part code would fail too, yet the photo is reported first.
    const form = formOf({ tfzp1: '', tfzp3: '8', fileList: [{ fileId: '7' }, { fileId: '8' }] })
    const template = { isPartReturnDesc: 1, tfmbqy1: 1, tfmbbt1: 1, tfmbmc1: '铭牌' }
    expect(returnFieldsOf(form, template)).toMatchObject({ tfzp1: '', tfzp2: '', tfzp3: '8' })
    expect(validateReturn(form, template, 0)).toBe('铭牌不能为空')
  })
})
