/*
 * Covers the two functions behind the day view and the entry form. `shownHours` is checked by its
 * first hour and its length, which fix the whole result because it runs to 23:00. The validation
 * cases change a complete entry field by field and expect the first message in form order.
 */
import { expect, test } from 'vitest'
import { shownHours, validateCalendarEntry } from './entries'
import type { CalendarEntry, HourRow, NewCalendarEntry } from './records'

const entry = { id: '1' } as CalendarEntry
/**
 * The unused lane is "" and not an empty list, so these rows also test that form of an empty lane.
 */
const upper = (hours: string): HourRow => ({ hours, list1: [entry], list2: '' })
const lower = (hours: string): HourRow => ({ hours, list1: '', list2: [entry] })

// Hours are matched as exact texts: "5:00" is not "05:00", so its entry is not found and the day
// counts as empty.
test.each<[string, HourRow[], string, number]>([
  ['no rows', [], '08:00', 16],
  ['an empty early row', [{ hours: '03:00', list1: [], list2: '' }], '08:00', 16],
  ['unsorted rows', [upper('14:00'), lower('06:00')], '06:00', 18],
  ['the last hour only', [upper('23:00')], '23:00', 1],
  ['an hour without its leading zero', [upper('5:00')], '08:00', 16],
])('the hours shown for %s', (_, rows, first, count) => {
  const hours = shownHours(rows)
  expect([hours[0]?.hours, hours.length]).toEqual([first, count])
})

const leave: NewCalendarEntry = {
  occupationReasons: 3,
  projectName: '',
  incidentCode: '',
  title: '年假',
  content: '回家',
  provinceName: '',
  cityName: '',
  provinceId: '',
  cityId: '',
  address: '',
  dateType: 2,
  startDate: '2025-03-07 09:00',
  endDate: '2025-03-07 18:00',
  files: '',
}
const visit = { occupationReasons: 1, projectName: '巡检', incidentCode: 'A1' }

// Only "" counts as empty: a reason of 0, a blank title and an end before the start all pass. A
// reason may be text, so "2" is a visit like 2.
test.each<[Partial<NewCalendarEntry>, string | undefined]>([
  [{}, undefined],
  [{ occupationReasons: 0, title: ' ', endDate: '2025-03-06 09:00' }, undefined],
  [{ occupationReasons: '', title: '' }, '请选择占用原因'],
  [{ occupationReasons: '2', title: '' }, '请输入项目名称'],
  [{ ...visit, incidentCode: '' }, '请输入单号'],
  [{ ...visit, title: '', content: '' }, '请输入内容标题'],
  [{ ...visit, content: '' }, '请输入内容描述'],
  [visit, '请选择上门省市'],
  [{ ...visit, provinceName: '上海市', startDate: '' }, '请输入详细地址'],
  [{ startDate: '', endDate: '' }, '请选择开始时间'],
  [{ endDate: '' }, '请选择结束时间'],
])('validating a new entry with %j gives %s', (changes, message) => {
  expect(validateCalendarEntry({ ...leave, ...changes })).toBe(message)
})
