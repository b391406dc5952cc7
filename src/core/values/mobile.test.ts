import { expect, test } from 'vitest'
import { hidePhoneNumber, isMobile } from './mobile'

test.each([
  ['13000000000', true],
  ['19912345678', true],
  ['12912345678', false],
  ['1391234567', false],
  ['139123456789', false],
  ['1391234567\n', false],
  ['１３９１２３４５６７８', false],
])('validates the mobile number %j', (text, accepted) => {
  expect(isMobile(text)).toBe(accepted)
})

test.each([
  ['13912345678', '139****5678'],
  ['021-6543210', '021****3210'],
  ['65432100', '65432100'],
  ['139123456789', '139123456789'],
  ['', ''],
])('%j is shown as %j', (number, shown) => {
  expect(hidePhoneNumber(number)).toBe(shown)
})
