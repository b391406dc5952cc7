import type { ServerCode } from '@/core/values'
import type { OrderKey } from './endpoints'
import type { SaleSource } from './records'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/warrantyOrder/addBw': { param: WarrantyOrderAddRouteParam }
    'pages/module/warrantyOrder/orderDetail': { param: OrderKey & KnownStatus }
    'pages/module/warrantyOrder/payment': { param: OrderKey }
    'pages/module/warrantyOrder/paid': { param: { id: string; orderNumber: string } }
    'pages/module/warrantyOrder/paymentEmail': { param: OrderKey }
    'pages/module/warrantyOrder/paidEmail': { param?: { id: string } & KnownStatus }
    'pages/module/warrantyOrder/invoiceDetail': { param: OrderKey & KnownStatus }
    /** `e` is the address of an invoice file. */
    'pages/module/warrantyOrder/invoicePreview': { param: { e: string } }
  }
}

/** The status as the opener knows it. Pages act on the status that they load. */
interface KnownStatus {
  sts?: ServerCode
}

/** `type` 1 is a free sale. 2 is a sale from a work order, which the other fields name. */
export interface WarrantyOrderAddRouteParam extends Partial<SaleSource> {
  type: 1 | 2
}
