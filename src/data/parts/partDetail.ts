import { is, isOn, type Received, type ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'
import { type Flag } from './records'

/** The answer of the part detail request. Its fields are next to `code`, not under `data`. */
export type PartDetailRecord = Received<{
  /** See `PartKind`. */
  isLocalParts: ServerCode
  isOpenPartsSn: ServerCode
  partsList: PartEntry[]
}>

/** 1 platform part, 2 local, 3 pre-positioned, 4 personal stock. */
export type PartKind = 1 | 2 | 3 | 4

/** An entry has the fields of its kind only. */
export type PartEntry = Partial<PlatformPart & LocalPart> &
  Record<'projectShortName' | 'incidentCode' | 'partsApplyPerson', string>

interface PlatformPart {
  /** In the history: 1 the good part, 2 the faulty one. */
  partsType: ServerCode
  partsName: string
  partsCode: string
  partsBarCode: string
  borrowStateName: string
  returnStateName: string
  partPrice: ServerCode
  logisticsPartner: string
  logisticsNo: string
  waybillState: string
  returnTime: string
  applyTime: string
  allotTime: string
  directShip: string
  directReceive: string
  borrowTime: string
}

interface LocalPart {
  statusName: string
  relationId: string
  incidentId: string
  isHasReceivePart: ServerCode
  isHasSendPart: ServerCode
  showEditBtn: Flag
  showSignBtn: Flag
  showNoReturnBtn: Flag
  showBackBtn: Flag
  receivePart: Partial<ReceivePart> | ''
  sendPart: Partial<SendPart> | ''
  exchangeUseType: ServerCode
  /** The barcode of the unit that was taken off the device. */
  returnBarCode: string
  exchangePartImgList: SysFile[] | ''
  /** Why the part is not returned, or the description of its fault. */
  noBackReason: string
}

export interface ReceivePart {
  id: string
  borrowPartId: string
  createDate: string
  partsName: string
  partsCode: string
  partsBarCode: string
  storeName: string
  partSendTime: string
  logisticsName: string
  invoiceNo: string
  /** Accepted in place of `invoiceNo`. */
  logisticsNo: string
  statusDescribe: string
  mobile: string
  partsReceiveTime: string
  /** Accepted in place of `partsReceiveTime`. */
  signingBackTime: string
  backTime: string
  exchangeUseType: ServerCode
  exchangeUseTypeName: string
  noBackReason: string
  markFlag: ServerCode
  isBarcode: ServerCode
  projectId: string
  partsSystemId: string
  receiveBarcode: string
}

export interface SendPart {
  partsName: string
  partsCode: string
  barCode: string
  mobile: string
  logisticsName: string
  logisticsNo: string
  statusDescribe: string
  signingBackTime: string
  partsReturnTypeName: string
}

export const kindOf = ({ isLocalParts }: PartDetailRecord): PartKind | undefined =>
  ([1, 2, 3, 4] as const).find((kind) => is(isLocalParts, kind))

/** Whether the forms require a barcode: always for a pre-positioned part, by project for a local one. */
export const barcodeSwitchOf = (detail: PartDetailRecord): ServerCode =>
  is(detail.isLocalParts, 2) ? detail.isOpenPartsSn : Number(is(detail.isLocalParts, 3))

/**
 * The message that explains why a part can't be returned or kept yet. Fields missing from the
 * answer are not checked.
 */
export function validateReturnable({ exchangeUseType, receivePart }: PartEntry) {
  const receipt = receivePart || {}
  if (!isOn(exchangeUseType)) return '请先标记换件使用类型'
  if (receipt.logisticsName === '') return '收件物流商不能为空'
  if (receipt.logisticsNo === '' && receipt.invoiceNo === '') return '收件物流单不能为空'
  const isUnsigned = receipt.signingBackTime === '' && receipt.partsReceiveTime === ''
  return isUnsigned ? '收件签收时间不能为空' : undefined
}

/** The two halves of a platform part in the history, and their common header. */
export function platformHistoryOf(entries: readonly PartEntry[]) {
  const good = entries.findLast(({ partsType }) => is(partsType, 1))
  const faulty = entries.findLast(({ partsType }) => is(partsType, 2))
  const header: PartEntry = {
    projectShortName: good?.projectShortName || faulty?.projectShortName || '',
    incidentCode: good?.incidentCode || faulty?.incidentCode || '',
    partsApplyPerson: good?.partsApplyPerson || faulty?.partsApplyPerson || '',
  }
  return { good, faulty, header }
}
