import { is, type ServerCode } from '@/core/values'
import { shownAmount } from '@/core/values/money'
import type { PartEntry } from '@/data/parts/partDetail'
import type { PendingList } from '@/data/parts/pendingLists'
import { orNone } from '@/data/parts/records'

/** A row of an `InfoList`; `false` leaves it out. */
type Row = [label: string, value?: ServerCode] | false

/** Shows "无" for each empty value. */
const filled = (...rows: Row[]): Row[] => rows.map((row) => row && [row[0], orNone(row[1])])

export const orderRowsOf = (entry: PartEntry): Row[] => [
  ['项目名称：', entry.projectShortName],
  ['工单编号：', entry.incidentCode],
  ['申请人：', entry.partsApplyPerson],
]

// Platform parts

type Platform = Partial<PartEntry>

export const platformPartRowsOf = (part: Platform, state: 'borrowStateName' | 'returnStateName') =>
  filled(
    ['备件名称', part.partsName],
    ['备件状态', part[state]],
    ['备件编码', part.partsCode],
    ['备件条码', part.partsBarCode],
  )

export const platformOrderRowsOf = (part: Platform) =>
  filled(
    ['项目名称', part.projectShortName],
    ['工单编号', part.incidentCode],
    ['申请人', part.partsApplyPerson],
  )

export const platformDeliveryRowsOf = (part: Platform) =>
  filled(
    ['用户价格', shownAmount(part.partPrice)],
    ['物流商', part.logisticsPartner],
    ['物流单号', part.logisticsNo],
    ['物流状态', part.waybillState],
  )

export const platformReturnRowsOf = (part: Platform) => filled(['归还时间', part.returnTime])

// Local, pre-positioned and personal-stock parts. `list` is the list that shows the part.

export function receiptRowsOf({ receivePart }: PartEntry, isPersonal: boolean, list: PendingList) {
  const receipt = receivePart || {}
  const reason = is(receipt.exchangeUseType, 4) ? `(${receipt.noBackReason ?? ''})` : ''
  return filled(
    isPersonal && ['【申请时间】', receipt.createDate],
    ['【备件名称】', receipt.partsName],
    ['【备件编码】', receipt.partsCode],
    ['【备件条码】', receipt.partsBarCode],
    isPersonal && list === 0 && ['【发货库房】', receipt.storeName],
    isPersonal && list === 0 && ['【发货时间】', receipt.partSendTime],
    ['【物流公司】', receipt.logisticsName],
    ['【物流单号】', receipt.invoiceNo],
    ['【物流状态】', receipt.statusDescribe],
    ['【手机号】', receipt.mobile],
    list > 0 && ['【签收时间】', receipt.partsReceiveTime],
    isPersonal && list > 1 && ['【退返时间】', receipt.backTime],
    isPersonal && list > 0 && ['【使用类型】', orNone(receipt.exchangeUseTypeName) + reason],
  )
}

export function sendRowsOf({ sendPart }: PartEntry, isPersonal: boolean, list: PendingList) {
  const sent = sendPart || {}
  return filled(
    ['【备件名称】', sent.partsName],
    ['【备件编码】', sent.partsCode],
    ['【备件条码】', sent.barCode],
    ['【手机号】', sent.mobile],
    ['【物流商】', sent.logisticsName],
    ['【物流单号】', sent.logisticsNo],
    ['【物流状态】', sent.statusDescribe],
    ['【签收时间】', sent.signingBackTime],
    isPersonal && list > 1 && ['【退返类型】', sent.partsReturnTypeName],
  )
}
