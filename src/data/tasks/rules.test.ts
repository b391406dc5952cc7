/*
 * Pins down the form rules of tasks as pure functions, with no server or page involved. Stored ids
 * and names are comma-joined strings; `assignmentFormOf` turns them into lists of persons and
 * `assignmentOf` joins them again, so the round trip must not lose text. The two validators run
 * over the same forms because their texts and their order of checks differ.
 */
import { expect, it } from 'vitest'
import {
  assignmentFormOf,
  assignmentOf,
  earliestEndTime,
  validateTaskEdit,
  validateNewTask,
  shortName,
  synergyStatus,
} from './rules'

// Ids are compared whole: "A1" is a substring of "A12" but not a co-worker there. An empty list
// includes nobody, not even an empty id.
it.each([
  ['A1,B2', 'A1', true],
  ['A12,B2', 'A1', false],
  ['', '', false],
])('co-workers %j include %j: %s', (synergyPerson, itCode, expected) => {
  expect(synergyStatus(synergyPerson, itCode)).toBe(expected)
})

// The pattern must match the whole name, so one Latin letter, space or comma is enough to give "".
it.each([
  ['张三丰', '三丰'],
  ['赵磊', '赵磊'],
  ['Li Lei', ''],
  ['赵磊,孙倩', ''],
])('the avatar of %j reads %j', (name, expected) => {
  expect(shortName(name)).toBe(expected)
})

it('keeps ids and names paired when a co-worker is removed', () => {
  // Made to break any removal by text search: id 12 is a prefix of 123, and the first and last
  // persons share a name.
  const form = assignmentFormOf({
    planFinishTime: '',
    responsiblePerson: '',
    responsiblePersonName: '',
    synergyPerson: '12,123,7',
    synergyPersonName: '王宏,王宏伟,王宏',
  })
  // Splitting "" yields one empty id, which is filtered out; otherwise the form would show a
  // nameless person.
  expect(form.responsible).toEqual([])
  form.synergy.shift()
  expect(assignmentOf(form)).toMatchObject({
    synergyPerson: '123,7',
    synergyPersonName: '王宏伟,王宏',
  })
})

// With two ids, "Han, Mei,赵磊" is paired as "Han" and " Mei,赵磊", which join to the original text
// again. The empty name survives because persons are filtered by id alone.
it.each([
  ['contains a comma', 'Han, Mei,赵磊'],
  ['is empty', ',赵磊'],
])('sends the names back unchanged when one %s', (_, synergyPersonName) => {
  const assignment = {
    planFinishTime: '',
    responsiblePerson: 'lilei',
    responsiblePersonName: 'Li, Lei',
    synergyPerson: 'hanmei,zhaolei',
    synergyPersonName,
  }
  expect(assignmentOf(assignmentFormOf(assignment))).toEqual(assignment)
})

const complete = {
  title: '巡检',
  description: '机房',
  responsible: [{ id: 'a', userNameCn: '赵磊' }],
  synergy: [],
  planStartTime: '2025-03-07 09:00:00',
  planFinishTime: '2025-03-08 09:00:00',
}

// Where two fields are missing, the row shows which is reported first: an edit checks the end time
// and the person before the texts, a new task checks the texts first. A title of spaces counts as
// empty.
it.each([
  [{}, undefined, undefined],
  [{ title: '   ' }, '请输入子任务标题', '请填写标题'],
  [{ description: '' }, '请输入子任务描述', '请填写描述'],
  [{ title: '', planFinishTime: '' }, '请选择结束时间', '请填写标题'],
  [{ responsible: [], description: '' }, '请选择处理人', '请填写描述'],
  [{ responsible: [], planFinishTime: '' }, '请选择结束时间', '请选择负责人'],
  [{ planFinishTime: '' }, '请选择结束时间', '请选择计划结束时间'],
])('a form with %j is refused with %j when edited, %j when new', (change, edited, added) => {
  const form = { ...complete, ...change }
  expect([validateTaskEdit(form, 'subTask'), validateNewTask(form)]).toEqual([edited, added])
})

// Months count from 0, so the form is opened on 7 March at 15:20. An end later that same day still
// gives 15:20; only another date frees the whole day.
it.each([
  ['', '15:20'],
  ['2025-03-07 18:00:00', '15:20'],
  ['2025-03-08 18:00:00', '00:00'],
])('opened in the afternoon, the end time %j can be moved back to %s', (end, expected) => {
  expect(earliestEndTime(end, new Date(2025, 2, 7, 15, 20))).toBe(expected)
})
