import { expect, test } from 'vitest'
import {
  sentStockRowOf,
  stockReturnRowsOf,
  validateBarcodeChoice,
  validateStockChoice,
  withBarcodes,
  type StockPartRow,
} from './stock'

const row = (given: Partial<StockPartRow> = {}) => ({
  ...({
    projectShortname: '甲',
    availableCount: '2',
    doaCount: 0,
    failureCount: 1,
  } as StockPartRow),
  mockIndex: 1,
  ...given,
})
const barcodes = (...places: number[]) =>
  places.map((invPlace, index) => ({ id: `id${index}`, barcode: `SN${index}`, invPlace }))

test.each([
  [[], '请选择备件'],
  [[row(), row({ availableCount: '', failureCount: '0' })], '好件、故障件、DOA数量都为0,不能退返'],
  [[row(), row({ projectShortname: '乙' })], '请选择同一个项目'],
  [[row(), row()], undefined],
])('choosing stock to return, case %#', (rows, message) => {
  expect(validateStockChoice(rows)).toBe(message)
})

test.each([
  [[0, 0, 0], '好件数量不能大于2'],
  [[0, 1], 'DOA数量不能大于0'],
  [[2, 2], '故障件可用数量不能大于1'],
  [[0, 0, 2, 3], undefined],
])('ticking barcodes of the places %j', (places, message) => {
  expect(validateBarcodeChoice(row(), barcodes(...places))).toBe(message)
})

test('the chosen barcodes are sent as counts, while the card keeps its stock as the limit', () => {
  const [start] = stockReturnRowsOf([row({ isBarcode: 1 })])
  expect(start).toMatchObject({ isClose: false, moRenavailableCount: 0, moRenfailureCount: 0 })

  const chosen = withBarcodes(start!, barcodes(0, 3))
  expect(sentStockRowOf(chosen)).toMatchObject({
    availableCount: 1,
    availableBarcodeStr: 'SN0',
    failureCount: 0,
    failureBarcodeStr: '',
    selectTiaoMaIdArray: ['id0', 'id1'],
  })
  expect(validateBarcodeChoice(chosen, barcodes(0, 0, 2))).toBeUndefined()
})
