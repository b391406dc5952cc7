/*
 * Checks the pure functions that decide whether a work-order step may go on, what its main button
 * does and what is posted. Each test builds an order with sampleIncident, overriding just the
 * fields that matter, and passes it to the engine directly, so no request or store is involved.
 * The blocker tests also share a fully completed piece of work and spoil it bit by bit. Flags
 * appear both as numbers and as strings, because the engine has to treat 1 and '1' alike.
 */
import { describe, expect, test } from 'vitest'
import { fieldOf } from './activityForm'
import { sampleIncident } from '../order/sampleIncident'
import {
  actionOf,
  marksVisit,
  needsLocation,
  resignRouteParam,
  sopBody,
  sopStepsOf,
  confirmedSopIds,
  stepBody,
  validateStep,
  tempSaveBody,
  verifiesLocalParts,
  type StepAction,
  type StepBlocker,
  type StepWork,
} from './stepEngine'

/** A step on which everything has been done. */
const done: StepWork = {
  fields: [],
  fault: { faultId: '1', faultName: '打印机' },
  sopSteps: [],
  statementAccepted: true,
  cusSign: 'f1',
  clockedIn: true,
  canClockIn: true,
}

describe('what blocks a step', () => {
  const everything = sampleIncident({
    incBaseInfo: { isOpenBreakdownClassify: 1, cusEquSn: 'SN1' },
    incActivityInfo: {
      isBreakdownClassifyVerify: 1,
      isBreakdownClassifyRequired: '1',
      isCusSign: 1,
      isSignRequired: 1,
      isEnableStatement: 1,
      isClockIn: 1,
      isClockInRange: '1',
    },
  })
  const empty = fieldOf({
    activityFieldName: '说明',
    activityFieldType: 'text',
    activityFieldRequired: '1',
  })
  // Placed before the empty field in a case below, so the expected position 1 proves that the
  // blocker carries the field's index.
  const filled = { ...empty, activityFieldValue: '已修好' }
  // Blocks only while isNotSelect is 1 and isSelected is not. The last two cases each undo one of
  // these conditions.
  const sop = { id: 's1', incSopId: 'i1', tagContent: '断电', isNotSelect: 1, isSelected: 0 }

  // From here each constant adds a failure that validateStep checks earlier than the previous one:
  // fault class, statement, signature, clock-in. As only the first blocker is returned, the
  // expected text changes each time, which pins the order of the checks.
  const unclassed = { ...done, fault: { faultId: '', faultName: '' } }
  const unaccepted = { ...unclassed, statementAccepted: false }
  const unsigned = { ...unaccepted, cusSign: '' }
  const unclocked = { ...unsigned, clockedIn: false }

  // Each case also includes the blockers of the previous cases.
  test.each<[StepWork, boolean, StepBlocker | undefined]>([
    [done, true, undefined],
    [unclassed, true, { text: '故障分类确认未选择！', at: 'faultClass' }],
    [unaccepted, true, { text: '请您去点击签名,签署协议', at: 'signature' }],
    [unsigned, true, { text: '请您去点击签名!', at: 'signature' }],
    [unclocked, true, { text: '请您去打卡!', at: 'clockIn' }],
    [
      { ...unclocked, canClockIn: false },
      true,
      { text: 'h5暂时不支持打卡 请到App打卡', at: 'clockIn' },
    ],
    [{ ...unclocked, fields: [filled, empty] }, true, { text: '请输入 说明', at: 1 }],
    [{ ...done, fields: [empty] }, false, undefined],
    [
      { ...unclocked, fields: [empty], sopSteps: [sop] },
      true,
      { text: '请先点击确认‘服务步骤（SSP）’', at: 'ssp' },
    ],
    [{ ...done, sopSteps: [{ ...sop, isSelected: '1' }] }, true, undefined],
    [{ ...done, sopSteps: [{ ...sop, isNotSelect: '' }] }, true, undefined],
  ])('with validation $1 the blocker is $2', (work, validate, blocker) => {
    expect(validateStep(everything, work, validate)).toEqual(blocker)
  })

  test('nothing blocks a step without requirements', () => {
    // The work lacks everything, yet passes: a missing signature or clock-in counts only when the
    // order's flags ask for it.
    const work = { ...unclocked, sopSteps: [], canClockIn: false }
    expect(validateStep(sampleIncident(), work, true)).toBeUndefined()
  })
})

describe('the action of the main button', () => {
  // Turns type 4 into interForward, because that row of the rules comes before closePage. Types 1
  // and 2 match even earlier and keep their action, and type 0 is rejected before the rules are
  // tried.
  const settlement = { isOpenBmIncBillCompare: 1 }
  // All three values are needed for a rating. With usedType 6 the order gives nextStep even for
  // type 4. With usedType 7 the responsible user must be the current one, but type 3 still gives
  // interForward, as its row precedes closePage.
  const grabbed = { dispatchType: 1, dynamicAssigneeType: '4', engineerType: 3 }

  test.each<[number | string, object, number, StepAction | undefined]>([
    [1, {}, 0, 'accept'],
    ['2', {}, 0, 'nextStep'],
    [3, {}, 0, 'interForward'],
    [4, {}, 0, 'closePage'],
    [0, settlement, 0, undefined],
    [5, {}, 0, undefined],
    ['', {}, 0, undefined],
    [1, settlement, 0, 'accept'],
    [2, settlement, 0, 'nextStep'],
    [4, settlement, 0, 'interForward'],
    [4, grabbed, 6, 'nextStep'],
    [3, { ...grabbed, responsibleUser: 'me' }, 7, 'interForward'],
  ])('type %s, %o, step kind %i: %s', (buttonType, incBaseInfo, usedType, action) => {
    const mainButtonInfo = { buttonType }
    const detail = sampleIncident({ incBaseInfo, incActivityInfo: { usedType }, mainButtonInfo })
    expect(actionOf(detail, 'me')).toBe(action)
  })
})

