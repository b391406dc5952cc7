/*
 * Handles the exchange of a faulty part for a good one from a station's stock: register the faulty
 * part, look up what is free, apply, and possibly cancel. A `Registration` points to the good
 * part's `PartLine`, which is also put among the order's `partLines`. Cancelling removes it from
 * the order but leaves the pointer, and that difference is how `goodPartOf` recognises a cancelled
 * application. Free counts are worked out from the orders' lines, so there is no counter to keep
 * in step.
 */
import { randomUUID } from 'node:crypto'
import * as api from '@/data/parts/order/endpoints'
import type { GoodPart, PartsApplyRelation } from '@/data/parts/order/records'
import { handle, page, Refusal, type Call, type Sent } from '../../../api'
import { timeText } from '../../../time'
import { type Incident } from '../../incident/records'
import { stations } from '../../incident/stations'
import { catalogue, materials, type Material } from '../catalogue'
import { after, deliveryStateOf } from '../detail'
import {
  addLine,
  borrowStateOf,
  ownOrderOf,
  receiptIdOf,
  shipperNameOf,
  type PartLine,
} from '../lines'
import { newBarcode, projectOf } from '../stock'

/** A faulty part that was taken off a device. */
export interface Registration {
  id: string
  incidentId: string
  code: string
  name: string
  barcode: string
  remarks: string
  user: string
  created: Date
  /** The good part. Once its application is cancelled, it is no longer among the order's lines. */
  line?: PartLine
}

/** A station's stock, including the units that are currently lent. */
const stationStock: { material: Material; count: number; price: number; replaces?: Material }[] = [
  { material: materials.disk, count: 8, price: 1680 },
  { material: materials.largeDisk, count: 2, price: 2150, replaces: materials.disk },
  { material: materials.fan, count: 2, price: 360 },
]

const stockOf = (code: string) => stationStock.find(({ material }) => material.code === code)

/**
 * Subtracts the lent units from the station's count. A line holds a unit while it is a station
 * part (kind 1), isn't shipped directly and hasn't been sent back, so two fans on loan out of a
 * count of 2 leave 0. Lines can be added without a stock check, as the seeds do, hence the lower
 * limit of 0. A code that isn't stocked also gives 0.
 */
function freeCountOf({ world }: Call, code: string): number {
  const lent = world.incidents.list
    .flatMap(({ partLines }) => partLines)
    .filter(({ kind, direct, back }) => kind === 1 && !direct && !back)
    .filter(({ material }) => material.code === code)
  return Math.max(0, (stockOf(code)?.count ?? 0) - lent.length)
}

/**
 * Resolves the order through `ownOrderOf` as well, so a registration id alone isn't enough to
 * reach the registration of an order that this check refuses.
 */
function findRegistration(call: Call<{ partsApplyId: string }>) {
  const { registrations } = call.world.orderParts
  const registration = registrations.find(({ id }) => id === call.fields.partsApplyId)
  if (!registration) throw new Refusal('坏件登记不存在')
  return { registration, incident: ownOrderOf(call, registration.incidentId) }
}

export const findMaterial = (projectId: string, code: string) =>
  catalogue.find((one) => one.projectId === projectId && one.code === code)

