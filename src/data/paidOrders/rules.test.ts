/*
 * Checks the pure rules of a paid order: prices and discounts, invoice and order validation, the
 * request body, and how an order may be removed. The cases share one part, one service, one valid
 * invoice and one valid form, and each table row overrides only what it tests.
 */
import { expect, it } from 'vitest'
import { blankInvoice, validateInvoice, isInvoiceBlank } from './invoiceForm'
import { blankOrder, noPayee, orderBody, validateOrder, type OrderForm } from './newOrder'
import { removalOf } from './order'
import { lineOf, pricesOf, settleDiscount } from './prices'
import type { BwInvoice } from './records'

/**
 * 3 × 35.1 gives 105.3. With the service's 20.2 the total is 125.5, on which the discount cases
 * rest.
 */
const part = lineOf({ id: 'p', partName: '搓纸轮', partCode: 'BJ1', salePrice: 35.1 }, 1, 3)
/**
 * The price is text here, so the sum also shows that texts are converted.
 */
const service = lineOf({ id: 's', itemName: '检测', itemCode: 'FW1', salePrice: '20.2' }, 2, 1)

// 125.49 is still below the total and leaves 0.01, while 125.5 equals it and therefore counts as
// 0.
it.each([
  ['', 0, 125.5],
  ['0.2', 0.2, 125.3],
  ['125.49', 125.49, 0.01],
  ['125.5', 0, 125.5],
  ['-5', 0, 125.5],
  ['abc', 0, 125.5],
])('a typed discount of "%s" counts as %s and leaves %s', (typed, discount, presentPrice) => {
  expect(pricesOf([part, service], typed)).toEqual({ totalPrice: 125.5, discount, presentPrice })
})

const malformed = '折扣金额格式不正确！'
const rounded = '折扣金额只能保留小数点后两位'
// 1.005 * 100 falls just short of 100.5 in floating point, so `settleDiscount` applies
// `roundMoney` before `Math.round` to reach 1.01. "." passes the pattern but is no number, and
// "1e1" fails the pattern.
it.each([
  ['', '0', undefined],
  ['12.5', '12.5', undefined],
  ['+5', '+5', undefined],
  ['3.456', '3.46', rounded],
  ['1.005', '1.01', rounded],
  ['5.', '5.00', rounded],
  ['-5', '0', malformed],
  ['.', '0', malformed],
  ['1e1', '0', malformed],
])(
  'the discount "%s" is corrected to "%s" when its field loses focus',
  (typed, discount, notice) => {
    expect(settleDiscount(typed)).toEqual({ discount, notice })
  },
)

/**
 * A valid enterprise invoice whose title has exactly the minimum of four characters.
 */
const invoice = {
  ...blankInvoice(),
  type: 1,
  invoiceContent: '1',
  invoiceTitle: '远航保险',
  TaxNumber: '9131',
  invoiceTakerEmail: 'a@example.com',
}

// The row with type 0 passes with a two-character title and no tax number, since both rules apply
// to enterprises only.
it.each([
  [{}, undefined],
  [{ type: '' }, '请选择抬头类型'],
  [{ invoiceContent: '' }, '请选择发票内容'],
  [{ invoiceTitle: '' }, '请输入公司名称'],
  [{ invoiceTitle: '远航保' }, '公司名称不得少于四个字'],
  [{ TaxNumber: '' }, '请输入税号'],
  [{ type: 0, invoiceTitle: '周敏', TaxNumber: '' }, undefined],
  [{ invoiceTakerEmail: '' }, '请输入收票人邮件'],
])('validates the invoice %j: %s', (changes, expected) => {
  expect(validateInvoice({ ...invoice, ...changes })).toBe(expected)
})

it('treats an invoice form as blank until a required field is touched', () => {
  expect(isInvoiceBlank({ ...blankInvoice(), addres: '上海' })).toBe(true)
  // 0 is a chosen title type; only "" counts as untouched.
  expect(isInvoiceBlank({ ...blankInvoice(), type: 0 })).toBe(false)
})

const form: OrderForm = {
  ...blankOrder({ projectId: '2101' }),
  client: { clientName: '', clientPhone: '139', clientEmail: '' },
  partList: [part],
  serviceList: [service],
}
const payee = { ...noPayee, payeeCompanyId: 'zd1' }

// The text "2" matches the payment code 2, and a `payment2Type` of 0 counts as chosen. `noPayee`
// fails only for a free sale.
it.each([
  [{}, payee, true, undefined],
  [blankOrder({}), noPayee, true, '请选择项目'],
  [{}, noPayee, true, '请选择收款单位'],
  [{}, noPayee, false, undefined],
  [{ client: blankOrder({}).client }, payee, true, '请填写客户信息'],
  [{ payment: '2' }, payee, true, '请选择支付方式！'],
  [{ payment: '2', payment2Type: 0 }, payee, true, undefined],
  [{ isInvoiceFlag: true }, payee, true, '请选择抬头类型'],
])(
  'validates a new order with %j, payee %j, free sale %s: %s',
  (changes, givenPayee, isFreeSale, expected) => {
    expect(validateOrder({ ...form, ...changes }, givenPayee, isFreeSale)).toBe(expected)
  },
)

it('sends parts before services, and no tax number for a personal title', () => {
  // The invoice holds a tax number and its switch is off, so this covers both the clearing and the
  // sending of unused fields.
  const body = orderBody({ ...form, invoice: { ...invoice, type: 0 } }, payee)
  expect(body).toMatchObject({ invoiceTitle: '远航保险', TaxNumber: '' })
  expect(JSON.parse(body.saleBwOrderDetails)).toMatchObject([
    { productId: 'p', productCount: 3, productTotalPrice: 105.3, productType: 1 },
    { productId: 's', productName: '检测', productCode: 'FW1', productType: 2 },
  ])
})

// Invoice status 2 blocks a revoke only in the finished list. With status 3 the sales order no
// longer counts, which leaves "delete" or nothing.
it.each([
  ['', '0', 0, 'delete', undefined],
  ['XS1', '1', 1, 'revoke', 'revoke'],
  ['XS1', '1', 2, 'revoke', undefined],
  ['XS1', 3, 0, 'delete', undefined],
])(
  'sales order "%s", status %s, invoice status %s: %s while unfinished, %s when finished',
  (orderNo, status, invoiceStatus, unfinished, finished) => {
    // The cast suffices because `removalOf` reads only the invoice's `status`.
    const saleBwOrderInvoiceInformation = { status: invoiceStatus } as BwInvoice
    const order = { orderNo, status, saleBwOrderInvoiceInformation }
    expect([removalOf(order, 0), removalOf(order, 1)]).toEqual([unfinished, finished])
  },
)
