/*
 * Drives the order endpoints through a test client against a running backend and checks what they
 * answer. Each test gets its own server, so changes to an order never reach the next test. The
 * helpers read the order's detail before they post, because a step is accepted only with the ids
 * of the current activity record. Most checks go through the endpoints; a few tests reach into
 * server.world to prepare data that would take many calls. The later tests compare every count
 * with its list and check searching, sorting and paging.
 */
import dayjs from 'dayjs'
import { materials } from '../parts/catalogue'
import { addLine } from '../parts/lines'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import type { FieldsOf } from '@/core/request/endpoint'
import { saveFilesByLocal } from '@/data/files/endpoints'
import * as lists from '@/data/incident/lists/endpoints'
import { workDetail } from '@/data/incident/order/endpoints'
import {
  changeAppointmentForm,
  markIncVisitStatus,
  sureAcceptByEngineer,
} from '@/data/incident/stage/endpoints'
import { activityClockIn } from '@/data/incident/onSite/endpoints'
import {
  closePage,
  findNextReceiver,
  modifyIncSop,
  nextStep,
  saveHangdown,
  saveHangup,
  tempSaveStep,
  validateIsCloseInc,
} from '@/data/incident/step/endpoints'
import { prevStep, refuseInc } from '@/data/incident/transitions/endpoints'
import {
  completeDetail,
  stepIdsOf,
  type IncidentDetail,
} from '@/data/incident/order/incidentDetail'
import type { AppointmentRecord } from '@/data/incident/stage/appointmentForm'
import { hangUpBody } from '@/data/incident/step/hangUp'
import { noPosition, type NextStepRecord } from '@/data/incident/step/stepEngine'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

/**
 * Both are replaced before each test; the helpers below read them at call time, so they work with
 * the current server.
 */
let server: Backend
let engineer: ReturnType<typeof connect>
beforeEach(async () => {
  server = await startBackend()
  engineer = connect(server)
})
// Without this, the server of every test would stay open.
afterEach(() => server.close())

const firstPage = { pageNo: 1, pageSize: 10 }

/**
 * Reads the order as the given user sees it. The default is evaluated at each call, so it is the
 * client of the running test.
 */
async function detailOf(incidentId: string, user = engineer): Promise<IncidentDetail> {
  const { data } = await user.call(workDetail, { incidentId })
  return completeDetail(data, incidentId)
}

const stateOf = async (incidentId: string, user = engineer) =>
  (await detailOf(incidentId, user)).incActivityInfo.activityStateName

/** Posts the main button's step with the order's current ids. */
async function takeStep(incidentId: string, fields: Partial<NextStepRecord> = {}) {
  // The ids are read anew for each step, since those of the step before are refused once the order
  // has moved on.
  const detail = await detailOf(incidentId)
  // An order that the user can't advance has no main button; the type is then empty. The given
  // fields are spread last, so a test can replace any of the defaults, the type included.
  const { buttonType: type = '' } = detail.mainButtonInfo || {}
  return engineer.call(nextStep, { ...stepIdsOf(detail), ...noPosition, type, ...fields })
}

async function fillForm(incidentId: string, values: Record<string, string>) {
  // The form travels as one JSON text, a list of name and value pairs, so the two entries for 沟通记录
  // and 故障设备数量 become two objects in it.
  const formData = JSON.stringify(
    Object.entries(values).map(([activityFieldName, activityFieldValue]) => ({
      activityFieldName,
      activityFieldValue,
    })),
  )
  const ids = stepIdsOf(await detailOf(incidentId))
  return engineer.call(tempSaveStep, { ...ids, formData })
}

/** The customer signs: the file is stored and reported for the order. */
async function sign(incidentId: string): Promise<string> {
  // The file is put straight into the store, in place of an upload; only the report that ties it
  // to the order goes through an endpoint. The returned id is what a step expects as cusSign.
  const { id } = server.world.files.add('签名', '.png', Buffer.from('signature'))
  const sysFiles = [
    { id, moduleName: 'CSF', newFileName: '签名', oldFileName: '签名.png', fileSize: 1 },
  ]
  await engineer.call(saveFilesByLocal, { incidentId, sysFiles })
  return id
}

/**
 * Ticks every service step of the current activity. An order without such steps posts an empty
 * list.
 */
