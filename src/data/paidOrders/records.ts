import type { Amount } from '@/core/values/money'
import type { Received, ServerCode } from '@/core/values'

/** 0 unfinished, 1 finished. */
export type ListKind = 0 | 1

/** 0 with refund, 1 without. */
export type RevokeType = 0 | 1

/** 1 spare part, 2 service item. */
export type ProductType = 1 | 2

/** One line of an order. */
export interface BwOrderItem {
  productId: string
  productName: string
  productCode: string
  productSalePrice: Amount
  productCount: number
  productTotalPrice: Amount
  productType: ServerCode
}

/** A spare part has the `part…` fields and `specification`, a service item the `item…` fields. */
export interface CatalogueRow {
  id: string
  salePrice: Amount
  partName?: string
  partCode?: string
  specification?: string
  itemName?: string
  itemCode?: string
}

export interface Option {
  name: string
  value: ServerCode
}

interface InvoiceDetails {
  invoiceTitle: string
  invoiceTakerEmail: string
  /** The company's address. */
  addres: string
  mobile: string
  accountBank: string
  account: string
}

/** Invoice information as it is sent. */
export interface InvoiceFields extends InvoiceDetails {
  /** The title type: 0 a person or non-enterprise unit, 1 an enterprise, "" not chosen. */
  type: ServerCode
  invoiceContent: ServerCode
  TaxNumber: string
}

/** Invoice information as it is read back. */
export interface BwInvoice extends InvoiceDetails {
  /** 0 still to be given, 1 applied for, 2 issued, 3 submitted empty. */
  status: ServerCode
  statusName: string
  invoiceContentName: string
  taxNumber: string
  createDate: string
}

export interface Prices {
  totalPrice: Amount
  discount: Amount
  /** The amount to pay. */
  presentPrice: Amount
}

/** Who receives the money of a project's orders. */
export interface Payee {
  payeeOrganizationId: ServerCode
  payeeOrganizationName: string
  /** The receiving unit: a service station of the payee. */
  payeeCompanyId: string
  payeeCompanyName: string
  stationNumber: string
}

/** The project of a sale, and the work order if it was made from one. */
export interface SaleSource {
  projectId: string
  projectName: string
  incidentId: string
  incidentCode: string
}

export interface Client {
  clientName: string
  clientPhone: string
  clientEmail: string
}

export interface NewBwOrder extends SaleSource, Payee, Client, Prices, InvoiceFields {
  payment: ServerCode
  payment2Type: ServerCode
  /** The lines as JSON text, spare parts first. */
  saleBwOrderDetails: string
}

/** What the customer's payment page shows. */
export interface PaymentRequest {
  orderNumber: string
  presentPrice: Amount
  /** A JPEG picture in Base64. */
  qrCode: string
}

/** An out-of-warranty order as the server sends it. */
export interface SentBwOrder extends SaleSource, Payee, Prices, PaymentRequest {
  id: string
  /** The inventory system's sales order; empty while there is none. */
  orderNo: string
  /** 0 awaiting payment, 1 paid, 2 not synchronised, 3 revoked. */
  status: ServerCode
  statusName: string
  remarks: string
  /** A `RevokeType`; empty unless revoked. */
  revokeType: ServerCode
  createDate: string
  businessGroupName: string
  saleBwOrderDetailList: BwOrderItem[]
  saleBwOrderInvoiceInformation: BwInvoice
}

export type BwOrder = Received<SentBwOrder>
