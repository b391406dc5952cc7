/*
 * Handles local and pre-positioned parts of a work order, from receipt through return or keeping
 * to write-off. A request first finds its line through `findOpenLine` or `findReceivedLine`, which
 * refuse before anything is changed, and then edits that line in place. No stage is stored:
 * `stageOf` derives it from the receipt, return, reason and write-off fields, so setting or
 * deleting one of them is what moves a line on or back. Pre-positioned units become ordinary lines
 * when they are taken.
 */
import { readDate } from '@/core/values/dates'
import * as api from '@/data/parts/order/endpoints'
import { handle, notFound, page, Refusal, type Call } from '../../../api'
import { timeText } from '../../../time'
import { type Incident } from '../../incident/records'
import { partsRulesOf, type Material } from '../catalogue'
import {
  addLine,
  findLine,
  ownOrderOf,
  receiptIdOf,
  returnIdOf,
  returnTypeOf,
  returnTypes,
  returnedBarcodeOf,
  stageOf,
  type IdOf,
  type PartLine,
} from '../lines'
import { sendBack, shipmentOf, templateOf } from '../steps'
import { matches } from '../stock'
import { hasReturnRecord, returnPhotosOf } from './localRelations'
import { findMaterial } from './stationParts'

/** A unit that a project keeps ready at a station. The part line that uses it takes over its id. */
export interface PrePositionedUnit {
  id: string
  material: Material
  sn: string
  stationCode: string
}

/** One of the user's local or pre-positioned lines that is not written off. */
function findOpenLine(call: Call, id: string, idOf?: IdOf) {
  // Without `idOf` the id is taken as the line's own, by the default in `findLine`. Station parts
  // and personal stock are refused because they have other routes.
  const found = findLine(call, id, idOf)
  if (![2, 3].includes(found.line.kind)) throw new Refusal('该备件不是本地备件')
  if (stageOf(found.line) === 3) throw new Refusal('备件已核销，不能修改')
  return found
}

function findReceivedLine(call: Call, id: string) {
  const found = findOpenLine(call, id)
  // A local line needs shipping data as well as a receipt date to leave stage 0, so a date alone
  // is still refused here unless the line is already returned or kept.
  if (stageOf(found.line) === 0) throw new Refusal('请先签收备件')
  return found
}

function checkReceipt(line: PartLine, id: string): void {
  // The request names both the line and its receipt. For line 'a1' only 'receipt-a1' passes, so
  // mixed-up ids change nothing.
  if (id !== receiptIdOf(line)) throw new Refusal('收件信息不存在')
}

function checkPart({ project }: Incident, part: Record<'partsCode' | 'partBarCode', string>) {
  if (!part.partsCode) throw new Refusal('物料编码不能为空')
  if (partsRulesOf(project).requiresBarcode && !part.partBarCode) {
    throw new Refusal('物料条码不能为空')
  }
}

const shippersOf = ({ world }: Call) => world.dictionaries.get('logistics_company') ?? []

function freeUnitsOf({ world }: Call): PrePositionedUnit[] {
  const lines = world.incidents.list.flatMap(({ partLines }) => partLines)
  // No unit has a "taken" flag. It counts as free while no line of any order bears its id, so
  // removing that line frees it again, whereas a write-off does not.
  return world.orderParts.prePositioned.filter(({ id }) => !lines.some((line) => line.id === id))
}

const receiptRoutes = [
  handle(api.toLocalBorrow, (call) => {
    const list = shippersOf(call)
    // Without a receipt id the form is for a new part and needs just the list of shippers.
    if (!call.fields.borrowId) return { list }
    const { id, kind, material, barcode, delivery, received } = findOpenLine(
      call,
      call.fields.borrowId,
      receiptIdOf,
    ).line
    return {
      list,
      relationId: id,
      partsBorrow: {
        markFlag: kind,
        partsName: material.name,
        partsCode: material.code,
        partsBarCode: barcode || null,
        shippingDeler: delivery ? Number(delivery.logisticsId) : null,
        invoiceNo: delivery?.logisticsNo ?? null,
        mobile: delivery?.mobile ?? null,
        partsReceiveTime: timeText(received) || null,
      },
    }
  }),

  handle(api.localBorrowSave, (call) => {
    const { fields } = call
    const { partsCode: code, partsName: name, partBarCode: barcode, invoiceNo } = fields
    const incident = ownOrderOf(call, fields.incidentId)
    checkPart(incident, fields)
    // The keys stay present even when their value is undefined. `Object.assign` copies those too,
    // so saving without a shipping number removes the earlier delivery instead of keeping it.
    const receipt = {
      barcode,
      shippedBarcode: barcode,
      delivery: invoiceNo ? shipmentOf(fields.shippingDeler, invoiceNo, fields.mobile) : undefined,
      received: readDate(fields.partsReceiveTime),
    }
    if (fields.borrowId) {
      const { line } = findOpenLine(call, fields.relationId)
      checkReceipt(line, fields.borrowId)
      // Clearing the date of a used part would let it fall back to stage 0, as if it had yet to
      // arrive.
      if (line.use && !receipt.received) throw new Refusal('已使用的备件须填写签收时间')
      Object.assign(line, receipt)
    } else {
      const projectId = incident.project.id
      // A code missing from the catalogue gets a material made on the spot, with an id in the
      // catalogue's form: 'X1' gives 'm-X1'. It counts as barcoded if a barcode was entered. The
      // typed name goes onto a copy, so the catalogue entry keeps its own.
      const unlisted = { id: `m-${code}`, projectId, code, isBarcode: Boolean(barcode) }
      addLine(incident, 2, { ...(findMaterial(projectId, code) ?? unlisted), name }, receipt)
    }
  }),

  handle(api.removeLocalBorrow, (call) => {
    const { incident, line } = findOpenLine(call, call.fields.relationId)
    checkReceipt(line, call.fields.borrowId)
    // The return belongs to the line and would vanish with it, so it has to be removed first.
    if (hasReturnRecord(line)) throw new Refusal('请先删除退返信息')
    incident.partLines.splice(incident.partLines.indexOf(line), 1)
  }),
]

