import { is, type Received, type ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'

/** A switch that may also arrive as a boolean. */
export type Flag = ServerCode | boolean

/** A work order in one of the pending lists, with its part lines in that list's state. */
export type PartsIncidentRow = Received<{
  incidentId: string
  incidentCode: string
  /** The client's own order number. */
  partyaNo: string
  projectId: string
  projectName: string
  visitAddress: string
  /** User name of the order's current handler. */
  currentPerson: string
  partsReturnExplain: string
  izContainsLocalPart: Flag
  /** The order has personal-stock parts to receive. */
  izContainsNewPart: Flag
  /** 1: the order has a tag sheet for failed parts. */
  isNeedGqddy: ServerCode
  /** The return attachments. */
  sysFileList: SysFile[]
  partsVoList: PartRecord[]
}>

export interface PartRecord {
  partsId: string
  relationId: string
  partsName: string
  partsCode: string
  partsState: string
  /** 4 personal stock, 3 pre-positioned, any other local. */
  markFlag: ServerCode
  isBarcode: ServerCode
  partsBarCode: string
  /** The barcode recorded at shipping. */
  receiveBarcode: string
  /** The barcode of the unit that was taken off the device. */
  returnBarcode: string
  /** The part's id in the catalogue. */
  partsSystemId: string
  partsBaseId: string
  projectId: string
  /** 1: an exchange requires the barcode of the removed unit. */
  isOpenPartsSn: ServerCode
  exchangeUseType: ServerCode
  /** 1: the use type may be chosen on the to-return list. */
  izCanExchange: ServerCode
  /** 1: the part arrived damaged. */
  isShDoa: ServerCode
  /** 0: the part has not gone back. */
  isBack: ServerCode
  deliveryDetailId: string
  /** 0 or empty: good. 1: dead on arrival. */
  qualitystate?: ServerCode
  /** Ticked in a batch pop-up. */
  izChecked?: Flag
}

/** A part that was ticked in a batch pop-up, with its order. */
export type ChosenPart = PartRecord & Pick<PartsIncidentRow, 'incidentId' | 'incidentCode'>

export const isPersonalStock = ({ markFlag }: { markFlag?: ServerCode }): boolean => is(markFlag, 4)

export const kindLabelOf = (part: { markFlag?: ServerCode }): string =>
  isPersonalStock(part) ? '个人库存备件' : '本地备件'

/** The write-off state of a receipt or a return. */
export const disStateName = (disState: ServerCode | undefined): string =>
  is(disState, 1) ? '已核销' : '未核销'

/** The value of a read-only row: "无" when it is empty or 0. */
export const orNone = (value: ServerCode | undefined): string => String(value || '无')

/** The record that uploads from the parts screens are attached to: the order, if there is one. */
export const partsUploadOf = ({ incidentId = '', incidentCode = '' } = {}) => ({
  incidentId,
  incidentCode,
  moduleName: 'PARTS',
})
