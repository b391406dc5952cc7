import type { Received, ServerCode } from '@/core/values'

export interface TransferQuery {
  incidentId: string
  groupId: string
  projectType?: ServerCode
  stationId?: string
}

/** What the transfer page receives about the order's parts and posts back unchanged. */
interface TransferParts {
  actionType: ServerCode
  waitingSendCount: ServerCode
  waitingReceiveCount: ServerCode
  signedCount: ServerCode
  returnCount: ServerCode
  waitingReturnCount: ServerCode
}

export type TransferPageInfo = Received<
  TransferParts & {
    /** The colleagues who can take the order over. */
    users: { id: string; userNameCn: string }[]
    selectBarCodePartList: object[]
  }
>

export interface TransferRecord extends TransferParts {
  incidentId: string
  currentActivity: string
  receivePerson: string
  /** The chosen barcodes as JSON text, or "". */
  selectedBarcode: string
}
