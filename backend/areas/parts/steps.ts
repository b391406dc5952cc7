/*
 * Moves part lines from one stage to the next: quality and receipt at stage 0, the use type after
 * receipt, the return at stage 1. The batch handlers get their lines from `linesAt`, which refuses
 * the whole request when one line doesn't fit, and change them afterwards. Personal-stock lines
 * (kind 4) and local ones (kinds 2 and 3) have separate endpoints. The stage isn't stored, so
 * setting fields such as `received`, `use` or `back` is what moves a line on.
 */
import { readDate } from '@/core/values/dates'
import { isMobile } from '@/core/values/mobile'
import * as api from '@/data/parts/endpoints'
import type { ReturnPhotoTemplate, SlotFields } from '@/data/parts/photoTemplate'
import { splitIds } from '../../../src/core/values'
import { handle, Refusal, type Call } from '../../api'
import type { Project } from '../incident/process'
import { partsRulesOf } from './catalogue'
import {
  deliveryIdOf,
  findLine,
  stageOf,
  type IdOf,
  type PartLine,
  type PartReturn,
  type Shipment,
} from './lines'
import { bookUnit, projectOf } from './stock'

/** The steps of a part line: receiving it, marking its use, returning it. */
export const stepRoutes = [
  handle(api.myMarkQuality, (call) => {
    // The two personal-stock handlers before receipt identify lines by delivery id, hence
    // `deliveryIdOf`. The quality can be marked just while the line is at stage 0, and "1" means
    // DOA.
    for (const line of linesAt(call, [call.fields.id], 0, 'personal', deliveryIdOf)) {
      line.doa = call.fields.qualityState === '1'
    }
  }),

  handle(api.myReceiver, (call) => {
    const lines = linesAt(call, call.fields.list, 0, 'personal', deliveryIdOf)
    for (const line of lines) line.received = new Date()
  }),

  handle(api.editShippingInfoBatch, (call) => {
    const { partsId, shippingDeler, invoiceNo, mobile } = call.fields
    // Incomplete shipping details are refused here, before any line is touched. Each line then
    // gets its own copy, so a change to one delivery doesn't reach the others.
    const delivery = shipmentOf(shippingDeler, invoiceNo, mobile)
    for (const line of linesAt(call, splitIds(partsId), 0, 'local')) line.delivery = { ...delivery }
  }),

  handle(api.editPartsReceiveTimeBatch, (call) => {
    const received = readDate(call.fields.partsReceiveTime)
    if (!received) throw new Refusal('请选择签收时间')
    const lines = linesAt(call, splitIds(call.fields.partsId), 0, 'local')
    for (const line of lines) line.received = received
  }),

  handle(api.editExchangeUseType, (call) => {
    const { fields } = call
    const { incident, line } = findLine(call, fields.partsId)
    // The type arrives as text, so "2" is matched to the number 2. A value outside 1 to 4 gives
    // undefined and is refused.
    const type = ([1, 2, 3, 4] as const).find((one) => String(one) === fields.exchangeUseType)
    if (!type || incident.id !== fields.incidentId) throw new Refusal('参数错误')
    if (stageOf(line) === 0) throw new Refusal('请先签收备件')
    // The use can be changed again until the part is sent back or written off. After that the
    // return was already made under the old type.
    if (line.back || stageOf(line) === 3) throw new Refusal('备件已退返或已核销，不能修改使用类型')
    // A part marked as DOA accepts use type 3 and no other.
    if (line.doa && type !== 3) throw new Refusal('DOA 备件只能标记为到货即损')
    // The photos are looked up before `bookUnit`, which swaps barcodes at once. In this order a
    // failing lookup leaves the stock as it was.
    const photoIds = fileIdsOf(call, fields.exchangePartImg)
    // For a barcoded personal-stock part the user names the unit that was really used. If that
    // barcode can't be booked, the refusal comes before the use is set.
    if (line.kind === 4 && line.material.isBarcode) bookUnit(call, line, fields.borrowBarCode)
    line.use = { type, desc: fields.desc, returnBarcode: fields.returnBarCode, photoIds }
  }),

  handle(api.getProConfig, (call) => ({
    data: templateOf(call, projectOf(call.fields.projectId)),
  })),

  handle(api.savePartsReturnInfoBatch, (call) => {
    const { fields } = call
    sendBack(call, linesAt(call, splitIds(fields.partsId), 1, 'local'), {
      ...shipmentOf(fields.logisticsId, fields.logisticsNo, fields.mobile),
      signed: readDate(fields.signatureTime),
      fileIds: fileIdsOf(call, fields.sysFileId),
    })
  }),

  handle(api.batchReturnByIncident, (call) => {
    // Personal-stock returns carry neither a signature time nor files, so `signed` stays unset and
    // `fileIds` is empty.
    const { applyRelationIdsStr, logisticsId, logisticsNo, consignerMobile } = call.fields
    sendBack(call, linesAt(call, splitIds(applyRelationIdsStr), 1, 'personal'), {
      ...shipmentOf(String(logisticsId), logisticsNo, consignerMobile),
      fileIds: [],
    })
  }),
]

