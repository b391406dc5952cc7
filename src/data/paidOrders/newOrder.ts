/*
 * Holds the state of a new order from the blank form to the request body. `blankOrder` and
 * `noPayee` give the starting values, `validateOrder` returns the first message that applies, and
 * `orderBody` flattens form, payee and computed prices into one record. The payee is kept apart
 * from the form because `loadPayee` supplies it.
 */
import { is, type ServerCode } from '@/core/values'
import { blankInvoice, invoiceBody, validateInvoice } from './invoiceForm'
import { pricesOf } from './prices'
import type { BwOrderItem, Client, InvoiceFields, NewBwOrder, Payee, SaleSource } from './records'

/** What the engineer enters for a new order. */
export interface OrderForm {
  source: SaleSource
  client: Client
  partList: BwOrderItem[]
  serviceList: BwOrderItem[]
  /** As typed. */
  discount: string
  /**
   * "" until chosen. The value 2 also requires `payment2Type`.
   */
  payment: ServerCode
  payment2Type: ServerCode
  isInvoiceFlag: boolean
  invoice: InvoiceFields
}

export function blankOrder(source: Partial<SaleSource>): OrderForm {
  const { projectId = '', projectName = '', incidentId = '', incidentCode = '' } = source
  return {
    source: { projectId, projectName, incidentId, incidentCode },
    client: { clientName: '', clientPhone: '', clientEmail: '' },
    partList: [],
    serviceList: [],
    discount: '0',
    payment: '',
    payment2Type: '',
    isInvoiceFlag: false,
    invoice: blankInvoice(),
  }
}

export const noPayee: Payee = {
  payeeOrganizationId: '',
  payeeOrganizationName: '',
  payeeCompanyId: '',
  payeeCompanyName: '',
  stationNumber: '',
}

/**
 * Prices and the sent lines both use this list, so the total matches the details.
 */
export const linesOf = (form: OrderForm) => [...form.partList, ...form.serviceList]

/** A sale from a work order is accepted without a receiving unit. */
export function validateOrder(
  form: OrderForm,
  payee: Payee,
  isFreeSale: boolean,
): string | undefined {
  if (isFreeSale && !form.source.projectId) return '请选择项目'
  if (isFreeSale && !payee.payeeCompanyId) return '请选择收款单位'
  // One filled client field is enough.
  if (!Object.values(form.client).some(Boolean)) return '请填写客户信息'
  // Compared with "" because 0 is a valid choice.
  if (is(form.payment, 2) && form.payment2Type === '') return '请选择支付方式！'
  return form.isInvoiceFlag ? validateInvoice(form.invoice) : undefined
}

/** The invoice fields are sent even while their switch is off. */
export const orderBody = (form: OrderForm, payee: Payee): NewBwOrder => ({
  ...form.source,
  ...payee,
  ...form.client,
  ...pricesOf(linesOf(form), form.discount),
  saleBwOrderDetails: JSON.stringify(linesOf(form)),
  payment: form.payment,
  payment2Type: form.payment2Type,
  ...invoiceBody(form.invoice),
})
