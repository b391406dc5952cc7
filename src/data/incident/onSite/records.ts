import type { ServerCode } from '@/core/values'
import type { EntryCertificate } from '../stage/preDispatch'

/** A customer's signature on an order. */
export interface CusSignRecord {
  updateUser: string
  updateDate: string
  /** The statement accepted with the signature, as HTML; empty if none applied. */
  serviceStatement: string
  cusSignOssUrl: string
  /** The file id of the picture. */
  cusSign: string
}

export interface ClockInRecord {
  updateUser: string
  address: string
  createDate: string
}

/** What the engineer gave when confirming a pre-dispatch. A state of 2 means "given". */
export interface PreDispatchInfo extends EntryCertificate {
  provideProveState: ServerCode
  providePartsState: ServerCode
  consignee: string
  consigneeMobile: string
  provinceName: string
  cityName: string
  countyName: string
  receiveAddress: string
}

/** Names an order. `isBack` is the order's own flag: 0 while it is live. */
export interface OrderQuery {
  isBack: ServerCode
  incidentId: string
}
