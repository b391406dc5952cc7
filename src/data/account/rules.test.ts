/*
 * Runs one table of texts through both password rules, so that each row shows how the two judge
 * the same input.
 */
import { expect, test } from 'vitest'
import { isMailPassword, isStrongPassword } from './rules'

// `Low-123` has all four kinds but only seven characters. The final line break fails both rules,
// since neither pattern matches it.
test.each([
  ['lower1234', false, false],
  ['Lower1234', true, false],
  ['lower-1234', true, false],
  ['lower\\1234', true, false],
  ['lower\'`"A', true, false],
  ['Low-123', false, false],
  ['Lower 1234.', false, true],
  ['Lower@1234', false, true],
  ['Lower密码1234!', false, true],
  ['abcdefg.', false, true],
  ['.!#$%^&*', false, false],
  ['Lower-1234.\n', false, false],
])('the password %j is valid for the app: %s, for mail: %s', (text, strong, mail) => {
  expect([isStrongPassword(text), isMailPassword(text)]).toEqual([strong, mail])
})
