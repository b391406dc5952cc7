/*
 * Checks the path of a hang-up: the step's definition becomes an offer with reasons, the draft is
 * validated, and a valid draft becomes the record to post.
 */
import { expect, test } from 'vitest'
import { hangUpBody, validateHangUp, hangUpOfferOf } from './hangUp'
import { sampleIncident } from '../order/sampleIncident'

test('a step has its hang-up reasons even if it offers no hang-up button', () => {
  // The second state has no text and is dropped. The empty label below falls back to "原因".
  const stateList = [{ detailState: '等待备件', detailId: 4 }, { detailState: '' }]
  const exception = { name: '挂起', label: '', state: '1' }
  const reasons = [{ value: '等待备件', act: 4 }]
  const offer = { offered: true, name: '挂起', label: '原因', reasons }
  expect(hangUpOfferOf({ exception, stateList })).toEqual(offer)
  expect(hangUpOfferOf({ exception: { ...exception, state: 0 }, stateList }).offered).toBe(false)
  expect(hangUpOfferOf('')).toEqual({ offered: false, name: '', label: '原因', reasons: [] })
})

test('a hang-up needs a reason and a time', () => {
  const files = ['a', 'c'].map((id) => ({
    id,
    ossUrl: '',
    fileType: '.jpg',
    oldFileName: id,
    fileSize: 1,
  }))
  const draft = { reason: [], resumeTime: '', files, remarks: '' }
  // An empty `act` is posted as `hangupStateId` 0.
  const reason = [{ value: '客户不在', act: '' }]
  expect(validateHangUp(draft)).toBe('请选择原因')
  expect(validateHangUp({ ...draft, reason })).toBe('请选择计划解挂时间')
  const ready = { ...draft, reason, resumeTime: '2024-05-06 14:30' }
  expect(validateHangUp(ready)).toBeUndefined()
  // The time is picked to the minute, so ":00" is appended, and the file ids are joined in their
  // order.
  expect(hangUpBody(sampleIncident(), ready)).toMatchObject({
    planHangdownTime: '2024-05-06 14:30:00',
    hangupFile: 'a,c',
    hangupStateId: 0,
    activityId: 'step1',
    activityRecordId: 'record1',
  })
})
