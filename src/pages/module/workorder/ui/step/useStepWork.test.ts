/*
 * Checks how long the input on a service step lives: it has to survive a reload of the same step
 * and a second opening of the page, and end when the order moves on to another step. The tests go
 * through `open`, which starts `useStepWork` on a loaded record and reads the result back through
 * `entered().workOn`. Drafts, signatures and shown steps are kept outside the composable and
 * shared by the tests, so each test uses its own incident ids.
 */
import { afterAll, expect, test } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { signatureOf } from '@/data/incident/store'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { requireClockIn, useStepChoices, useStepWork } from './useStepWork'

const form: ActivityForm = {
  activityId: 'step1',
  processInstanceId: '1',
  activityFieldInfoList: [{ activityFieldName: '说明', activityFieldType: 'text' }],
}

/** Each load gives a new record object, here always with the same content. */
const load = (incidentId: string, activityRecordId: string, isHistoryClockInRecord = 1) =>
  sampleIncident({
    incBaseInfo: { incidentId },
    incActivityInfo: {
      activityRecordId,
      isHistoryClockInRecord,
      breakdownClassifyList: [{ id: '1', name: '硬件' }],
    },
    activitySopInfo: { sopDetailVoList: [{ id: 's1', incSopId: 'i1', tagContent: '断电' }] },
  })

/**
 * No component owns the watchers and computed values here, so this scope collects them and stops
 * them together at the end.
 */
const scope = effectScope()
afterAll(() => scope.stop())
/**
 * Each call acts as a newly opened page with its own ref, so what a second call for the same ids
 * sees can only come from the shared state.
 */
function open(incidentId: string, activityRecordId = 'record1') {
  const detail = shallowRef(load(incidentId, activityRecordId))
  const work = scope.run(() => useStepWork(detail, () => form))!
  const seen = () => {
    const { fields, fault, sopSteps, ...rest } = work.entered().workOn(detail.value)
    return {
      text: fields[0]?.activityFieldValue,
      fault: fault.faultId,
      confirmed: sopSteps[0]?.isSelected,
      clockedIn: rest.clockedIn,
      signature: [rest.cusSign, rest.statementAccepted],
    }
  }
  return { detail, work, seen }
}

test('what was done on a step outlives its reloads, and ends with the step', () => {
  const { detail, work, seen } = open('inc1')
  work.edit('说明', { value: '更换硬盘' })
  work.handleChange(['1'])
  work.checkSopId(work.sopSteps.value[0]!)
  Object.assign(signatureOf('inc1'), { qinMinId: 'f1', isDetailShengMIng: true })
  const done = {
    text: '更换硬盘',
    fault: '1',
    confirmed: 1,
    clockedIn: true,
    signature: ['f1', true],
  }
  expect(seen()).toEqual(done)
  detail.value = load('inc1', 'record1')
  expect(seen()).toEqual(done)
  expect(open('inc1').seen(), 'opened again').toEqual(done)

  // After a hang-up the server still knows the earlier clock-in.
  requireClockIn(detail.value)
  // The step key is unchanged, so `begin` keeps the entry with `isClockInDue`, which outweighs the
  // record's 1 until `clockedIn` clears it.
  detail.value = load('inc1', 'record1')
  expect(seen()).toEqual({ ...done, clockedIn: false })
  work.clockedIn(detail.value, { time: '', address: '' })
  expect(seen()).toEqual(done)
  // The reload also drops the clock-in made on the page, so only the record's 0 is left to decide.
  detail.value = load('inc1', 'record1', 0)
  expect(seen(), 'no longer counted by the server').toEqual({ ...done, clockedIn: false })

  // Under a new record id `begin` replaces the shown step and deletes the signature. The clock-in
  // counts again because the new entry has none due and the record says 1.
  detail.value = load('inc1', 'record2')
  expect(seen()).toEqual({
    text: '',
    fault: '',
    confirmed: 0,
    clockedIn: true,
    signature: ['', false],
  })
})

// Both pages stay active, and `begin` may delete only the signature stored under its own incident
// id.
test('opening a second order doesn’t clear the signature of the first', () => {
  const below = open('inc2')
  Object.assign(signatureOf('inc2'), { qinMinId: 'f2', isDetailShengMIng: true })
  expect(open('inc3').seen().signature).toEqual(['', false])
  expect(below.seen().signature).toEqual(['f2', true])
})

// Both drafts belong to the same step and differ only in the prefix of their key, `viewed` or
// `step`.
test('changes on a read-only page stay out of the working draft', () => {
  const working = open('inc4')
  Object.assign(signatureOf('inc4'), { qinMinId: 'f4', isDetailShengMIng: true })
  const before = working.seen()
  const viewed = scope.run(() => useStepChoices(working.detail, { readOnly: true }))!
  viewed.handleChange(['1'])
  viewed.checkSopId(viewed.sopSteps.value[0]!)
  expect([viewed.faultPath.value[0]?.id, viewed.sopSteps.value[0]?.isSelected]).toEqual(['1', 1])
  expect(working.seen()).toEqual(before)
})

// With an empty record id, the key must still differ by order, or inc6 would show the text typed
// for inc5.
test('orders whose steps have no record id don’t share their input', () => {
  open('inc5', '').work.edit('说明', { value: '更换硬盘' })
  expect(open('inc6', '').seen().text).toBe('')
})
