/*
 * Checks which gap in a report is named first and how the chosen receivers are sorted.
 */
import { expect, it } from 'vitest'
import { blankReport, inListOrder, validateReport } from './report'

const person = (id: string) => ({ id, userNameCn: id })

// Each row fills the field that the row before was refused for; a single space already counts as
// filled.
it.each([
  [{}, '请填当日进度'],
  [{ progress: ' ' }, '请填明日计划'],
  [{ progress: 'a', plan: 'b' }, '请填安全检查'],
  [{ progress: 'a', plan: 'b', securityCheck: 'c' }, '请选择接收人'],
])('refuses a report with only %j', (given, message) => {
  expect(validateReport({ ...blankReport(), ...given })?.message).toBe(message)
})

it('orders the receivers as listed, and keeps those whose page is not loaded', () => {
  const chosen = inListOrder(['z', 'c', 'a'].map(person), ['a', 'b', 'c'].map(person))
  expect(chosen.map(({ id }) => id)).toEqual(['a', 'c', 'z'])
})
