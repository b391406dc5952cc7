import { randomUUID } from 'node:crypto'
import type { LocalPartCode } from '@/data/incident/step/localParts'
import type { PartKind } from '@/data/parts/partDetail'
import type { PendingList } from '@/data/parts/pendingLists'
import type { UseType } from '@/data/parts/useTypes'
import { Refusal, type Call } from '../../api'
import type { Incident } from '../incident/records'
import type { Material } from './catalogue'

export interface Shipment {
  /** A value of the dictionary "logistics_company". */
  logisticsId: string
  logisticsNo: string
  mobile: string
}

export interface PartReturn extends Shipment {
  sent: Date
  /** When the warehouse signed for it. */
  signed?: Date
  /** The file ids of the template's three photo slots; "" for an empty slot. */
  slotPhotoIds: string[]
  fileIds: string[]
  /** What the return form of a single part adds. A batch return takes these from the line. */
  declared?: { code: string; name: string; barcode: string; type: string }
}

/** One unit of a part on a work order. */
export interface PartLine {
  /** The part's relation to its order. The lists of the parts tab call it `partsId`. */
  id: string
  /** 1 station part, 2 local, 3 pre-positioned, 4 personal stock. */
  kind: PartKind
  material: Material
  applied: Date
  barcode: string
  /** The barcode at shipping; marking the use may book another unit. */
  shippedBarcode: string
  /** Taken from the engineer's stock, not shipped by the warehouse. */
  fromStock?: boolean
  /** A station part that the central warehouse ships straight to the site. */
  direct?: boolean
  delivery?: Shipment
  received?: Date
  /** Marked dead on arrival. */
  doa?: boolean
  use?: { type: UseType; desc: string; returnBarcode: string; photoIds: string[] }
  back?: PartReturn
  /** Why a local part is kept although its use type asks for a return. */
  noReturnReason?: string
  /** The remark of the write-off, which ends the line. */
  writtenOff?: string
}

export function addLine(
  incident: Incident,
  kind: PartKind,
  material: Material,
  given: Partial<PartLine> = {},
): PartLine {
  const { barcode = '' } = given
  const line = { id: randomUUID(), kind, material, applied: new Date(), barcode, ...given }
  const added = { shippedBarcode: barcode, ...line }
  incident.partLines.push(added)
  return added
}

// The records that belong to a line have ids of their own, so that sending the wrong one is refused.
export const receiptIdOf = ({ id }: PartLine): string => `receipt-${id}`
export const deliveryIdOf = ({ id }: PartLine): string => `delivery-${id}`
export const returnIdOf = ({ id }: PartLine): string => `back-${id}`

export const isKept = (line: PartLine): boolean =>
  !line.back && (line.use?.type === 4 || line.noReturnReason !== undefined)

/** Which list of the parts tab shows the line. A local part needs its shipping data too. */
export function stageOf(line: PartLine): PendingList {
  if (line.writtenOff !== undefined) return 3
  if (line.back || isKept(line)) return 2
  return line.received && (line.delivery || line.kind === 4) ? 1 : 0
}

export function stateNameOf(line: PartLine): string {
  const names = ['待收货', '待退返', line.back ? '已退返' : '不归还', '已核销'] as const
  return names[stageOf(line)]
}

/** The barcode of the unit that goes back. */
export const returnedBarcodeOf = ({ back, use, barcode }: PartLine): string =>
  back?.declared?.barcode ?? (use?.type === 1 ? use.returnBarcode : barcode)

export const returnTypes = [
  { value: '1', name: '坏件退返' },
  { value: '2', name: '好件退返' },
] as const

/** The declared type of a return, else the one that follows from the part's use. */
export const returnTypeOf = ({ back, use }: PartLine) =>
  returnTypes.find(({ value }) => value === back?.declared?.type) ??
  returnTypes[use?.type === 2 ? 1 : 0]

/** The state of a station part's application. */
export function borrowStateOf({ direct, delivery, received, back }: PartLine) {
  if (back) return { borrowState: 8, borrowStateName: '已归还' }
  if (received) return { borrowState: 6, borrowStateName: '已借出' }
  // A direct shipment reports its progress in a state of its own.
  if (direct) return { borrowState: 1, borrowStateName: '已申请' }
  return delivery
    ? { borrowState: 3, borrowStateName: '已发货' }
    : { borrowState: 1, borrowStateName: '待分配' }
}

/** The lines that wait for the engineer: to be received or returned. */
export const openLinesOf = ({ partLines }: Incident): PartLine[] =>
  partLines.filter((line) => stageOf(line) < 2)

/** The first pending action on an order's parts. Station parts never block a step. */
export function pendingPartsOf(incident: Incident) {
  const open = openLinesOf(incident).filter(({ kind }) => kind !== 1)
  const waiting: [LocalPartCode, PartLine[]][] = [
    [10717, open.filter((line) => stageOf(line) === 0)],
    [10718, open.filter(({ use }) => !use)],
    [10719, open],
  ]
  const [code, lines] = waiting.find(([, some]) => some.length) ?? []
  return code && lines && { code, count: lines.length, lines }
}

/** The orders whose parts the user is responsible for. */
export const ordersOf = ({ world, user }: Pick<Call, 'world' | 'user'>): Incident[] =>
  world.incidents.list.filter(({ engineer, handler }) => (engineer || handler) === user.username)

export function ownOrderOf(call: Pick<Call, 'world' | 'user'>, incidentId: string): Incident {
  const incident = call.world.incidents.find(incidentId)
  if (!ordersOf(call).includes(incident)) throw new Refusal('该工单的备件不由您处理')
  return incident
}

export type IdOf = (line: PartLine) => string

/** One of the user's lines, with its order. `idOf` says which of the line's ids is given. */
export function findLine(
  call: Pick<Call, 'world' | 'user'>,
  id: string,
  idOf: IdOf = (line) => line.id,
) {
  for (const incident of ordersOf(call)) {
    const line = incident.partLines.find((one) => idOf(one) === id)
    if (line) return { incident, line }
  }
  throw new Refusal('备件不存在')
}

export const entryNameOf = ({ world }: Pick<Call, 'world'>, dictType: string, value: unknown) =>
  world.dictionaries.get(dictType)?.find((entry) => entry.value === String(value))?.name ?? null

export const shipperNameOf = (call: Pick<Call, 'world'>, shipment?: Shipment): string | null =>
  entryNameOf(call, 'logistics_company', shipment?.logisticsId)
