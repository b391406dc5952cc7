/*
 * Keeps engineers' personal stock and moves units between it, the warehouse and orders. A good
 * unit that is applied for leaves `units` and becomes a part line of the order, so the held and
 * travelling counts in the list are read from those lines. Returning from stock removes units and
 * raises `onTheWay`. The handlers that change several items check the request first and write
 * afterwards, so a refusal during the checks changes nothing.
 */
import { randomUUID } from 'node:crypto'
import { toCount } from '@/core/values'
import * as api from '@/data/parts/endpoints'
import type { ReturnWarehouseInfo } from '@/data/parts/logistics'
import type { AppliedPart, StockPartRow } from '@/data/parts/stock'
import { splitIds } from '../../../src/core/values'
import { handle, notFound, page, Refusal, type Call, type Sent } from '../../api'
import { projects, type Project } from '../incident/process'
import { catalogue, partsRulesOf, type Material } from './catalogue'
import { addLine, ordersOf, ownOrderOf, stageOf, type PartLine } from './lines'

/** One piece in stock. `invPlace` is the index of its quality; without a barcode `barcode` is "". */
export interface StockUnit {
  id: string
  barcode: string
  /**
   * 0 is good, 1 is DOA and 2 is faulty, the order in which `stockRowOf` counts them.
   */
  invPlace: number
}

/**
 * An engineer's stock of one part. Units reserved for an order are stored as that order's lines.
 */
export interface StockItem {
  id: string
  owner: string
  material: Material
  units: StockUnit[]
  /** Units returned from stock that the warehouse has not received yet. */
  onTheWay: number
}

/**
 * "SN" and the first eight hexadecimal digits of a random UUID, in capitals. Uniqueness is very
 * likely but isn't checked.
 */
export const newBarcode = (): string => `SN${randomUUID().slice(0, 8).toUpperCase()}`

/** The personal stock: its list, its barcodes, returning it, and applying for parts. */
export const stockRoutes = [
  handle(api.getUserStockList, (call) => {
    const found = stockOf(call).filter(({ material }) => matches(material, call.fields.searchText))
    return page(
      call,
      found.map((item) => stockRowOf(call, item)),
    )
  }),

  handle(api.getPartsBarCode, listBarcodes),
  handle(api.getChaKanPartsBarCode, listBarcodes),
  handle(api.getNewPartsBarCode, (call) => ({
    data: bookableUnitsOf(call, call.fields.partId)
      .map(({ barcode }) => barcode)
      .filter((barcode) => barcode.includes(call.fields.searchText)),
  })),

  handle(api.getPartStore, (call) =>
    warehouseOf(call, materialOf(splitIds(call.fields.userStockIdStr)[0]).projectId),
  ),
  handle(api.getPartStoreByProjectId, (call) => warehouseOf(call, call.fields.projectId)),

  handle(api.batchReturnByUserStock, (call) => {
    const { logisticsId, logisticsNo, list } = call.fields
    if (!logisticsId || !logisticsNo) throw new Refusal('物流信息不完整')
    // Selects the units for the full list before any are removed. If a later row asks for more
    // than there is, the request fails with the stock unchanged.
    const returns = list.map((row) => {
      const item = itemOf(call, row.partId)
      // The position in this array has to equal `invPlace`, because it is passed on as the
      // quality: the row's `doaCount` and `doaBarcodeStr` select units at place 1.
      const units = (['available', 'doa', 'failure'] as const).flatMap((key, place) =>
        unitsOf(item, place, toCount(row[`${key}Count`]), row[`${key}BarcodeStr`] ?? ''),
      )
      return { item, units }
    })
    for (const { item, units } of returns) {
      // Units are compared by identity, since those without a barcode can't be told apart by
      // value.
      item.units = item.units.filter((unit) => !units.includes(unit))
      item.onTheWay += units.length
    }
  }),

  handle(api.getPartUserStockList, (call) => {
    // Offers the project's parts that have at least one good unit. DOA and faulty units don't make
    // a part available.
    const rows = stockOf(call)
      .filter((item) => item.material.projectId === call.fields.projectId && countOf(item, 0))
      .map((item) => ({
        ...applyRowOf(item.material),
        id: item.id,
        availableCount: countOf(item, 0),
      }))
    return page(call, rows)
  }),

  handle(api.getPartsBaseList, (call) => {
    const { projectId, searchText } = call.fields
    const found = catalogue.filter((one) => one.projectId === projectId && matches(one, searchText))
    return page(call, found.map(applyRowOf))
  }),

  handle(api.savePartBatch, (call) => {
    const incident = ownOrderOf(call, call.fields.incidentId)
    // Type "1" takes the parts from the user's own stock. Otherwise they are applied for from
    // outside, and the stock isn't consulted.
    const fromStock = call.fields.type === '1'
    const applied = (JSON.parse(call.fields.data) as AppliedPart[]).map(({ partId, num }) => {
      const count = toCount(num)
      if (count < 1) throw new Refusal('申请数量不正确')
      const item = fromStock ? itemOf(call, partId) : undefined
      // Checked for the rows before the loop below takes any unit, so a shortage in the last row
      // leaves no half-filled order.
      if (item && countOf(item, 0) < count) throw new Refusal(`${item.material.name}库存不足`)
      return { material: materialOf(partId), count, item }
    })
    for (const { material, count, item } of applied) {
      // Each unit becomes a line of its own, so a count of 3 adds three lines that can be
      // received, marked and returned separately.
      for (let made = 0; made < count; made++) {
        // A unit from stock brings its own barcode. A new one gets a generated barcode if the
        // material has them, and "" otherwise.
        const barcode = item ? takeGoodUnit(item) : material.isBarcode ? newBarcode() : ''
        addLine(incident, 4, material, { barcode, fromStock })
      }
    }
    return { msg: '申请成功' }
  }),
]