async function confirmSop(incidentId: string) {
  const { activitySopInfo, incActivityInfo } = await detailOf(incidentId)
  const steps = (activitySopInfo && activitySopInfo.sopDetailVoList) || []
  const sopList = steps.map(({ id, incSopId }) => ({ isSelected: 1 as const, sopId: id, incSopId }))
  const processActivityId = incActivityInfo.activityId
  return engineer.call(modifyIncSop, { incidentId, processActivityId, sopList })
}

/**
 * Matched with toMatchObject, so an answer may carry more fields than the code.
 */
const accepted = { code: 0 }

describe('the life cycle of an order', () => {
  it('runs from acceptance to closing', async () => {
    const id = '30001'
    // Asks for the totals of the three lists: to accept, in service and finished. The checks below
    // are relative to the first totals, so they don't depend on how many orders the seed holds.
    const listTotals = async () => {
      const totals = [1, 2, 3].map((type) =>
        engineer.call(lists.v2getIncList, { ...firstPage, type }),
      )
      return (await Promise.all(totals)).map(({ total }) => Number(total))
    }
    const [waiting = 0, serving = 0, over = 0] = await listTotals()

    expect(await takeStep(id)).toMatchObject(accepted)
    // Accepting moves the order from the first list to the second, and the finished ones stay as
    // they were.
    expect(await listTotals()).toEqual([waiting - 1, serving + 1, over])

    // The required communication record is still empty, so the step is refused and the order stays
    // where it is.
    expect(await takeStep(id)).toMatchObject({ code: 500, msg: '请填写沟通记录' })
    // The date is computed, so the appointment lies ahead whenever the test runs.
    const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
    const appointment = { 沟通记录: '已约', 故障设备数量: '1', 上门日期: tomorrow }
    await fillForm(id, { ...appointment, 上门时段: 'am,10:00' })
    expect(await takeStep(id)).toMatchObject(accepted)
    // The visit time is put together from two form fields: the date and the part after the comma
    // in "am,10:00", which gives 10:00:00 on that day.
    expect((await detailOf(id)).incBaseInfo.makeVisitTime).toBe(`${tomorrow} 10:00:00`)

    // Two more steps need no input and bring the order into service.
    expect(await takeStep(id)).toMatchObject(accepted)
    expect(await takeStep(id)).toMatchObject(accepted)
    expect(await stateOf(id)).toBe('服务中')

    // From here each attempt meets the next missing condition: first the service steps, then the
    // signature, then the customer's consent. The form is filled beforehand so that its fields
    // don't cause the refusal.
    await fillForm(id, { 现场照片: 'a', 开始处理时间: `${tomorrow} 10:05:00`, 处理说明: '更换' })
    expect(await takeStep(id)).toMatchObject({ msg: '请确认服务步骤' })
    await confirmSop(id)
    expect(await takeStep(id)).toMatchObject({ msg: '请客户签名' })
    const cusSign = await sign(id)
    expect(await takeStep(id, { cusSign })).toMatchObject({ msg: '客户尚未确认服务声明' })
    const consent = { cusSign, isStatement: 1, breakdownClassifyId: '1,11,111' } as const
    // With the signature, the consent and the fault class together the step goes through.
    expect(await takeStep(id, consent)).toMatchObject(accepted)

    const closing = { closeReason: '维修完成', solvePeople: 'engineer' }
    // Closing without a reason and a solver is refused; the same step with both is accepted.
    expect(await takeStep(id)).toMatchObject({ code: 500 })
    expect(await takeStep(id, closing)).toMatchObject(accepted)
    expect((await detailOf(id)).incBaseInfo).toMatchObject({ isBack: 1, cusSign })
    // Over the whole run the order left the first list and ended in the third, so the second is
    // back at its first total.
    expect(await listTotals()).toEqual([waiting - 1, serving, over + 1])
    // Ending a hang-up is accepted even though this order is closed and was not hung up.
    expect(await engineer.call(saveHangdown, { incidentId: id })).toMatchObject(accepted)
  })

  it('advances only once when a step is posted twice', async () => {
    // Both posts share one set of ids, read before either is sent. The first ends that activity
    // record, so the second arrives with ids that are no longer current.
    const step = { ...stepIdsOf(await detailOf('30001')), ...noPosition, type: 1 }
    const answers = [1, 2].map(() => engineer.call(nextStep, step))
    // Promise.all keeps the order of the calls, so the 0 belongs to the first post and the 500 to
    // the second.
    expect((await Promise.all(answers)).map(({ code }) => code)).toEqual([0, 500])
    expect(await stateOf('30001')).toBe('待预约')
  })

  it('refuses the step ids of an earlier pass through the same step', async () => {
    // These ids are kept on purpose; the step back opens a new activity record and makes them
    // outdated.
    const before = stepIdsOf(await detailOf('30013'))
    const back = { ...before, rollbackReason: '', returnReasonSelected: '操作失误' }
    expect(await engineer.call(prevStep, back)).toMatchObject(accepted)
    expect(await stateOf('30013')).toBe('待预约')
    // Fills in the communication record directly, so that a missing field can't be the cause of
    // the refusal below; what remains is the outdated ids.
    server.world.incidents.find('30013').records.at(-1)?.values.set('沟通记录', { value: '再约' })
    const again = { ...before, ...noPosition, type: 2 }
    expect(await engineer.call(nextStep, again)).toMatchObject({ code: 500 })
  })

  it('cannot advance while it is hung up', async () => {
    const hangUp = hangUpBody(await detailOf('30013'), {
      reason: [{ value: '等待备件', act: 1 }],
      resumeTime: '2030-01-01 09:00',
      files: [],
      remarks: '',
    })
    expect(await engineer.call(saveHangup, hangUp)).toMatchObject(accepted)
    // The chosen reason becomes the order's hang status.
    const hung = { showResume: 1, hangFlag: '1', hangStatus: '等待备件' }
    expect((await detailOf('30013')).incBaseInfo).toMatchObject(hung)
    expect(await takeStep('30013')).toMatchObject({ code: 500, msg: '工单已挂起，请先解挂' })
    await engineer.call(saveHangdown, { incidentId: '30013' })
    expect((await detailOf('30013')).incBaseInfo.showResume).toBe(0)
    // The same step that was refused above now passes, so it was the hang-up alone that held it
    // back.
    expect(await takeStep('30013')).toMatchObject(accepted)
  })

  it('asks for a clock-in near the customer', async () => {
    // Only the latitude varies. 31.1 lies 0.1306 degrees south of 31.2306, and at about 111 km a
    // degree that is some 14.5 km, too far away to count as an arrival.
    const clockIn = async (latitude: number) => {
      const ids = stepIdsOf(await detailOf('30018'))
      return engineer.call(activityClockIn, {
        ...ids,
        latitude,
        longitude: 121.4473,
        address: '',
        source: 0,
      })
    }
    expect(await takeStep('30018')).toMatchObject({ msg: '请先打卡' })
    expect(await clockIn(31.1)).toMatchObject({ code: 500 })
    expect(await clockIn(31.2306)).toMatchObject(accepted)
    // The refused attempt must not count, so the flag is checked only after the accepted one.
    expect((await detailOf('30018')).incActivityInfo.isHistoryClockInRecord).toBe(1)
    expect(await takeStep('30018')).toMatchObject(accepted)
  })

  // Each row holds an order, the type that findNextReceiver answers and one receiver it allows.
  // The first type is a text and the others are numbers, and the comparison is strict about that.
  it.each([
    ['30028', '1', 'zhaolei'],
    ['30029', 4, 'gaoyuan'],
    ['30030', 5, 'wanghong'],
  ])('assigns order %s only to an eligible receiver', async (id, type, nextOperator) => {
    const receivers = await engineer.call(findNextReceiver, { incidentId: id, groupId: '' })
    expect(receivers.data).toMatchObject({ type })
    // The refused attempt leaves the order with the engineer, otherwise the next step could not be
    // accepted.
    expect(await takeStep(id, { nextOperator: 'nobody' })).toMatchObject({ code: 500 })
    expect(await takeStep(id, { nextOperator })).toMatchObject(accepted)
    expect((await detailOf(id)).handlerInfo).toMatchObject({ userId: nextOperator })
    // The order now waits for somebody else, so the engineer still sees it but gets no main
    // button.
    expect((await detailOf(id)).mainButtonInfo).toBeNull()
  })

  it('is not closed while its fee or its parts are open', async () => {
    // The same closing data is enough in the life cycle test, so the refusals here come from the
    // open fee and the open part.
    const close = { closeReason: '维修完成', solvePeople: 'engineer' }
    const check = { incidentId: '30027', validateType: 1 } as const
    expect(await engineer.call(validateIsCloseInc, check)).toMatchObject({
      code: 50006,
    })
    // The step repeats the check of validateIsCloseInc, so skipping that call doesn't get an order
    // closed.
    expect(await takeStep('30027', close)).toMatchObject({ code: 50006 })
    // Gives the order an open part line directly in the store; the closing page and the step then
    // both answer with the code for parts.
    addLine(server.world.incidents.find('30026'), 4, materials.ssd)
    const page = { incidentId: '30026', groupId: '' }
    expect(await engineer.call(closePage, page)).toMatchObject({ code: 50004 })
    expect(await takeStep('30026', close)).toMatchObject({ code: 50004 })
  })

  it('can be worked only by its current handler', async () => {
    // The ids are valid and current, so the refusal depends on the user alone.
    const step = { ...stepIdsOf(await detailOf('30001')), ...noPosition, type: 1 }
    expect(await connect(server, 'fieldtech').call(nextStep, step)).toMatchObject({ code: 500 })
    expect(await stateOf('30001')).toBe('待接单')
  })
})

