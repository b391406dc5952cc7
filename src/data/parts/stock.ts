import { is, toCount, type ServerCode } from '@/core/values'

/** One part in the engineer's personal stock. */
export interface StockPartRow {
  id: string
  partId: string
  partCode: string
  partName: string
  projectId: string
  projectShortname: string
  isBarcode: ServerCode
  availableCount: ServerCode
  doaCount: ServerCode
  failureCount: ServerCode
  holdCount: ServerCode
  onwayCount: ServerCode
}

export interface StockBarcodeRow {
  id: string
  barcode: string
  /** The index in `qualities`. */
  invPlace: ServerCode
}

export const barcodesTitleOf = (partCode = ''): string => `查看条码(编码: ${partCode}）`

/** The qualities of stock that can be returned, by `invPlace`. `key` is part of the field names. */
export const qualities = [
  { key: 'available', name: '好件', tooMany: '好件数量不能大于' },
  { key: 'doa', name: 'DOA', tooMany: 'DOA数量不能大于' },
  { key: 'failure', name: '故障件', tooMany: '故障件可用数量不能大于' },
] as const
type Quality = (typeof qualities)[number]['key']

export const qualityOf = ({ invPlace }: StockBarcodeRow) =>
  qualities.find((_, place) => is(invPlace, place))

/** What is returned of one part: the counts (`moRen…`), and for a barcoded part the units. */
export type ReturnChoice = { selectTiaoMaIdArray: string[] } & Record<
  `moRen${Quality}Count`,
  number
> &
  Partial<Record<`${Quality}BarcodeStr`, string>>

/** A stock row in the return pop-up. Its own count fields still hold the stock. */
export type StockReturnRow = StockPartRow &
  ReturnChoice & {
    mockIndex: number
    /** The card can be removed. */
    isClose: boolean
  }

const nothingToReturn = '好件、故障件、DOA数量都为0,不能退返'

export function validateStockChoice(rows: readonly StockPartRow[]) {
  if (!rows.length) return '请选择备件'
  if (rows.some((row) => qualities.every(({ key }) => !toCount(row[`${key}Count`])))) {
    return nothingToReturn
  }
  const projects = new Set(rows.map(({ projectShortname }) => projectShortname))
  return projects.size > 1 ? '请选择同一个项目' : undefined
}

/** Names a part with its present stock, since a choice from other stock may be more than is left. */
export const stockKeyOf = (row: StockPartRow): string =>
  [row.id, ...qualities.map(({ key }) => toCount(row[`${key}Count`]))].join()

/**
 * A return starts with the whole stock, but a barcoded part with nothing. `choices` holds what the
 * user has changed, by `stockKeyOf`.
 */
export function stockReturnRowsOf(
  rows: readonly (StockPartRow & { mockIndex: number })[],
  choices: Record<string, Partial<ReturnChoice>> = {},
) {
  return rows.map((row): StockReturnRow => {
    const preset = (count: ServerCode) => (is(row.isBarcode, 1) ? 0 : toCount(count))
    return {
      ...row,
      isClose: rows.length > 1,
      selectTiaoMaIdArray: [],
      moRenavailableCount: preset(row.availableCount),
      moRendoaCount: preset(row.doaCount),
      moRenfailureCount: preset(row.failureCount),
      ...choices[stockKeyOf(row)],
    }
  })
}

const ofQuality = (barcodes: readonly StockBarcodeRow[], key: Quality) =>
  barcodes.filter((barcode) => qualityOf(barcode)?.key === key)

export function validateBarcodeChoice(stock: StockPartRow, ticked: readonly StockBarcodeRow[]) {
  const over = qualities.find(
    ({ key }) => ofQuality(ticked, key).length > toCount(stock[`${key}Count`]),
  )
  return over && `${over.tooMany}${toCount(stock[`${over.key}Count`])}`
}

export function choiceOfBarcodes(ticked: readonly StockBarcodeRow[]) {
  const choice: Partial<ReturnChoice> = { selectTiaoMaIdArray: ticked.map(({ id }) => id) }
  for (const { key } of qualities) {
    const barcodes = ofQuality(ticked, key).map(({ barcode }) => barcode)
    choice[`moRen${key}Count`] = barcodes.length
    choice[`${key}BarcodeStr`] = barcodes.join(',')
  }
  return choice
}

export const validateReturnCounts = (rows: readonly StockReturnRow[]) =>
  rows.some((row) => qualities.every(({ key }) => !row[`moRen${key}Count`]))
    ? nothingToReturn
    : undefined

/** The server reads the counts to return from the stock fields. */
export const sentStockRowOf = (row: StockReturnRow): StockReturnRow => ({
  ...row,
  availableCount: row.moRenavailableCount,
  doaCount: row.moRendoaCount,
  failureCount: row.moRenfailureCount,
})

/** Whether the stock has gone down by exactly the returned counts. */
export const hasStockFallen = (
  returned: readonly StockReturnRow[],
  stock: readonly StockPartRow[],
) =>
  returned.every((row) => {
    const now = stock.find(({ id }) => is(id, row.id))
    const fall = (key: Quality) => toCount(row[`${key}Count`]) - toCount(now?.[`${key}Count`])
    return now && qualities.every(({ key }) => fall(key) === row[`moRen${key}Count`])
  })

/** A part that can be applied for: from the own stock, or from the project's base materials. */
export interface ApplyPartRow {
  id: string
  partId: string
  partsCode: string
  partsName: string
  projectId: string
  projectShortname: string
  isBarcode: ServerCode
  /** Own stock only. */
  availableCount?: ServerCode
}

/** 1: from the own stock. 2: from the base materials. */
export type ApplyType = 1 | 2

/** An entry of the JSON text that `savePartBatch` sends as `data`. */
export type AppliedPart = Pick<
  ApplyPartRow,
  'id' | 'partId' | 'partsCode' | 'partsName' | 'isBarcode'
> & { num: string }

export function appliedPartOf(row: ApplyPartRow & { applyPartNum: number }): AppliedPart {
  const { id, partId, partsCode, partsName, isBarcode } = row
  return { id, partId, num: String(row.applyPartNum), partsCode, partsName, isBarcode }
}

export const goodStockText = ({ availableCount }: ApplyPartRow): string =>
  `好件 | 库存：${toCount(availableCount)}`