export function projectOf(id: string): Project {
  return Object.values(projects).find((one) => one.id === id) ?? notFound('项目不存在')
}

/**
 * The id may be undefined because `getPartStore` passes the first entry of a list that can be
 * empty. That ends in the same refusal as an unknown id.
 */
function materialOf(id?: string): Material {
  return catalogue.find((one) => one.id === id) ?? notFound('物料不存在')
}

export const matches = ({ code, name }: Material, text: string) =>
  code.includes(text) || name.includes(text)

/**
 * Limits the stock to the user who makes the call. The handlers reach stock items through this, so
 * another engineer's units aren't found.
 */
const stockOf = ({ world, user }: Call) =>
  world.parts.stock.filter(({ owner }) => owner === user.username)

function itemOf(call: Call, partId: string): StockItem {
  return (
    stockOf(call).find(({ material }) => material.id === partId) ?? notFound('库存中没有该备件')
  )
}

const unitsAt = ({ units }: StockItem, place: number) =>
  units.filter(({ invPlace }) => invPlace === place)
const countOf = (item: StockItem, place: number) => unitsAt(item, place).length

/** The units to return: those with the given barcodes, or without barcodes any of that quality. */
function unitsOf(item: StockItem, place: number, count: number, barcodes: string): StockUnit[] {
  // For barcoded material the listed barcodes choose the units, and otherwise the first ones of
  // that quality are taken. The number found has to equal the count: a count of 2 with one known
  // barcode finds 1 and is refused.
  const units = unitsAt(item, place)
    .filter(({ barcode }) => !item.material.isBarcode || splitIds(barcodes).includes(barcode))
    .slice(0, count)
  if (units.length !== count) throw new Refusal(`${item.material.name}库存不足`)
  return units
}

/** Removes a good unit from the stock and returns its barcode. */
function takeGoodUnit(item: StockItem): string {
  // Takes the first good unit. `savePartBatch` has compared the count with the stock beforehand,
  // so the empty fallback isn't a way to ask for a unit without a barcode.
  const [unit] = unitsAt(item, 0)
  item.units = item.units.filter((other) => other !== unit)
  return unit?.barcode ?? ''
}

