/*
 * Checks that `typedValue` drops blanks and reduces a mobile number to 11 digits, while
 * `typedCode` keeps blanks and hyphens.
 */
import { expect, test } from 'vitest'
import { typedCode, typedValue } from './typedValue'

// The last three rows keep their hyphen or prefix, since the mobile pattern takes only "+86" with
// its plus, then 1 and a digit from 3 to 9.
test.each([
  ['12。5', '12.5'],
  ['１２．５', '12.5'],
  ['－3', '-3'],
  ['6222 0200 0000 1234', '6222020000001234'],
  ['138 0013 8000', '13800138000'],
  ['+86 138-0013-8000', '13800138000'],
  // The iPhone's contacts enclose a copied number in marks of its direction.
  ['\u202d138 0013 8000\u202c', '13800138000'],
  ['chen＠example。cn ', 'chen@example.cn'],
  ['010-58886666', '010-58886666'],
  ['+86 10 5888 6666', '+861058886666'],
  ['8613800138000', '8613800138000'],
])('%j is read as %s', (typed, value) => {
  expect(typedValue(typed)).toBe(value)
})

test.each([
  ['０１。１４０２。０３２１', '01.1402.0321'],
  ['310104199507081２3Ｘ', '31010419950708123X'],
  ['ＳＦ\u3000１', 'SF 1'],
  ['138-0013-8000', '138-0013-8000'],
])('the code %j is read as %s', (typed, code) => {
  expect(typedCode(typed)).toBe(code)
})
