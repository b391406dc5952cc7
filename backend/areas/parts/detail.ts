/*
 * Answers the detail request for one part line and supplies the time, delivery and return values
 * that the order's own parts list shows too. The line is looked up among the user's orders, then
 * its kind decides the shape: a station part gives a good and a faulty entry, the other kinds give
 * one entry with receipt, return and buttons. States and button flags are worked out from the line
 * on each request, so they follow whatever the other routes have changed on it.
 */
import { partsDetail } from '@/data/parts/endpoints'
import type { PartEntry, ReceivePart, SendPart } from '@/data/parts/partDetail'
import { handle, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import { sysFileOf } from '../files/files'
import { type Incident } from '../incident/records'
import { partsRulesOf } from './catalogue'
import {
  borrowStateOf,
  entryNameOf,
  findLine,
  isKept,
  receiptIdOf,
  returnTypeOf,
  returnedBarcodeOf,
  shipperNameOf,
  stageOf,
  stateNameOf,
  type PartLine,
} from './lines'
import { storeNameOf } from './stock'

export const detailRoute = handle(partsDetail, (call) => {
  // Throws a refusal when the id belongs to no order of this user, so the code below can rely on
  // having a line.
  const { incident, line } = findLine(call, call.fields.partsId)
  const { shortName, requiresBarcode } = partsRulesOf(incident.project)
  const header = {
    projectShortName: shortName,
    incidentCode: incident.code,
    partsApplyPerson: call.user.name,
  }
  const entries =
    line.kind === 1 ? stationEntriesOf(call, line) : [localEntryOf(call, incident, line)]
  // `isLocalParts` carries the kind from 1 to 4, not a yes or no. The header is spread last and is
  // the same for every entry.
  return {
    isLocalParts: line.kind,
    isOpenPartsSn: requiresBarcode ? 1 : 0,
    partsList: entries.map((entry) => ({ ...entry, ...header })),
  }
})

type Entry = Sent<Partial<PartEntry>>

/** The time of a warehouse step, `hours` after the line was applied for. */
export const after = ({ applied }: PartLine, hours: number) =>
  timeText(new Date(applied.getTime() + hours * 3_600_000))

/**
 * The receipt date outranks the shipment, so a line received without shipping data still counts as
 * signed for. With neither, the state is null.
 */
export const deliveryStateOf = ({ delivery, received }: PartLine): string | null =>
  received ? '已签收' : delivery ? '运输中' : null

/** The to-receive page gets the good part, the to-return page the faulty one, the history both. */
function stationEntriesOf(call: Call<{ partsType: string }>, line: PartLine): Entry[] {
  const { material, delivery, received, back } = line
  const part = { partsName: material.name, partsCode: material.code }
  // The warehouse times exist only once there is a delivery. They are computed from `applied`: an
  // application at 9:00 shows allotment at 9:30 and shipping at 11:00.
  const good = {
    ...part,
    partsType: 1,
    partsBarCode: line.barcode,
    borrowStateName: borrowStateOf(line).borrowStateName,
    partPrice: 0,
    logisticsPartner: shipperNameOf(call, delivery),
    logisticsNo: delivery?.logisticsNo,
    waybillState: deliveryStateOf(line),
    applyTime: timeText(line.applied),
    allotTime: delivery && after(line, 0.5),
    directShip: delivery && after(line, 2),
    directReceive: timeText(received),
    borrowTime: timeText(received),
  }
  const faulty = {
    ...part,
    partsType: '2',
    partsBarCode: line.use?.returnBarcode,
    returnStateName: back ? '已归还' : '待归还',
    returnTime: timeText(back?.sent),
  }
  // '1' picks the good part and '2' the faulty one. Any other value misses the lookup and gets
  // both.
  return { 1: [good], 2: [faulty] }[call.fields.partsType] ?? [good, faulty]
}

function localEntryOf(call: Call, incident: Incident, line: PartLine): Entry {
  const { use, back } = line
  const stage = stageOf(line)
  // Stage 1 waits for a return, and stage 2 has been sent back or is kept. Stages 0 and 3 lie
  // outside because the part has not arrived or is written off.
  const isOpen = stage === 1 || stage === 2
  // The flags follow the stage. A received local line without a return can be edited, sent back or
  // declared as kept. Once sent back it loses `showBackBtn` and gains `showSignBtn` until the
  // warehouse signs. A kept line can still be sent back, and a written-off one offers no button at
  // all.
  return {
    statusName: stateNameOf(line),
    relationId: line.id,
    incidentId: incident.id,
    isHasReceivePart: 1,
    isHasSendPart: back ? 1 : 0,
    showEditBtn: stage < 3 && line.kind !== 4,
    showSignBtn: stage === 0 || (isOpen && back !== undefined && !back.signed),
    showNoReturnBtn: isOpen && !isKept(line),
    showBackBtn: isOpen && !back,
    receivePart: receiptOf(call, incident, line),
    sendPart: sendPartOf(call, line),
    exchangeUseType: use?.type ?? null,
    returnBarCode: use?.returnBarcode ?? null,
    exchangePartImgList: use?.photoIds.map((id) => sysFileOf(call.world.files.find(id), call)),
    noBackReason: line.noReturnReason ?? use?.desc ?? null,
  }
}

function receiptOf(call: Call, { project }: Incident, line: PartLine): Sent<ReceivePart> {
  const { material, delivery, use } = line
  // Both ids are the receipt's own id, not the line's, because the routes that change a receipt
  // compare against that form. The shipping number travels in `invoiceNo`, and `logisticsNo` stays
  // null here.
  return {
    id: receiptIdOf(line),
    borrowPartId: receiptIdOf(line),
    createDate: timeText(line.applied),
    partsName: material.name,
    partsCode: material.code,
    partsBarCode: line.barcode,
    storeName: line.fromStock ? '个人库存' : storeNameOf(project),
    partSendTime: delivery ? after(line, 2) : null,
    logisticsName: shipperNameOf(call, delivery),
    invoiceNo: delivery?.logisticsNo ?? null,
    logisticsNo: null,
    statusDescribe: deliveryStateOf(line),
    mobile: delivery?.mobile ?? null,
    partsReceiveTime: timeText(line.received),
    signingBackTime: null,
    backTime: timeText(line.back?.sent),
    exchangeUseType: use?.type ?? null,
    exchangeUseTypeName: entryNameOf(call, 'part_exchange_use_type', use?.type),
    noBackReason: use?.desc ?? null,
    markFlag: line.kind,
    isBarcode: Number(material.isBarcode),
    projectId: project.id,
    partsSystemId: material.id,
    receiveBarcode: line.shippedBarcode,
  }
}

export function sendPartOf(call: Call, line: PartLine): Sent<SendPart> | null {
  const { material, back } = line
  if (!back) return null
  // What the return form declared outranks the catalogue, as the unit sent back may differ from
  // the one received. A batch return declares nothing and uses the line's material.
  const { name, code } = back.declared ?? material
  return {
    partsName: name,
    partsCode: code,
    barCode: returnedBarcodeOf(line),
    mobile: back.mobile,
    logisticsName: shipperNameOf(call, back),
    logisticsNo: back.logisticsNo,
    statusDescribe: back.signed ? '已签收' : '运输中',
    signingBackTime: timeText(back.signed),
    partsReturnTypeName: returnTypeOf(line).name,
  }
}