it('leads an order of the regional coordination to the visit', async () => {
  const id = '30008'
  const { call } = engineer
  const appointment = async () => (await detailOf(id)).appointmentVo
  // Kept from before the acceptance, to post it later as an outdated id.
  const { activityId } = (await detailOf(id)).incActivityInfo
  expect(await call(sureAcceptByEngineer, { incidentId: id })).toMatchObject(accepted)
  // An order can be accepted once; a second acceptance finds nothing left to accept.
  expect(await call(sureAcceptByEngineer, { incidentId: id })).toMatchObject({
    code: 500,
  })
  expect(await appointment()).toMatchObject({ incDetailedStatus: 7, showAppointmentForm: 1 })

  // Acceptance starts a new activity record, so the id has to be read again.
  const { activityId: processActivityId } = (await detailOf(id)).incActivityInfo
  const form = { id: `yy-${id}`, incidentId: id, processActivityId, appointmentStatus: 3 }
  const made = { ...form, appointmentDate: '2030/05/06 14:30', remarks: '' }
  const submit = (fields: AppointmentRecord) => call(changeAppointmentForm, fields)
  // The form is complete, but it carries the id from before the acceptance and is refused.
  expect(await submit({ ...made, status: 1, processActivityId: activityId })).toMatchObject({
    code: 500,
  })
  // Status 0 only saves the form: it stays open with the chosen appointment status, and the order
  // doesn't move.
  await submit({ ...made, status: 0 })
  expect(await appointment()).toMatchObject({
    showAppointmentForm: 1,
    incAppointmentForm: { appointmentStatus: '3', approvalStatus: -1 },
  })
  // Status 1 submits it. The form disappears, the visit button takes its place, and "2030/05/06
  // 14:30" is shown as "2030-05-06 14:30:00".
  await submit({ ...made, status: 1 })
  expect(await appointment()).toMatchObject({
    showAppointmentForm: 0,
    showVisitBtn: 1,
    makeVisitTime: '2030-05-06 14:30:00',
  })
  expect(await stateOf(id)).toBe('待上门')

  // A visit that can't take place sends the order back to booking, and the old form and visit time
  // are cleared so that a new appointment starts empty.
  const visit = { incidentId: id, visitStatus: 3, unableVisitReason: '1' } as const
  const { activityId: current } = (await detailOf(id)).incActivityInfo
  await call(markIncVisitStatus, { ...visit, activityId: current })
  expect(await stateOf(id)).toBe('待预约')
  expect((await appointment()) || {}).toMatchObject({ incAppointmentForm: null, makeVisitTime: '' })
})

