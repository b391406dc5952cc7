/*
 * Follows a return from personal stock: choosing parts, ticking barcodes, sending the counts and
 * recognising afterwards that the stock has fallen. The `moRen…` fields hold what goes back, while
 * the plain count fields hold the stock that limits it until the row is sent.
 */
import { expect, test } from 'vitest'
import {
  choiceOfBarcodes,
  hasStockFallen,
  sentStockRowOf,
  stockKeyOf,
  stockReturnRowsOf,
  validateBarcodeChoice,
  validateStockChoice,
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
/**
 * The arguments are `invPlace` values: 0 good, 1 DOA, 2 faulty. Any other place belongs to no
 * quality.
 */
const barcodes = (...places: number[]) =>
  places.map((invPlace, index) => ({ id: `id${index}`, barcode: `SN${index}`, invPlace }))

test.each([
  ['nothing', [], '请选择备件'],
  [
    'a part without stock',
    [row(), row({ availableCount: '', failureCount: '0' })],
    '好件、故障件、DOA数量都为0,不能退返',
  ],
  ['parts of two projects', [row(), row({ projectShortname: '乙' })], '请选择同一个项目'],
  ['parts of one project', [row(), row()], undefined],
])('validates a stock return of %s', (_, rows, message) => {
  expect(validateStockChoice(rows)).toBe(message)
})

// The last case reaches the limits exactly, with two good and one faulty; the unit at place 3 is
// not counted.
test.each([
  [[0, 0, 0], '好件数量不能大于2'],
  [[0, 1], 'DOA数量不能大于0'],
  [[2, 2], '故障件可用数量不能大于1'],
  [[0, 0, 2, 3], undefined],
])('limits ticked barcodes with the qualities %j to the stock', (places, message) => {
  expect(validateBarcodeChoice(row(), barcodes(...places))).toBe(message)
})

test('the chosen barcodes are sent as counts, while the card keeps its stock as the limit', () => {
  const [start] = stockReturnRowsOf([row({ isBarcode: 1 })])
  expect(start).toMatchObject({ isClose: false, moRenavailableCount: 0, moRenfailureCount: 0 })

  // The unit at place 3 adds its id to the array but raises no count.
  const chosen = { ...start!, ...choiceOfBarcodes(barcodes(0, 3)) }
  expect(sentStockRowOf(chosen)).toMatchObject({
    availableCount: 1,
    availableBarcodeStr: 'SN0',
    failureCount: 0,
    failureBarcodeStr: '',
    selectTiaoMaIdArray: ['id0', 'id1'],
  })
  // Two good units still fit, because the card keeps its stock of 2 although the earlier choice
  // was 1.
  expect(validateBarcodeChoice(chosen, barcodes(0, 0, 2))).toBeUndefined()
})

test.each([
  ['down by the returned counts', [row({ id: '7', availableCount: 1, failureCount: 0 })], true],
  ['down by other counts', [row({ id: '7', availableCount: 0, failureCount: 0 })], false],
  ['unchanged', [row({ id: '7' })], false],
  ['not among the loaded rows', [], false],
])('tells whether a return was booked from stock that is %s', (_, stock, isBooked) => {
  const part = row({ id: '7' })
  // The choice overrides the good count alone, so the faulty count keeps its preset of 1. Stock
  // must therefore go from 2 to 1 good and from 1 to 0 faulty.
  const returned = stockReturnRowsOf([part], { [stockKeyOf(part)]: { moRenavailableCount: 1 } })
  expect(hasStockFallen(returned, stock)).toBe(isBooked)
})

test('a count chosen before the stock has fallen is not returned', () => {
  // The key contains the counts 2, 0, 1. With one good part left it becomes 1, 0, 1, so the old
  // choice is not found and the presets apply.
  const choices = { [stockKeyOf(row())]: { moRenavailableCount: 2, moRenfailureCount: 0 } }
  const [start] = stockReturnRowsOf([row({ availableCount: 1 })], choices)
  expect(start).toMatchObject({ moRenavailableCount: 1, moRenfailureCount: 1 })
})