export const stationRoutes = [
  handle(api.getPartsName, ({ fields }) => {
    const material = findMaterial(fields.projectId, fields.partsCode)
    return { partsReturn: material ? [{ partsName: material.name }] : null }
  }),

  handle(api.saveOldMaterial, (call) => {
    const { incidentId, partsCode: code, partsName, barCode: barcode, remarks } = call.fields
    const { project } = ownOrderOf(call, incidentId)
    if (!code) throw new Refusal('坏件编码不能为空')
    const id = randomUUID()
    // An empty name from the form falls back to the catalogue's name for that code in the order's
    // project, and to "" when the code is unknown there.
    const name = partsName || (findMaterial(project.id, code)?.name ?? '')
    const registered = { user: call.user.name, created: new Date() }
    const registration = { id, incidentId, code, name, barcode, remarks, ...registered }
    call.world.orderParts.registrations.push(registration)
    return { partsReturn: { partsApplyId: id } }
  }),

  handle(api.deleteReturn, (call) => {
    const { registration } = findRegistration(call)
    // A cancelled application still blocks deletion, because `cancelApply` leaves `line` set.
    if (registration.line) throw new Refusal('已申请好件，不能删除')
    const { registrations } = call.world.orderParts
    registrations.splice(registrations.indexOf(registration), 1)
  }),

  handle(api.findPartsQuantity, (call) => {
    const { projectId, partsCode, stationId, pageNo, pageSize } = call.fields
    const station = stations.find(({ code }) => code === stationId)
    // Finds the part itself and the parts that can replace it. A search for the code of `disk` can
    // return `disk` with `hasReplace` "0" and `largeDisk` with "1", while a search for `largeDisk`
    // returns just that one.
    const found = stationStock
      .filter(({ material }) => material.projectId === projectId)
      .filter(({ material, replaces }) => [material.code, replaces?.code].includes(partsCode))
      .map(({ material: { name, code }, price }) => ({
        name,
        code,
        productLineName: projectOf(projectId).name,
        frees: freeCountOf(call, code),
        hasReplace: code === partsCode ? '0' : '1',
        stationId,
        invName: station ? `${station.name}备件库` : null,
        userPriceStr: price.toFixed(2),
      }))
    // With three parts found and a page size of 2, page 1 has a next page (2 < 3) and page 2 has
    // none (4 < 3 is false).
    return { ...page(call, found), hasNext: Number(pageNo) * Number(pageSize) < found.length }
  }),

  handle(api.partApply, (call) => {
    const { registration, incident } = findRegistration(call)
    // An unstocked code leaves `material` undefined, which is refused below with the same message
    // as a part whose units are all lent.
    const { material } = stockOf(call.fields.newPartCode) ?? {}
    if (registration.line) throw new Refusal('该坏件已申请过好件')
    if (!material || !freeCountOf(call, material.code)) throw new Refusal('库存不足，无法申请')
    // The same object goes into the order and the registration. `cancelApply` and `goodPartOf`
    // compare by identity, so storing a copy would break both.
    registration.line = addLine(incident, 1, material, { barcode: newBarcode() })
    return { count: '申请已提交，请等待库房分配' }
  }),

  handle(api.cancelApply, (call) => {
    const { registration, incident } = findRegistration(call)
    const line = incident.partLines.find((one) => receiptIdOf(one) === call.fields.partsBorrowId)
    // The line has to be the one that belongs to this registration, not just some line of the
    // order. Checking `!line` first also keeps a registration without a line from matching a
    // receipt id that wasn't found.
    if (!line || line !== registration.line) throw new Refusal('申请不存在或已撤销')
    if (line.delivery || line.direct) throw new Refusal('好件已发货，不能取消')
    // Taking the line off the order frees the unit, since `freeCountOf` looks at the orders'
    // lines. `registration.line` stays, so the application can still be listed as cancelled.
    incident.partLines.splice(incident.partLines.indexOf(line), 1)
  }),
]

/**
 * The state name goes by the furthest step: a line that was sent back counts as returned even
 * though it is also received. `partsBorrows` stays null until a good part is applied for.
 */
export const applyRelationsOf = (call: Call, incident: Incident): Sent<PartsApplyRelation>[] =>
  call.world.orderParts.registrations
    .filter(({ incidentId }) => incidentId === incident.id)
    .map(({ id, code, name, barcode, remarks, user, created, line }) => ({
      id,
      partsReturn: {
        id: `bad-${id}`,
        partsCode: code,
        partsName: name,
        barCode: barcode,
        remarks,
        createUser: user,
        createDate: timeText(created),
        returnTime: timeText(line?.back?.sent),
        returnStateName: line?.back ? '已归还' : line?.received ? '待归还' : '已登记',
      },
      partsBorrows: line ? goodPartOf(call, incident, line) : null,
    }))

const directStateNames = { 1: '直发待发货', 2: '直发运输中', 3: '直发已收货' }

function goodPartOf(call: Call, incident: Incident, line: PartLine): Sent<GoodPart> {
  const { material, direct, delivery, received } = line
  const isCancelled = !incident.partLines.includes(line)
  // Allotment and shipping have no stored times. Both are derived from the line by `after`, and
  // stay null until there is a delivery.
  const allotted = delivery ? after(line, 0.5) : null
  const shipped = delivery ? after(line, 2) : null
  // Station and direct shipments use separate sets of fields. For a direct line `allotTime` is
  // null and `directBegin` holds the time, and for a station line it is the other way round.
  const ifStation = <Value>(value: Value) => (direct ? null : value)
  const ifDirect = <Value>(value: Value) => (direct ? value : null)
  // Receipt is tested before delivery because a received line normally has both: delivered and
  // received gives 3, delivered alone gives 2, neither gives 1.
  const directState = received ? 3 : delivery ? 2 : 1
  return {
    id: receiptIdOf(line),
    partsName: material.name,
    partsCode: material.code,
    partsBarCode: line.barcode,
    partPrice: stockOf(material.code)?.price ?? 0,
    shippingDeler: shipperNameOf(call, delivery),
    invoiceNo: delivery?.logisticsNo ?? null,
    waybillState: deliveryStateOf(line),
    applyTime: timeText(line.applied),
    allotTime: ifStation(allotted),
    partsSendTime: ifStation(shipped),
    partsReceiveTime: ifStation(timeText(received)),
    borrowTime: timeText(received),
    returnTime: null,
    isDirect: direct ? '1' : 0,
    directState: ifDirect(directState),
    directStateName: ifDirect(directStateNames[directState]),
    directBegin: ifDirect(allotted),
    directShip: ifDirect(shipped),
    directReceive: ifDirect(timeText(received)),
    ...(isCancelled ? { borrowState: 10, borrowStateName: '申请已取消' } : borrowStateOf(line)),
  }
}
