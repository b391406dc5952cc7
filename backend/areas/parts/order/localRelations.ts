/*
 * Turns a part line into the record that the order's parts list shows, with one half for the
 * receipt and one for the return. It only reads the line. The return half exists for parts sent
 * back and for parts declared as kept, and it shares its shipping fields with the detail page
 * through `sendPartOf`.
 */
import type { LocalPartRelation, LocalReceipt, LocalReturn } from '@/data/parts/order/records'
import type { Call, Sent } from '../../../api'
import { timeText } from '../../../time'
import { sysFileOf } from '../../files/files'
import { type Incident } from '../../incident/records'
import { partsRulesOf } from '../catalogue'
import { after, deliveryStateOf, sendPartOf } from '../detail'
import {
  receiptIdOf,
  returnIdOf,
  shipperNameOf,
  stageOf,
  stateNameOf,
  type PartLine,
} from '../lines'
import { storeNameOf } from '../stock'

/** A part that was declared as not returned also has a return record, which holds the reason. */
export const hasReturnRecord = ({ back, noReturnReason }: PartLine): boolean =>
  back !== undefined || noReturnReason !== undefined

/**
 * Template photos come first, then the other attachments. Empty slots are dropped before the file
 * lookup: slots 'a', '' and 'b' with file 'c' give a, b, c.
 */
export const returnPhotosOf = (call: Call, { back }: PartLine) =>
  [...(back?.slotPhotoIds ?? []), ...(back?.fileIds ?? [])]
    .filter(Boolean)
    .map((id) => sysFileOf(call.world.files.find(id), call))

export const localRelationOf = (
  call: Call,
  incident: Incident,
  line: PartLine,
): Sent<LocalPartRelation> => ({
  id: line.id,
  markFlag: line.kind,
  partsBorrows: receiptOf(call, incident, line),
  partsReturn: hasReturnRecord(line) ? returnOf(call, incident, line) : null,
})

/**
 * Spread into both halves, so receipt and return agree on the write-off.
 */
const writeOffOf = ({ writtenOff }: PartLine) => ({
  disState: writtenOff === undefined ? null : 1,
  disRemark: writtenOff ?? null,
})

function receiptOf(call: Call, incident: Incident, line: PartLine): Sent<LocalReceipt> {
  const { material, delivery, back } = line
  const stage = stageOf(line)
  // `isBack` is 1 with a return record, 2 while the part waits to be returned and 0 otherwise. A
  // part kept through use type 4 without a stated reason has no record and gets 0. The back button
  // looks at `back` alone, so a kept part can still be sent. The batch number takes the last six
  // characters of the shipping number: '1234567890' gives 'PC567890'.
  return {
    ...writeOffOf(line),
    id: receiptIdOf(line),
    markFlag: line.kind,
    incidentId: incident.id,
    incidentCode: incident.code,
    projectId: incident.project.id,
    partsSystemId: material.id,
    partsName: material.name,
    partsCode: material.code,
    isBarcode: Number(material.isBarcode),
    partsBarCode: line.barcode,
    receiveBarcode: line.shippedBarcode,
    exchangeUseType: line.use?.type ?? null,
    isShDoa: line.doa ? 1 : null,
    isBack: hasReturnRecord(line) ? 1 : stage === 1 ? 2 : 0,
    isBackState: stateNameOf(line),
    showBackBtn: Number((stage === 1 || stage === 2) && !back),
    showEditBtn: Number(stage < 3 && line.kind !== 4),
    shippingDelerName: shipperNameOf(call, delivery),
    invoiceNo: delivery?.logisticsNo ?? null,
    mobile: delivery?.mobile ?? null,
    statusDescribe: deliveryStateOf(line),
    batchNo: delivery ? `PC${delivery.logisticsNo.slice(-6)}` : null,
    applyTime: timeText(line.applied),
    partsSendTime: delivery ? after(line, 2) : null,
    partsReceiveTime: timeText(line.received),
    backTime: timeText(back?.sent),
  }
}

/**
 * Stands in when a part is kept and `sendPartOf` gives null, so the record has the same keys
 * either way.
 */
const noShipment = {
  partsName: null,
  partsCode: null,
  barCode: null,
  mobile: null,
  logisticsName: null,
  logisticsNo: null,
  statusDescribe: null,
  signingBackTime: null,
  partsReturnTypeName: null,
}

/**
 * Reached only when `hasReturnRecord` holds. `isBack` then tells the two cases apart: 1 for a part
 * sent back, 0 for one that is kept, whose reason is in `noBackReason` and whose file list is
 * null.
 */
const returnOf = (call: Call, { project }: Incident, line: PartLine): Sent<LocalReturn> => ({
  ...(sendPartOf(call, line) ?? noShipment),
  ...writeOffOf(line),
  id: returnIdOf(line),
  isBack: line.back ? 1 : 0,
  noBackReason: line.noReturnReason ?? null,
  storeName: storeNameOf(project),
  fileList: line.back ? returnPhotosOf(call, line) : null,
  isPartReturnDesc: partsRulesOf(project).photoSlots ? '1' : '0',
})
