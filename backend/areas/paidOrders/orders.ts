/*
 * Takes a paid order from saving to payment, invoice and revocation. A saved order awaits payment
 * (0) or, if synchronisation failed, waits at 2 until `syncBwOrder` moves it to 0. Polling the
 * payment status then completes it through `finish`, and `revokeSalesOrder` sets it to 3. The
 * routes change the order objects in `world.paidOrders.list` in place. Signed-in callers reach
 * only orders they sold; the customer's page finds one by its id.
 */
import { randomUUID } from 'node:crypto'
import { apiPaths } from '../../../src/core/request/apiPaths'
import { dateTimeText } from '../../../src/core/values/dates'
import { roundMoney } from '../../../src/core/values/money'
import * as api from '../../../src/data/paidOrders/endpoints'
import type { BwOrderItem } from '../../../src/data/paidOrders/records'
import { handle, handleOpen, notFound, page, Refusal, type Call } from '../../api'
import { projects } from '../incident/process'
import { catalogue, invoiceContents, payees } from './catalogue'
import { qrJpeg } from './qrJpeg'
import {
  addOrder,
  finish,
  invoiceOf,
  pricesOf,
  unsynchronisedText,
  type PaidOrder,
} from './records'

/** The number of payment-status polls after which the simulated customer has paid. */
const pollsUntilPaid = 3

const ordersOf = ({ world, user }: Call) =>
  world.paidOrders.list.filter(({ seller }) => seller === user.username)

const found = (order?: PaidOrder) => order ?? notFound('保外订单不存在')

const ownOrder = (call: Call, id: string) => found(ordersOf(call).find((order) => order.id === id))

/**
 * The null payee fields must stand before the spread of `order.payee`: an order without a payee
 * then still sends them, and one with a payee overrides them. The code is left null here because
 * only the detail routes draw it.
 */
const rowOf = (order: PaidOrder) => ({
  ...order.source,
  ...pricesOf(order),
  id: order.id,
  orderNumber: order.orderNumber,
  orderNo: order.orderNo || null,
  status: String(order.status),
  statusName: ['待收款', '已收款', '未同步', '已撤单'][order.status] ?? null,
  remarks: order.status === 2 ? unsynchronisedText : null,
  revokeType: order.revokeType ?? null,
  createDate: dateTimeText(order.created),
  payeeOrganizationId: null,
  payeeOrganizationName: null,
  payeeCompanyId: null,
  payeeCompanyName: null,
  stationNumber: null,
  ...order.payee,
  businessGroupName: '华东服务组',
  saleBwOrderDetailList: order.lines,
  saleBwOrderInvoiceInformation: order.invoice ?? null,
  qrCode: null,
})

/** Stands in for a payment provider's code: it leads to the customer's payment page. */
function qrCodeOf({ id }: PaidOrder, { origin }: Call): string {
  // The JSON holds quotes and braces, so it has to be encoded to travel as one query parameter.
  const param = encodeURIComponent(JSON.stringify({ id, type: 0 }))
  const address = `${origin}/#/pages/module/warrantyOrder/paymentEmail?param=${param}`
  return qrJpeg(address).toString('base64')
}

/**
 * Text that does not parse and JSON that is no array, such as `{}`, end in the same refusal.
 */
function readLines(text: string): BwOrderItem[] {
  try {
    const lines: unknown = JSON.parse(text)
    if (Array.isArray(lines)) return lines as BwOrderItem[]
  } catch {
    // Refused below, like any other text that is no list.
  }
  throw new Refusal('订单明细不正确')
}

/**
 * The line total must equal the catalogue price times the count, so two of 459.9 have to come to
 * 919.8. The product is rounded first, as floating-point multiplication can leave stray digits. An
 * id outside the catalogue fails.
 */
function isPricedRight({ productId, productCount, productTotalPrice }: BwOrderItem): boolean {
  const row = catalogue.find(({ id }) => id === productId)
  return !!row && roundMoney(Number(row.salePrice) * productCount) === Number(productTotalPrice)
}

