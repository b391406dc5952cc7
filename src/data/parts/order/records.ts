import type { Received, ServerCode } from '@/core/values'
import type { DictEntry } from '../../dictionaries/records'
import type { SysFile } from '../../files/records'
import type { EngineerAddress } from '../../profile/records'
import type { ReturnPhotoTemplate } from '../photoTemplate'

/** The parts of one order, with the switches of its project. */
export type IncidentPartsInfo = Received<{
  /** 0 station parts, 2 local, 3 local with pre-positioned ones, 4 personal stock. */
  partsMode: ServerCode
  /** 1: barcodes are compulsory. */
  isOpenPartsSn: ServerCode
  isAddLocalParts: ServerCode
  isDeleteLocalParts: ServerCode
  partsApplyRelations: PartsApplyRelation[]
  partsLocalRelations: LocalPartRelation[]
}>

/** The delivery address of an order. */
export type OrderAddress = EngineerAddress & { addressId: string; receiver: string }

export type Texts<Names extends string> = Record<Names, string>
type Codes<Names extends string> = Record<Names, ServerCode>
type NamedPart = Texts<'id' | 'partsName' | 'partsCode'>

// Station parts

/** A registered faulty part, and the good part that was applied for against it. */
export type PartsApplyRelation = Received<{
  id: string
  partsReturn: BadPart
  partsBorrows: GoodPart
}>

export type BadPart = NamedPart &
  Texts<'barCode' | 'createDate' | 'createUser' | 'returnTime' | 'returnStateName' | 'remarks'>

export interface GoodPart
  extends
    NamedPart,
    Texts<'partsBarCode' | 'shippingDeler' | 'invoiceNo' | 'waybillState'>,
    Texts<'applyTime' | 'allotTime' | 'partsSendTime' | 'partsReceiveTime'>,
    Texts<'borrowTime' | 'returnTime' | 'borrowStateName'>,
    Texts<'directBegin' | 'directShip' | 'directReceive' | 'directStateName'> {
  partPrice: ServerCode
  /** 1: shipped directly, so the `direct…` times and state count in place of the station's. */
  isDirect: ServerCode
  directState: ServerCode
  /** 1 and 5 may be cancelled; 10 has been. */
  borrowState: ServerCode
}

export interface StationStockRow {
  name: string
  code: string
  productLineName: string
  /** The quantity in stock; empty when it is unknown. */
  frees: ServerCode
  /** 1: a substitute for the part that was asked for. */
  hasReplace: ServerCode
  stationId: string
  invName: string
  userPriceStr: string
}

// Local, pre-positioned and personal-stock parts

export type LocalPartRelation = Received<{
  id: string
  /** 4 personal stock, 3 pre-positioned, any other local. */
  markFlag: ServerCode
  partsBorrows: LocalReceipt
  partsReturn: LocalReturn
}>

/** What a receipt and a return both have. */
interface LocalShipment extends NamedPart, Texts<'statusDescribe' | 'mobile' | 'disRemark'> {
  /** 1: written off, with the remark `disRemark`. */
  disState: ServerCode
}

export interface LocalReceipt
  extends
    LocalShipment,
    Texts<'incidentId' | 'incidentCode' | 'projectId' | 'partsSystemId'>,
    Texts<'partsBarCode' | 'receiveBarcode' | 'shippingDelerName' | 'invoiceNo' | 'batchNo'>,
    Texts<'applyTime' | 'partsSendTime' | 'partsReceiveTime' | 'backTime' | 'isBackState'>,
    Codes<'markFlag' | 'isBarcode' | 'exchangeUseType' | 'isShDoa'>,
    Codes<'showBackBtn' | 'showEditBtn'> {
  /** 1 returned, 2 waiting to go back; 0 or empty: nothing to return. */
  isBack: ServerCode
}

export interface LocalReturn
  extends
    LocalShipment,
    Texts<'barCode' | 'partsReturnTypeName' | 'storeName'>,
    Texts<'logisticsName' | 'logisticsNo' | 'signingBackTime' | 'noBackReason'> {
  /** 0 or empty: the part is kept, for the reason `noBackReason`. */
  isBack: ServerCode
  fileList: SysFile[] | ''
  /** 1: the project asks for photos of a return. */
  isPartReturnDesc: ServerCode
}

export type PrePositionedPartRow = Texts<'name' | 'code' | 'statusName' | 'sn'>

export interface ReturnablePartRow
  extends
    Texts<'relationId' | 'partId' | 'incidentCode' | 'partCode' | 'partName'>,
    Texts<'projectShortname' | 'returnTypeName' | 'returnBarcode' | 'borrowBarcode'> {
  isBarcode: ServerCode
  /** 1: the faulty unit goes back. Otherwise the good one does. */
  returnType: ServerCode
}

// What the forms of local parts start with. The fields are next to `code`, not under `data`.

export type ShipperOption = DictEntry
export type ReturnTypeOption = DictEntry

export type LocalReceiptPrefill = Received<{
  list: ShipperOption[]
  relationId?: string
  partsBorrow?: Partial<
    Texts<
      'partsName' | 'partsCode' | 'partsBarCode' | 'invoiceNo' | 'mobile' | 'partsReceiveTime'
    > &
      Codes<'shippingDeler' | 'markFlag'>
  >
}>

export type LocalReturnPrefill = Received<{
  list: ShipperOption[]
  returnTypeList: ReturnTypeOption[]
  parts: ReturnPhotoTemplate & { partsReturnExplain?: string }
  partsBorrow: Partial<{ exchangeUseType: ServerCode; partsBarCode: string }>
  partsReturn: Partial<
    NamedPart &
      Texts<'barCode' | 'logisticsNo' | 'mobile' | 'signingBackTime' | 'partsReturnTypeName'> &
      Codes<'logisticsId' | 'markFlag' | 'partsReturnType'> &
      Texts<'tfzp1' | 'tfzp2' | 'tfzp3'> & { fileList: (SysFile & { fileId: string })[] }
  >
}>
