import { is, listOf, personText, type Received, type ServerCode } from '@/core/values'
import type { StepIds } from '../order/incidentDetail'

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

/** A colleague who can take the order over. */
export interface TransferCandidate {
  id: string
  userNameCn: string
}

/** A part that has been signed for, and moves to the new engineer with the order. */
export interface TransferPart {
  id: string
  barcodeId: ServerCode
  partsCode: string
  partsName: string
  receiveBarcode?: string
}

export type TransferPageInfo = Received<
  TransferParts & {
    users: TransferCandidate[]
    selectBarCodePartList: TransferPart[]
  }
>

export interface TransferRecord extends TransferParts {
  incidentId: string
  currentActivity: string
  receivePerson: string
  /** The chosen barcodes as JSON text, or "". */
  selectedBarcode: string
}

export const candidateText = ({ id, userNameCn }: TransferCandidate): string =>
  personText(userNameCn, id)

export const movesParts = ({ actionType }: TransferPageInfo): boolean => is(actionType, 3)

export function transferBody(
  step: StepIds,
  info: TransferPageInfo,
  receivePerson: string,
): TransferRecord {
  const barcodes = listOf(info.selectBarCodePartList).map(
    ({ id, barcodeId }) => [id, barcodeId] as const,
  )
  return {
    incidentId: step.incidentId,
    currentActivity: step.currentActivityId,
    receivePerson,
    actionType: info.actionType,
    waitingSendCount: info.waitingSendCount,
    waitingReceiveCount: info.waitingReceiveCount,
    signedCount: info.signedCount,
    returnCount: info.returnCount,
    waitingReturnCount: info.waitingReturnCount,
    selectedBarcode: movesParts(info) ? JSON.stringify(Object.fromEntries(barcodes)) : '',
  }
}