/**
 * The user's personal-stock lines for one part that haven't reached stage 3. Finished lines no
 * longer count towards the stock figures.
 */
const personalLinesOf = (call: Call, partId: string): PartLine[] =>
  ordersOf(call)
    .flatMap(({ partLines }) => partLines)
    .filter((line) => line.kind === 4 && line.material.id === partId && stageOf(line) < 3)

/** The units that a part line can be booked on: those on the user's orders, and the good stock. */
const bookableUnitsOf = (call: Call, partId: string): { barcode: string }[] => [
  ...personalLinesOf(call, partId).filter(({ received, back }) => received && !back),
  ...stockOf(call).flatMap((item) => (item.material.id === partId ? unitsAt(item, 0) : [])),
]

/** Assigns the unit with that barcode to a line, by swapping it with the line's previous unit. */
export function bookUnit(call: Call, line: PartLine, barcode: string): void {
  // The search returns the real line or stock unit, not a copy, so assigning to it changes the
  // data. If the line has "SN1" and "SN2" is requested, the holder of "SN2" gets "SN1" and the
  // line gets "SN2". No barcode is lost or doubled, and the number of units stays the same. Asking
  // for the barcode the line already has changes nothing.
  const unit = bookableUnitsOf(call, line.material.id).find((one) => one.barcode === barcode)
  if (!unit) throw new Refusal('库存中没有该条码')
  unit.barcode = line.barcode
  line.barcode = barcode
}

/**
 * Lists units of each quality, unlike `bookableUnitsOf`, which takes just the good ones. Units
 * without a barcode are left out.
 */
function listBarcodes(call: Call<{ partId: string }>) {
  return { data: itemOf(call, call.fields.partId).units.filter(({ barcode }) => barcode) }
}

export const describe = ({ id, projectId, isBarcode }: Material) => ({
  partId: id,
  projectId,
  projectShortname: partsRulesOf(projectOf(projectId)).shortName,
  isBarcode: Number(isBarcode),
})

const applyRowOf = (material: Material) => ({
  ...describe(material),
  id: material.id,
  partsCode: material.code,
  partsName: material.name,
})

function stockRowOf(call: Call, item: StockItem): StockPartRow {
  const lines = personalLinesOf(call, item.material.id)
  // A unit from the user's own stock is held from the moment it is applied for, but one from
  // outside only after receipt. Both stop counting at stage 2. An unreceived line therefore adds 1
  // with `fromStock` and 0 without it.
  const held = lines.filter((line) => (line.fromStock || line.received) && stageOf(line) < 2)
  return {
    ...describe(item.material),
    id: item.id,
    partCode: item.material.code,
    partName: item.material.name,
    availableCount: countOf(item, 0),
    doaCount: countOf(item, 1),
    failureCount: countOf(item, 2),
    holdCount: held.length,
    onwayCount: item.onTheWay + lines.filter(({ back }) => back).length,
  }
}

export const storeNameOf = (project: Project): string =>
  `${partsRulesOf(project).shortName}上海备件库`

/**
 * The courier list comes from the dictionary and is empty if that is missing. The service types
 * under each courier are the same two, and the user's name and mobile are sent along as the
 * sender's details.
 */
function warehouseOf({ world, user }: Call, projectId: string): Sent<ReturnWarehouseInfo> {
  const project = projectOf(projectId)
  const couriers = world.dictionaries.get('logistics_company') ?? []
  return {
    partStore: {
      id: `store-${projectId}`,
      projectId,
      projectShortname: partsRulesOf(project).shortName,
      storeName: storeNameOf(project),
      address: '上海市青浦区华徐公路 3029 号 2 号库',
      receiver: '唐丽',
      phone: '13800010041',
    },
    logisticsList: couriers.map((courier) => ({
      ...courier,
      children: [{ name: '标准快递' }, { name: '次日达' }],
    })),
    user: { mobile: user.mobile, userNameCn: user.name },
  }
}