test('local parts are verified first, or just before assigning', () => {
  const when = (buttonType: number, incBaseInfo: object) => {
    const detail = sampleIncident({ incBaseInfo, mainButtonInfo: { buttonType } })
    return [verifiesLocalParts(detail, 'first'), verifiesLocalParts(detail, 'assigning')]
  }
  expect(when(2, { isPartVerify: '1' })).toEqual([true, true])
  expect(when(3, { isPartVerify: 1 })).toEqual([false, true])
  // The settlement flag postpones the check just as button type 3 does. The second value depends
  // on isPartVerify alone, so it is also true in the first case, where the check already applies
  // at the start.
  expect(when(2, { isPartVerify: 1, isOpenBmIncBillCompare: 1 })).toEqual([false, true])
  expect(when(2, { isPartVerify: '' })).toEqual([false, false])
})

test('only certain steps need the position or mark the visit', () => {
  // Everything else that marksVisit needs is switched on here, so usedType alone decides its
  // result.
  const step = (buttonName: string, usedType: string, isRequiredGps: number) =>
    sampleIncident({
      incBaseInfo: { isRequiredGps },
      incActivityInfo: { usedType },
      mainButtonInfo: { buttonType: 2, buttonName },
      newRegionalCoordination: true,
      appointmentVo: { id: 'a1', showVisitBtn: '1' },
    })
  expect(needsLocation(step('到达现场', '2', 1))).toBe(true)
  expect(needsLocation(step('到达现场', '2', 0))).toBe(false)
  // The button's name is compared with a fixed list, so the GPS flag alone doesn't require a
  // position.
  expect(needsLocation(step('下一步', '2', 1))).toBe(false)
  expect(marksVisit(step('到达现场', '2', 1))).toBe(true)
  expect(marksVisit(step('到达现场', '1', 1))).toBe(false)
})

test('a step is posted with the ids under the names that the back end expects', () => {
  const detail = sampleIncident({
    mainButtonInfo: { buttonType: '2' },
    formSkipButtonInfo: { buttonName: '跳过' },
  })
  const position = { latitude: 31.2, longitude: 121.5 }
  // The activity's own activityId, 'step1', is posted as currentActivityId, while activityId
  // carries 'record1'. Mixing them up would still compile, as both are strings. isSkip is 1
  // because validation is off and the order has a skip button.
  expect(stepBody(detail, done, position, false)).toEqual({
    isStatement: 1,
    ...position,
    cusSign: 'f1',
    type: '2',
    incidentId: 'inc1',
    currentActivityId: 'step1',
    activityId: 'record1',
    breakdownClassifyId: '1',
    breakdownClassifyName: '打印机',
    isRequiredGps: '',
    responsibleUser: '',
    engineer: '',
    projectId: 'p1',
    isSkip: 1,
  })
  // With validation on, isSkip is 0 although the skip button exists.
  expect(resignRouteParam(detail, done, true)).toMatchObject({ type: '2', isSkip: 0 })
})

test('the service steps are posted with the ticks of the engineer', () => {
  const step = (id: string, isSelected: string | number) => ({
    id,
    incSopId: `i${id}`,
    tagContent: '',
    isSelected,
  })
  const detail = sampleIncident({
    activitySopInfo: { sopDetailVoList: [step('1', '1'), step('2', ''), step('3', 1)] },
  })
  expect(confirmedSopIds(detail)).toEqual(['1', '3'])
  // The engineer's ticks replace the stored ones: step 2 is switched on, and step 3 goes off
  // although the server had it confirmed. Unticked steps are still posted, with 0.
  const steps = sopStepsOf(detail, ['1', '2'])
  expect(sopBody(detail, steps)).toEqual({
    incidentId: 'inc1',
    processActivityId: 'step1',
    sopList: [
      { isSelected: 1, sopId: '1', incSopId: 'i1' },
      { isSelected: 1, sopId: '2', incSopId: 'i2' },
      { isSelected: 0, sopId: '3', incSopId: 'i3' },
    ],
  })
})

test('a saved file names the position of its field, and has an address', () => {
  const file = { id: 'f1', ossUrl: '', fileType: '.png', oldFileName: 'a', fileSize: 1 }
  const fields = [
    { activityFieldName: '说明', activityFieldType: 'text' },
    { activityFieldName: '照片', activityFieldType: 'attachment', uploadPictureList: [file] },
  ]
  const { formData } = tempSaveBody(sampleIncident(), fields, ({ id }) => `/pictures/${id}`)
  // formData is JSON text, so it is parsed first. The empty object matches whatever the text field
  // holds. The index 1 counts all fields, not just those with attachments.
  expect(JSON.parse(formData)).toMatchObject([
    {},
    { uploadPictureList: [{ id: 'f1', columnIndex: 1, ossUrl: '/pictures/f1' }] },
  ])
})