const returnRoutes = [
  handle(api.toLocalReturn, (call) => {
    const { incident, line } = findOpenLine(call, call.fields.relationId)
    const { back } = line
    const { name, code } = back?.declared ?? line.material
    // The null defaults apply to missing slots only. Without a return all three are null, while an
    // empty slot of an existing return keeps its stored value.
    const [tfzp1 = null, tfzp2 = null, tfzp3 = null] = back?.slotPhotoIds ?? []
    const template = templateOf(call, incident.project)
    // The form also opens before there is a return. Barcode and type then follow from the part's
    // use: type 1 suggests the barcode of the exchanged unit, and type 2 suggests a good part.
    return {
      list: shippersOf(call),
      returnTypeList: returnTypes,
      parts: { ...template, partsReturnExplain: template.partReturnDesc },
      partsBorrow: { exchangeUseType: line.use?.type ?? null, partsBarCode: line.barcode },
      partsReturn: {
        id: returnIdOf(line),
        markFlag: line.kind,
        partsName: name,
        partsCode: code,
        barCode: returnedBarcodeOf(line),
        logisticsId: back?.logisticsId ?? null,
        logisticsNo: back?.logisticsNo ?? null,
        mobile: back?.mobile ?? null,
        signingBackTime: timeText(back?.signed) || null,
        partsReturnType: returnTypeOf(line).value,
        partsReturnTypeName: returnTypeOf(line).name,
        tfzp1,
        tfzp2,
        tfzp3,
        fileList: returnPhotosOf(call, line).map((file) => ({
          ...file,
          id: null,
          fileId: file.id,
        })),
      },
    }
  }),

  handle(api.localReturnSave, (call) => {
    const { fields } = call
    const { incident, line } = findReceivedLine(call, fields.relationId)
    const { partsCode: code, partsName: name, partBarCode: barcode, partsReturnType: type } = fields
    if (fields.returnId !== returnIdOf(line)) throw new Refusal('退返信息不存在')
    if (!returnTypes.some(({ value }) => value === type)) throw new Refusal('退返类型不正确')
    checkPart(incident, fields)
    // Read before `sendBack` puts a new return on the line. The old one supplies the attachments,
    // which this form does not send, and the time of the first sending.
    const former = line.back
    sendBack(call, [line], {
      ...shipmentOf(fields.logisticsId, fields.logisticsNo, fields.mobile),
      signed: readDate(fields.signingBackTime),
      fileIds: former?.fileIds ?? [],
      declared: { code, name, barcode, type },
    })
    // Editing a return must not make it look newly sent.
    if (former && line.back) line.back.sent = former.sent
    // A line is either sent back or kept for a reason. `localNoReturn` clears the opposite field
    // in the same way.
    delete line.noReturnReason
  }),

  handle(api.removeLocalReturn, (call) => {
    const { line } = findOpenLine(call, call.fields.relationId)
    // A stated reason for keeping the part counts as a return record as well, so this route undoes
    // either. A received line then waits for its return again, unless use type 4 keeps it.
    const isKnown = hasReturnRecord(line) && call.fields.borrowId === returnIdOf(line)
    if (!isKnown) throw new Refusal('退返信息不存在')
    delete line.back
    delete line.noReturnReason
  }),

  handle(api.localNoReturn, (call) => {
    const { line } = findReceivedLine(call, call.fields.partsApplyRelationId)
    checkReceipt(line, call.fields.borrowPartId)
    if (!line.use) throw new Refusal('请先标记换件使用类型')
    line.noReturnReason = call.fields.noBackReason
    // `isKept` is false while a return exists, so leaving it would still show the part as sent
    // back.
    delete line.back
  }),

  handle(api.localWriteOff, (call) => {
    const { line } = findReceivedLine(call, call.fields.partsApplyRelationId)
    checkReceipt(line, call.fields.borrowPartId)
    // `stageOf` tests only for undefined, so any remark ends the line. From then on `findOpenLine`
    // refuses it, which rules out further edits through these routes.
    line.writtenOff = call.fields.disRemark
  }),
]

const prePositionedRoutes = [
  handle(api.selectLocalPartsForPage, (call) => {
    const { projectId, stationCode, search } = call.fields
    const rows = freeUnitsOf(call)
      .filter((unit) => unit.material.projectId === projectId && unit.stationCode === stationCode)
      .filter(({ material, sn }) => matches(material, search) || sn.includes(search))
      .map(({ id, material: { name, code }, sn }) => ({ id, name, code, sn, statusName: '可用' }))
    return page(call, rows)
  }),

  handle(api.localPartsSubmit, (call) => {
    const incident = ownOrderOf(call, call.fields.incidentId)
    // All units are looked up before the first line is added, so one that is already taken leaves
    // the order unchanged.
    const units = call.fields.partsList.map(({ name, sn }) => {
      return freeUnitsOf(call).find((one) => one.sn === sn) ?? notFound(`${name}已被其他工单领用`)
    })
    // The given id replaces the random one from `addLine`, and this is what takes the unit off the
    // free list. The line starts at stage 0 and still has to be received.
    for (const { id, material, sn } of units) addLine(incident, 3, material, { id, barcode: sn })
  }),
]

export const localRoutes = [...receiptRoutes, ...returnRoutes, ...prePositionedRoutes]
