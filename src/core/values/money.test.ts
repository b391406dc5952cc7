import { expect, test } from 'vitest'
import { isDecimal, isPositiveDecimal, shownAmount, sumMoney } from './money'

test.each([
  [[0.1, 0.2], 0.3],
  [['19.90', '', 0.1], 20],
  [[19.9 * 3], 59.7],
  [[100.1, -100], 0.1],
  [[1234567.1, 0.1], 1234567.2],
  [[], 0],
])('the sum of %j is %d', (amounts, sum) => {
  expect(sumMoney(amounts)).toBe(sum)
})

test.each([
  [600.3000000000001, '600.3'],
  ['600.3000000000001', '600.3'],
  [0.3 - 0.1 * 3, '0'],
  [-20.000000000000004, '-20'],
  [100 / 3, '33.333'],
  [13.438, '13.438'],
  ['0.0005', '0.0005'],
  ['12.50', '12.50'],
  ['待定', '待定'],
  ['', ''],
  [null, ''],
  [undefined, ''],
])('the amount %j is shown as %j', (amount, text) => {
  expect(String(shownAmount(amount))).toBe(text)
})

test.each<readonly [string | number, boolean, boolean]>([
  ['12', true, true],
  ['0.05', true, true],
  [12.5, true, true],
  ['0.00', true, false],
  ...['', '.', '1.2.3', '-1', '12,500', '12元', '1e3', '0x10', ' 12', '12\n'].map(
    (text) => [text, false, false] as const,
  ),
])('%j: decimal %s, positive %s', (text, decimal, positive) => {
  expect([isDecimal(text), isPositiveDecimal(text)]).toEqual([decimal, positive])
})
