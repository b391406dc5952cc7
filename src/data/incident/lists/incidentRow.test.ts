/*
 * Pins how a list row becomes display text: its style, commission, upgrade note, service lines,
 * time-line label and badge. The cases start from one minimal row and override just the fields
 * they are about. Server codes appear both as numbers and as strings, since the functions must
 * treat the two alike.
 */
import { expect, test } from 'vitest'
import {
  badgeOf,
  commissionOf,
  rowServiceLinesOf,
  rowStateOf,
  timeLineOf,
  upgradeTextOf,
  type IncidentRow,
} from './incidentRow'

const row = (rest: Partial<IncidentRow>): IncidentRow => ({
  incidentCode: 'GD1',
  projectId: 'p1',
  projectName: '某银行',
  ...rest,
})

test('the hung-up style takes precedence over the overdue style', () => {
  expect(rowStateOf(row({ hangupFlag: '1', overDue: 1 }))).toBe('hungUp')
  expect(rowStateOf(row({ hangupFlag: '', overDue: '1' }))).toBe('overdue')
})

// Zero is recognised by its spelling: 0, "0" and "0.0" give no text, while "0.00" is not on that
// list and is shown.
test.each([
  [1, '0.0', ''],
  [1, '0', ''],
  ['1', 0, ''],
  [1, '', ''],
  [0, 35, ''],
  ['1', 35, '¥35'],
  [1, '0.00', '¥0.00'],
])('commission %s of %s shows "%s"', (isBasicCommission, basicCommission, shown) => {
  expect(commissionOf(row({ isBasicCommission, basicCommission }))).toBe(shown)
})

test('an empty upgrade state means no upgrade', () => {
  expect(upgradeTextOf(row({ upgradeState: '' }))).toBe('')
  expect(upgradeTextOf(row({ upgradeState: '0' }))).toBe('有升级单')
  expect(upgradeTextOf(row({ upgradeState: 1, parentIncCode: 'P1' }))).toBe('母工单 | 单号：P1')
})

test('the service content comes as records, as texts or as one text', () => {
  const lines = (serviceContentList: IncidentRow['serviceContentList']) =>
    rowServiceLinesOf(row({ serviceContentList, serviceContent: '巡检' }))
  expect(lines([{ text: '更换硬盘' }, '重装系统'])).toEqual(['更换硬盘', '重装系统'])
  // An empty list and an empty string both fall back to the single text.
  expect(lines([])).toEqual(['巡检'])
  expect(lines('')).toEqual(['巡检'])
})

test('formats the time-line label and the badges', () => {
  const appointmentTime = '2024-05-06 14:30:00'
  expect(timeLineOf(row({ appointmentTime }))).toEqual({ time: '14:30:00', day: '05/06' })
  expect(timeLineOf(row({ appointmentTime: '' })).time).toBe('未预约')
  // 99 is the last count shown exactly.
  expect(['', 0, '3', 99, 100].map(badgeOf)).toEqual(['', '', '3', '99', '99+'])
})