/** Each count of the two tabs, paired with its list. */
async function countsAndLists({ call }: ReturnType<typeof connect>) {
  const total = async (answer: Promise<{ total: unknown }>) => Number((await answer).total)
  const counts = (await call(lists.getIncTabListCount)).data
  const overview = (await call(lists.getTodayOverviewStatistics)).data
  const today = (status: number, advanceAllocationFlag?: 1) =>
    total(call(lists.getTodayIncList, { ...firstPage, status, advanceAllocationFlag }))
  const ofType = (type: number) => total(call(lists.v2getIncList, { ...firstPage, type }))
  const visits = { ...firstPage, type: 0, username: '', orderType: '' } as const
  // The counts come as numbers, texts or null, hence the unknown; the comparison converts them,
  // and null becomes 0.
  const pairs: [unknown, number][] = [
    [counts.todayWaitReceiveIncCount, await today(1)],
    [counts.todayWaitVisitIncCount, await today(2)],
    [counts.todayWaitArrivedIncCount, await today(3)],
    [counts.todayInServiceIncCount, await today(4)],
    [counts.todayAbnormalIncCount, await today(5)],
    [counts.tomorrowIncCount, await today(6)],
    [counts.advanceAllocationIncCount, await today(1, 1)],
    [counts.tomorrowIncVisitCount, await total(call(lists.getTomorrowIncVisitList, visits))],
    [counts.afterTomorrowIncCount, await total(call(lists.getAfterTomorrowIncList, visits))],
    [(await call(lists.getAppMenuCount)).incCount, (await ofType(1)) + (await ofType(2))],
    [
      (await call(lists.getNotReplyCount)).data,
      await total(call(lists.getNotReplyIncidentList, firstPage)),
    ],
  ]
  // The position that the overview gives an item is the status that opens its list.
  for (const { itemCount, idxStatus: status } of overview.itemList) {
    const fields = { ...firstPage, status, searchName: '' }
    pairs.push([itemCount, await total(call(lists.getTodayOverviewStatisticsIncList, fields))])
  }
  return pairs
}

