/*
 * Pins down how server rows become texts, targets, sums, filters and request records on the
 * coordination boards. The tests call the exported functions directly on small literal objects,
 * with no server and no mocks. Codes and counts come partly as numbers and partly as text, because
 * the functions have to treat both alike. Cases share a base object and spread their own fields
 * over it, so what a case states is what decides its result.
 */
import { describe, expect, it } from 'vitest'
import { assignmentRecordOf, costOf, validateAssignment, type AssignmentForm } from './assignment'
import { linesOf, statusOf } from './boardRow'
import { dayLinesOf, grabbersOf, rateTextOf, type GrabAttempt } from './grabs'
import { sumIndicators } from './indicators'
import { projectFilterOf, projectTextOf, projectTreeOf } from './projects'
import { actionLabelOf, partStateOf, targetOf } from './toDo'

/**
 * The least a row needs here; later cases spread it and add the fields they are about.
 */
const row = { id: '1', incidentCode: 'GD1' }

describe('a board row', () => {
  it.each([
    ['2', '待上门'],
    [3, '已关单'],
  ])('with the status %s reads %s', (incidentStatus, text) => {
    // Both names are present in each case, so the result shows which one was read: status '2'
    // takes `activityStateName`, status 3 takes `incidentStatusName`.
    const names = { activityStateName: '待上门', incidentStatusName: '已关单' }
    expect(statusOf({ ...row, ...names, incidentStatus })).toBe(text)
  })

  it('fills empty fields, drops the seconds, and distinguishes a change from an appointment', () => {
    // Holds both dates but no `isAppointment`, so each call below decides by that field alone
    // which date is shown.
    const given = {
      ...row,
      projectShortname: '远航',
      currUserName: '胡军',
      itcode: '',
      incidentCreateDate: '2026-03-05 14:20:31',
      appointmentDate: '2026-03-06 09:00',
      makeVisitTimeStr: '2026-03-07 10:00',
      pname: '浙江省',
      cname: '杭州市',
      aname: '西湖区',
    }
    // `lines` is split off so that the rest can be compared whole. `isAppointment` 0 picks
    // `makeVisitTimeStr`, although an appointment date is there too.
    const { lines, ...head } = linesOf({ ...given, isAppointment: 0 }, 'toDo')
    expect(head).toEqual({ visit: '改约时间为 2026-03-07 10:00', place: '浙江省杭州市西湖区' })
    expect(lines.map((line) => line.join(''))).toEqual([
      '项目名称：远航',
      '所属网点：-',
      '上门地址：无',
      '开单时间：2026-03-05 14:20',
      '工程师：胡军',
      '工程师手机号：无',
    ])
    // The text '1' picks the appointment date, and 'city' leaves the district out of the place.
    expect(linesOf({ ...given, isAppointment: '1' }, 'city')).toMatchObject({
      visit: '预约时间为 2026-03-06 09:00',
      place: '浙江省杭州市',
    })
    // Without `isAppointment` no date is shown, even though both are given.
    expect(linesOf(given, 'area')).toMatchObject({ visit: '', place: '' })
  })

  // Only code 3 tells the two controls apart: its button opens the assignment, its arrow the
  // details. `undefined` stands for rows of other panels.
  it.each([
    [6, 'feeReview', 'feeReview'],
    ['2', 'appointmentReview', 'appointmentReview'],
    ['3', 'detail', 'assignment'],
    [4, 'detail', 'detail'],
    [undefined, 'detail', 'detail'],
  ])('of the to-do code %s leads to %s and %s', (code, arrow, button) => {
    expect([targetOf(code, 'arrow'), targetOf(code, 'button')]).toEqual([arrow, button])
  })

  // The text '0' is truthy in JavaScript, so this case fails if `actionLabelOf` tests only for
  // truthiness; the empty text covers the falsy side.
  it.each([
    ['特费审核', true, '审核'],
    ['可关单', '0', '代关单'],
    ['分配', '', '代分配'],
  ])('of %s with izCurrentPerson %j offers %s', (category, izCurrentPerson, label) => {
    expect(actionLabelOf(category, { ...row, izCurrentPerson })).toBe(label)
  })

  it('shows the dictionary name of its part state, if there is one', () => {
    const map = { inc_borrow_status: { 1: '已发货' } }
    // State 1 has an entry in the map; state 2 has none and falls back to the fixed text.
    expect([1, 2].map((borrowState) => partStateOf({ ...row, borrowState }, map))).toEqual([
      '已发货',
      '备件状态：无',
    ])
  })
})