export const orderRoutes = [
  handle(api.getBwOrders, (call) => {
    // Type 1 asks for finished orders, anything else for unfinished ones, newest first. Filtering
    // makes a new array, so sorting leaves the world's list in its order.
    const orders = ordersOf(call)
      .filter(({ finished }) => finished === (call.fields.type === '1'))
      .sort((one, other) => +other.created - +one.created)
    return page(call, orders.map(rowOf))
  }),

  handle(api.deleteBwOrder, (call) => {
    const order = ownOrder(call, call.fields.id)
    // An order number from `finish` means that a sales order exists, and that has to be revoked
    // before the order can go.
    if (order.orderNo && order.status !== 3) throw new Refusal('已生成销售单，请先撤单')
    const { list } = call.world.paidOrders
    // `ownOrder` returns the very object in the list, so `indexOf` finds it by identity.
    list.splice(list.indexOf(order), 1)
  }),

  handle(api.revokeSalesOrder, (call) => {
    const { orderNumber, type } = call.fields
    const order = found(ordersOf(call).find((one) => one.orderNumber === orderNumber))
    // Only an order with a sales order can be revoked, and only once. An issued invoice (status 2)
    // rules it out as well.
    if (!order.orderNo || order.status === 3) throw new Refusal('该订单不能撤单')
    if (order.invoice?.status === 2) throw new Refusal('订单已开票，不能撤单')
    order.status = 3
    order.revokeType = type === '0' ? 0 : 1
  }),

  handle(api.saveBwOrder, ({ world, user, fields }) => {
    if (!user.isBw) throw new Refusal('您没有保外销售权限')
    const { projectId, projectName, incidentId, incidentCode } = fields
    // These refusals are ordinary replies with `sts` 3, unlike a thrown `Refusal`.
    const refused = (msg: string) => ({ sts: 3, id: null, msg })
    const payee = payees[projectId]
    if (!payee) return refused('该项目未配置收款方')
    if (payee.payeeCompanyId !== fields.payeeCompanyId) return refused('收款单位与项目不一致')

    const lines = readLines(fields.saleBwOrderDetails)
    const discount = Number(fields.discount)
    const { presentPrice } = pricesOf({ lines, discount })
    // The total is worked out again from the lines and must match what was sent: lines worth 459.9
    // less a discount of 9.9 need a present price of 450. A discount that is not a number fails
    // `>= 0`, and one that uses up the whole price fails `> 0`.
    const isSumRight = discount >= 0 && presentPrice > 0 && presentPrice === +fields.presentPrice
    if (!isSumRight || !lines.every(isPricedRight)) return refused('订单金额有误，请重新选择商品')

    // Simulates a failed first synchronisation with this project's inventory system.
    const isSynchronised = projectId !== projects.network.id
    // The order is stored even when synchronisation fails, so that its id can be sent back with
    // `sts` 2 and synchronised later.
    const { id } = addOrder(world, {
      seller: user.username,
      source: { projectId, projectName, incidentId, incidentCode },
      payee,
      lines,
      discount,
      status: isSynchronised ? 0 : 2,
      invoice: fields.invoiceTitle ? invoiceOf(fields) : undefined,
    })
    return isSynchronised ? { sts: 1, id } : { sts: 2, id, msg: unsynchronisedText }
  }),

  handle(api.getBwOrderDetail, (call) => {
    const order = ownOrder(call, call.fields.id)
    return { data: { ...rowOf(order), qrCode: qrCodeOf(order, call) } }
  }),

  handleOpen(api.getBwOrderDetailForH5, (call) => {
    // Searches the orders of all sellers, and therefore replies with no more than the number, the
    // price and the code.
    const order = found(call.world.paidOrders.list.find(({ id }) => id === call.fields.id))
    const { orderNumber, presentPrice } = rowOf(order)
    return { data: { orderNumber, presentPrice, qrCode: qrCodeOf(order, call) } }
  }),

  handle(api.getPayStatus, (call) => {
    const order = ownOrder(call, call.fields.id)
    // Polls are counted only while payment is awaited. Starting from 0, the first two calls are
    // refused; the third reaches 3, finishes the order and so passes the next check.
    if (order.status === 0 && ++order.polls >= pollsUntilPaid) finish(call.world, order)
    if (order.status !== 1) throw new Refusal('订单未支付', 1)
  }),

  handle(api.refreshBwOrder, (call) => {
    const order = ownOrder(call, call.fields.saleBwOrderId)
    // Replies 1 when there is nothing to do and 0 when a paid but unfinished order has just been
    // completed.
    if (order.status !== 1 || order.finished) return { msg: '1' }
    finish(call.world, order)
    return { msg: '0' }
  }),

  handle(api.syncBwOrder, (call) => {
    const order = ownOrder(call, call.fields.saleBwOrderId)
    if (order.status !== 2) return { sts: 3, id: null, msg: '该订单无需同步' }
    // The order gets a new id and the old one stops working, so the caller must go on with the id
    // in the reply. The order number stays the same.
    Object.assign(order, { id: randomUUID(), status: 0 })
    return { sts: 1, id: order.id }
  }),

  handle(api.getInvoiceInfo, (call) => {
    const { orderNo, invoice } = ownOrder(call, call.fields.id)
    return {
      saleBwOrder: { orderNo: orderNo || null, invoiceSubmitStatus: invoice?.status ? 1 : 0 },
      bwTnvoiceContent: invoiceContents,
    }
  }),

  handle(api.saveInvoiceInfo, (call) => {
    const order = ownOrder(call, call.fields.orderId)
    // Any status but 0 counts as submitted, including 3, which `invoiceOf` records for a form
    // without a title.
    if (order.invoice?.status) throw new Refusal('发票信息已提交')
    order.invoice = invoiceOf(call.fields)
  }),

  handle(api.queryInvoice, (call) => {
    const { invoiceFileIds } = ownOrder(call, call.fields.orderId)
    if (!invoiceFileIds.length) throw new Refusal('发票尚未开具，请稍后再试', 1)
    // One key is issued per request and shared by all the links in the reply.
    const { appkey } = call.world.service.issueSignKey()
    const download = `${call.origin}/${apiPaths.QW_API_INC_downloadFile}`
    return { data: invoiceFileIds.map((id) => `${download}${id}/${appkey}/invoice.pdf`) }
  }),
]