it('every count equals its list, for every user and after every change', async () => {
  const users = ['engineer', 'coordinator'].map((name) => connect(server, name))
  // Goes through the users one after the other and reads everything anew, so it can be repeated
  // after each change.
  const compare = async () => {
    for (const user of users) {
      for (const [count, listed] of await countsAndLists(user)) expect(Number(count)).toBe(listed)
    }
  }
  await compare()
  await takeStep('30001')
  // One exception is acknowledged by the id of its order, the next by the id of its special fee.
  await engineer.call(lists.zhiXiaoKnown, { incidentId: '30033', specialCostId: '' })
  await engineer.call(lists.zhiXiaoKnown, { incidentId: '', specialCostId: '8002' })
  const refusal = { ...stepIdsOf(await detailOf('30004')), type: 1, describe: '时间冲突' }
  await engineer.call(refuseInc, refusal)
  await compare()
  // After both acknowledgements the engineer has no exception left. Without this check the
  // comparison would also pass if neither call had any effect, as count and list would still
  // agree.
  const { total } = await engineer.call(lists.getTodayIncList, { ...firstPage, status: 5 })
  expect(total).toBe(0)
})

it('finds and sorts the orders of the work-order tab', async () => {
  // Searches the orders in service with a page large enough for the checks; the given fields
  // replace the defaults.
  const list = async (fields: Partial<FieldsOf<typeof lists.v2getIncList>>) => {
    const { rows } = await engineer.call(lists.v2getIncList, {
      ...firstPage,
      type: 2,
      pageSize: 50,
      ...fields,
    })
    return rows
  }
  const banks = await list({ projectName: '银行' })
  // An empty result would pass the check below, so there must be more than one match.
  expect(banks.length).toBeGreaterThan(1)
  expect(banks.every(({ projectName }) => projectName.includes('银行'))).toBe(true)
  const visits = (await list({ sort: 'smsjzx' })).map(({ appointmentTime }) => appointmentTime)
  // The times are texts with the year first, so sorting them as text is the same as sorting by
  // time.
  expect(visits).toEqual(visits.toSorted())
  // This holds only while no two of these orders share a creation time: a stable sort keeps ties
  // in the same order both ways.
  expect((await list({ sort: 'kdsjzx' })).map(({ id }) => id)).toEqual(
    (await list({ sort: 'kdsjdx' })).map(({ id }) => id).reverse(),
  )
  // Page 2 of 10 has to be entries 11 to 20 of the long list, which are the indexes 10 to 19.
  expect(await list({ pageNo: 2, pageSize: 10 })).toEqual((await list({})).slice(10, 20))
})
