/*
 * Defines a paid order and the functions that create, price and complete it. `addOrder` numbers an
 * order and puts it in the world's list; `finish` later marks that same object as paid, gives it a
 * sales number and issues the invoice if one was asked for.
 */
import dayjs from 'dayjs'
import { randomUUID } from 'node:crypto'
import { dateTimeText } from '../../../src/core/values/dates'
import { roundMoney, sumMoney } from '../../../src/core/values/money'
import type {
  BwInvoice,
  BwOrderItem,
  InvoiceFields,
  Payee,
  RevokeType,
  SaleSource,
} from '../../../src/data/paidOrders/records'
import type { World } from '../../world'
import { invoiceContents } from './catalogue'

export interface PaidOrder {
  /** Random, because the customer's payment page needs no more than the id. */
  id: string
  seller: string
  orderNumber: string
  /**
   * Empty until `finish` sets it, which other code reads as "no sales order yet".
   */
  orderNo: string
  created: Date
  /** 0 awaiting payment, 1 paid, 2 not synchronised, 3 revoked. */
  status: 0 | 1 | 2 | 3
  /**
   * Kept apart from `status`, because an order can be paid without being completed yet, and stays
   * finished after it is revoked.
   */
  finished: boolean
  revokeType?: RevokeType
  source: SaleSource
  payee?: Payee
  lines: BwOrderItem[]
  /**
   * An amount to subtract, not a percentage.
   */
  discount: number
  invoice?: BwInvoice
  invoiceFileIds: string[]
  /** How often the payment status has been asked for. */
  polls: number
}

export const unsynchronisedText = '进销存系统暂时无法连接，请稍后同步'

/**
 * Lines of 268 and 80 with a discount of 8 give a total of 348 and a present price of 340.
 */
export function pricesOf({ lines, discount }: Pick<PaidOrder, 'lines' | 'discount'>) {
  const totalPrice = sumMoney(lines.map(({ productTotalPrice }) => productTotalPrice))
  return { totalPrice, discount, presentPrice: roundMoney(totalPrice - discount) }
}

export function addOrder(
  { paidOrders }: World,
  given: Pick<PaidOrder, 'seller' | 'source' | 'lines'> & Partial<PaidOrder>,
): PaidOrder {
  // The counter runs on across days. The seventh order ends in 0007, and numbers above 9999 simply
  // grow longer.
  const number = String(++paidOrders.lastNumber).padStart(4, '0')
  // `given` is spread last, so a seeded order can set its own date, status or polls. The order
  // number uses the given date too, and the current one without it.
  const order: PaidOrder = {
    id: randomUUID(),
    orderNumber: `BW${dayjs(given.created).format('YYYYMMDD')}${number}`,
    orderNo: '',
    created: new Date(),
    status: 0,
    finished: false,
    discount: 0,
    invoiceFileIds: [],
    polls: 0,
    ...given,
  }
  paidOrders.list.push(order)
  return order
}

/** Fields without a title are recorded as "no invoice wanted". */
export function invoiceOf(fields: InvoiceFields, created = new Date()): BwInvoice {
  const { invoiceTitle, invoiceTakerEmail, addres, mobile, accountBank, account } = fields
  // An unknown content value is recorded with an empty name.
  const content = invoiceContents.find(({ value }) => value === fields.invoiceContent)
  return {
    status: invoiceTitle ? 1 : 3,
    statusName: invoiceTitle ? '待开票' : '未填写',
    invoiceContentName: content?.name ?? '',
    taxNumber: fields.TaxNumber,
    createDate: dateTimeText(created),
    invoiceTitle,
    invoiceTakerEmail,
    addres,
    mobile,
    accountBank,
    account,
  }
}

export const salesOrderOf = ({ orderNumber }: PaidOrder) => orderNumber.replace('BW', 'XS')

/** A paid order gets its sales order and, with invoice information, one file for each kind of line. */
export function finish({ files }: World, order: PaidOrder): void {
  // The sales number is the order number with XS in place of BW, so the two can be matched by eye.
  Object.assign(order, { status: 1, finished: true, orderNo: salesOrderOf(order) })
  const { invoice, lines } = order
  // Only a requested invoice (1) is issued. One already issued (2) or not wanted (3) leaves the
  // files as they are.
  if (invoice?.status !== 1) return
  Object.assign(invoice, { status: 2, statusName: '已开票' })
  // Lines of types A, B and A give two documents: the first lists lines one and three, the second
  // line two.
  order.invoiceFileIds = [...new Set(lines.map(({ productType }) => productType))].map(
    (type) =>
      files.addDocument(
        '电子发票',
        `购买方：${invoice.invoiceTitle}`,
        `销售单号：${order.orderNo}`,
        ...lines
          .filter(({ productType }) => productType === type)
          .map(
            (line) => `${line.productName} ${line.productCount} 件 ${line.productTotalPrice} 元`,
          ),
      ).id,
  )
}
