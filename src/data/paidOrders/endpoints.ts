/*
 * Binds each order, payee, catalogue and invoice request to its path key, its request fields and
 * the shape of its answer. Callers hand a constant and its fields to `callApi` or `send`, as
 * `loadOrder` and `loadPayee` do.
 */
import { form, get, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  CatalogueRow,
  InvoiceFields,
  ListKind,
  NewBwOrder,
  Option,
  PaymentRequest,
  RevokeType,
  SentBwOrder,
} from './records'

// ---- The list -----------------------------------------------------------------------------------

export const getBwOrders = get<PageFields & { type: ListKind }, Rows<SentBwOrder>>(
  'QW_warrantyOrder_get_list',
)
/**
 * Fits an order for which `removalOf` gives "delete": unfinished, and either without a sales order
 * or with status 3.
 */
export const deleteBwOrder = get<{ id: string }>('QW_warrantyOrder_delete_bwOrder')
/**
 * `type` is a `RevokeType` here, not the `ListKind` that `getBwOrders` and `OrderKey` carry under
 * the same name.
 */
export const revokeSalesOrder = form<{ type: RevokeType; orderNumber: string }>(
  'QW_API_revokeSalesOrder',
  sign,
  userId,
  loading,
)

// ---- A new order --------------------------------------------------------------------------------

export const getBwProjects = get<NoFields, Data<{ id: string; projectShortname: string }[]>>(
  'QW_warrantyOrder_get_bwProject',
)
/**
 * The first of two steps in `loadPayee`: the option's `value` becomes the `payee` field of
 * `getPayeeServiceStation`.
 */
export const getPayee = get<{ projectId: string }, Data<Option>>('QW_warrantyOrder_get_Payee')
/**
 * `loadPayee` stores `id` as `payeeCompanyId`, which a free sale must have to pass
 * `validateOrder`.
 */
export const getPayeeServiceStation = get<
  { payee: ServerCode },
  Data<{ id: string; serviceStationName: string; serviceStationCode: string }>
>('QW_warrantyOrder_get_PayeeServiceStation')
/**
 * The three lists sit at the top level of the answer, not under `data`.
 */
export const getPaymentOptions = get<
  NoFields,
  { payment: Option[]; payment2Type: Option[]; bwTnvoiceContent: Option[] }
>('QW_warrantyOrder_get_payment')

/**
 * Parts and services are searched with the same fields, and `lineOf` turns a row of either kind
 * into an order line.
 */
type CatalogueFields = PageFields & { searchText: string; projectId: string }
export const getSpareParts = get<CatalogueFields, Rows<CatalogueRow>>(
  'QW_warrantyOrder_get_part_list',
)
export const getServiceItems = get<CatalogueFields, Rows<CatalogueRow>>(
  'QW_warrantyOrder_get_service_list',
)

/** `sts` 1: done. 2: stored, but not synchronised. 3: refused. For 2 and 3, `msg` says why. */
interface SaveOutcome {
  sts: ServerCode
  id: string
}

/**
 * The body comes from `orderBody`, with the order lines packed into one JSON text field.
 */
export const saveBwOrder = form<NewBwOrder, SaveOutcome>('QW_warrantyOrder_addNew', loading)

// ---- One order ----------------------------------------------------------------------------------

export interface OrderKey {
  id: string
  type: ListKind
}

export const getBwOrderDetail = get<OrderKey, Data<SentBwOrder>>('QW_warrantyOrder_detail')
/** For the customer, who is not signed in. */
export const getBwOrderDetailForH5 = get<OrderKey, Data<PaymentRequest>>(
  'QW_warrantyOrder_get_detailH',
)
/** Refused until the order is paid. */
export const getPayStatus = get<{ id: string }>('QW_warrantyOrder_get_payStatus')
/** `msg` is "0" when the order has changed. */
export const refreshBwOrder = form<{ saleBwOrderId: string }>(
  'QW_warrantyOrder_refreshOrder',
  loading,
)
/**
 * Shares `SaveOutcome` with `saveBwOrder`, so `sts` has to be checked here too.
 */
export const syncBwOrder = form<{ saleBwOrderId: string }, SaveOutcome>(
  'QW_warrantyOrder_async',
  loading,
)

// ---- Invoices -----------------------------------------------------------------------------------

export const getInvoiceInfo = get<
  { id: string },
  { saleBwOrder: { orderNo: string; invoiceSubmitStatus: ServerCode }; bwTnvoiceContent: Option[] }
>('QW_warrantyOrder_get_invoiceInfo')
/**
 * The tax number is sent as `TaxNumber`, but `BwInvoice` reads it back as `taxNumber`.
 */
export const saveInvoiceInfo = form<InvoiceFields & { orderId: string; orderNo: string }>(
  'QW_warrantyOrder_save_invoiceInfo',
)
/** The addresses of the invoice files. Code 1: there are none. */
export const queryInvoice = form<{ orderId: string }, Data<string[]>>(
  'QW_warrantyOrder_get_queryInvoice',
)