it('sums the indicators of regions, also those sent as text or not at all', () => {
  // For `xtwjsjd` the sum is 2 + 3 = 5, which shows that '3' is added as a number and not
  // appended.
  const sums = sumIndicators([
    { xtwjsjd: 2, xtwjsjd1: '' },
    { xtwjsjd: '3', xtwjsjd1: 1 },
  ])
  expect(sums).toMatchObject({ xtwjsjd: 5, xtwjsjd0: 0, xtwjsjd1: 1, gcswjssm: 0 })
})

describe('an assignment', () => {
  const seed = { areaId: '', projectId: '', currentActivity: 'a1', operationType: '1' }
  const incRefuseRecord = { id: 'r1', refuseReasonName: '距离太远', refuseDescription: '' }
  const engineer = { id: 'fieldtech', userNameCn: '胡军', serviceStationId: '102' }
  const form: AssignmentForm = { selfSettled: false, money: '', bill: '', engineer }

  // 100 becomes 107.500, a factor of 1.075. 0.5 gives 0.5375, and the expected text ends in 7, so
  // the third decimal is not rounded up here. Text that is no number gives an empty cost.
  it.each([
    ['100', '107.500'],
    ['0.5', '0.537'],
    ['1.2.3', ''],
    ['', ''],
  ])('with the income %j costs %j', (money, cost) => expect(costOf(money)).toBe(cost))

  // The cases also fix the order of the checks: the income comes before the reason, and is checked
  // only if `selfSettled` is set. That is why '-5' without it leads to the question for a reason.
  // Reason '8' needs a text in `bill`, reason '1' does not. `undefined` means that the form is
  // valid.
  it.each<[Partial<AssignmentForm>, string | undefined]>([
    [{ selfSettled: true }, '请填写预计收入金额'],
    [{ selfSettled: true, money: '.' }, '请填写预计收入金额'],
    [{ selfSettled: true, money: '1.2.3' }, '请填写预计收入金额'],
    [{ selfSettled: true, money: '-5' }, '不能输入负数'],
    [{ money: '-5' }, '请选择分配原因'],
    [{ reason: { name: '其他', value: '8' } }, '请填写分配原因'],
    [{ reason: { name: '就近', value: '1' }, engineer: undefined }, '选择工程师'],
    [{ reason: { name: '其他', value: '8' }, bill: '顺路' }, undefined],
  ])('of a refused order with %j says %s', (given, message) => {
    expect(validateAssignment({ ...seed, incRefuseRecord }, { ...form, ...given })).toBe(message)
  })

  it('sends neither a hidden income nor a hidden description', () => {
    // `selfSettled` is false and the order was not refused, so neither the 80 nor the text may
    // reach the record.
    const hidden = { ...form, money: '80', bill: '顺路' }
    expect(assignmentRecordOf('1', { ...seed, incRefuseRecord: '' }, hidden)).toMatchObject({
      orderPrice: 0,
      orderType: 0,
      redistributionReason: '',
      redistributionDescription: '',
      refuseReasonId: '',
    })
  })
})

it('turns each entry of the project tree into its filter', () => {
  const children = [{ projectId: '21', projectShortName: '远航' }]
  const entries = projectTreeOf([{ name: '维保', val: '1', children }]).flatMap((t) => t.children)
  // The second entry has the id '1' of its own type, which `projectFilterOf` reads as the whole
  // type and not as a project.
  expect(entries.map((entry) => [projectTextOf(entry), projectFilterOf(entry)])).toEqual([
    ['全部/全部', { projectIds: '', projectType: '' }],
    ['维保/全部', { projectIds: '', projectType: '1' }],
    ['维保/远航', { projectIds: '21', projectType: '1' }],
  ])
})

describe('grab statistics', () => {
  it.each([
    [2, '王伟 ', ['王伟']],
    [2, '', []],
    [1, '王伟', []],
  ])('in state %s mark the winner %j as %j', (grabState, grabSuccessPerson, winners) => {
    // 王伟明 contains the winner's name, so a comparison by substring would mark two people. The
    // stray spaces on both sides check the trimming.
    const attempt = { engineers: '王伟明, 王伟,李娜', grabState, grabSuccessPerson } as GrabAttempt
    expect(grabbersOf(attempt).flatMap(({ name, won }) => (won ? name : []))).toEqual(winners)
  })

  it('round the rate, and name the first three days by their position', () => {
    // 0.857 is 85.7 percent, rounded to 86%. A rate of zero and an empty one both read '0',
    // without the percent sign.
    expect([0.857, 0, ''].map(rateTextOf)).toEqual(['86%', '0', '0'])
    const day = { grabDay: '2026-03-05', weekDay: '周四' }
    // Position 2 is the last with a name of its own; from 3 on the weekday and the year take its
    // place.
    expect([2, 3].map((position) => dayLinesOf(day, position))).toEqual([
      ['前日', '03-05'],
      ['周四', '2026', '03-05'],
    ])
  })
})