/** The user's lines with these ids. Refuses the request if any is of another kind or stage. */
function linesAt(
  call: Call,
  ids: string[],
  stage: 0 | 1,
  kind: 'personal' | 'local',
  idOf?: IdOf,
): PartLine[] {
  // Looks up the full set of lines before checking them, and the caller changes nothing until this
  // returns. Repeating a step is refused too, because the first time moved the line to another
  // stage.
  const lines = ids.map((id) => findLine(call, id, idOf).line)
  const kinds = kind === 'personal' ? [4] : [2, 3]
  if (!lines.length) throw new Refusal('请选择备件')
  if (lines.some((line) => stageOf(line) !== stage || !kinds.includes(line.kind))) {
    throw new Refusal('备件状态已变化，请刷新后再操作')
  }
  return lines
}

export function shipmentOf(logisticsId: string, logisticsNo: string, mobile: string): Shipment {
  if (!logisticsId || !logisticsNo || !isMobile(mobile)) throw new Refusal('物流信息不完整')
  return { logisticsId, logisticsNo, mobile }
}

const fileIdsOf = ({ world }: Call, ids: string) =>
  splitIds(ids).map((id) => world.files.find(id).id)

export function sendBack(
  { fields }: Call<SlotFields>,
  lines: PartLine[],
  back: Omit<PartReturn, 'sent' | 'slotPhotoIds'>,
): void {
  // The position in this array is the slot number: `tfzp1` fills slot 0, `tfzp2` slot 1 and
  // `tfzp3` slot 2, in line with the project's `photoSlots`.
  const slotPhotoIds = [fields.tfzp1, fields.tfzp2, fields.tfzp3]
  // The lines are checked in a loop of their own, so that a refusal for the last one doesn't leave
  // earlier ones already sent back. The use is checked before the photos. If slot 1 is required
  // and `tfzp2` is empty, the refusal names that slot.
  for (const { use, material } of lines) {
    if (!use) throw new Refusal('请先标记换件使用类型')
    const { photoSlots = [] } = partsRulesOf(projectOf(material.projectId))
    const empty = photoSlots.find(({ required }, slot) => required && !slotPhotoIds[slot])
    if (empty) throw new Refusal(`请上传${empty.name}`)
  }
  for (const line of lines) line.back = { ...back, slotPhotoIds, sent: new Date() }
}

/** A project's return template. Its first slot has a sample photo. */
export function templateOf({ world }: Pick<Call, 'world'>, project: Project): ReturnPhotoTemplate {
  // A project without photo slots gets no sample photo and "0" as its description flag, though its
  // return note is still passed on.
  const { photoSlots, returnNote } = partsRulesOf(project)
  const template: ReturnPhotoTemplate = {
    isPartReturnDesc: photoSlots ? '1' : '0',
    partReturnDesc: returnNote,
    tfmbzp1: photoSlots && world.parts.samplePhotoId,
  }
  // The app expects numbered fields for three slots, so missing ones are filled in as switched
  // off. With a single required slot, `tfmbqy1` is "1" and `tfmbbt1` is 1, while slots 2 and 3 get
  // "0", 0 and an empty name.
  for (const slot of [1, 2, 3] as const) {
    const given = photoSlots?.[slot - 1]
    template[`tfmbqy${slot}`] = given ? '1' : '0'
    template[`tfmbbt${slot}`] = given?.required ? 1 : 0
    template[`tfmbmc${slot}`] = given?.name ?? ''
  }
  return template
}
