import { callApi } from '@/core/request'
import { is } from '@/core/values'
import { getBwOrderDetail, type OrderKey } from './endpoints'
import type { BwInvoice, BwOrder, ListKind } from './records'

export const loadOrder = async ({ id, type }: OrderKey): Promise<BwOrder | undefined> =>
  (await callApi(getBwOrderDetail, { id, type }))?.data || undefined

type OrderState = Pick<BwOrder, 'orderNo' | 'status' | 'saleBwOrderInvoiceInformation'>

export const invoiceStatusOf = ({ saleBwOrderInvoiceInformation: invoice }: OrderState) =>
  Number(invoice ? invoice.status : 0)

/** The invoice information, once it has been given. */
export const givenInvoiceOf = (order: OrderState): BwInvoice | undefined =>
  ([1, 2].includes(invoiceStatusOf(order)) && order.saleBwOrderInvoiceInformation) || undefined

/** How an order can be removed from a list. An issued invoice rules out a revoke. */
export function removalOf(order: OrderState, kind: ListKind): 'revoke' | 'delete' | undefined {
  const hasSalesOrder = !!order.orderNo && !is(order.status, 3)
  if (kind === 0) return hasSalesOrder ? 'revoke' : 'delete'
  return hasSalesOrder && invoiceStatusOf(order) !== 2 ? 'revoke' : undefined
}
