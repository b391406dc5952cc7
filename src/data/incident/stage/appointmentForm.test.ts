import { expect, test } from 'vitest'
import {
  appointmentBody,
  appointmentDraftOf,
  validateAppointment,
  canEditAppointment,
  reasonsOf,
  visitSlotOf,
  validateVisitTime,
  type AppointmentDraft,
} from './appointmentForm'
import { sampleIncident } from '../order/sampleIncident'

const empty = appointmentDraftOf('')
const failed: AppointmentDraft = { ...empty, appointmentStatus: 1, failReason: 'r1' }

test.each<[AppointmentDraft, string | undefined]>([
  [empty, '请选择预约状态'],
  [{ ...empty, appointmentStatus: 3, failReason: 'r1' }, '请选择预约时间'],
  [{ ...failed, appointmentStatus: 2 }, '请选择未预约原因'],
  [{ ...empty, appointmentStatus: 1, noAppointmentReason: 'r2' }, '请选择失败原因'],
  [failed, undefined],
])('the appointment form %j gives %s', (draft, validationError) => {
  expect(validateAppointment(draft)).toBe(validationError)
})

test('only the chosen outcome is sent', () => {
  const detail = sampleIncident({ appointmentVo: { id: 'a1' } })
  const form = { activityId: 'step1', processInstanceId: 'i1' }
  const draft = { ...failed, appointmentDate: '2024/05/06 14:30', remarks: '周一' }
  const record = { id: 'a1', status: 1, incidentId: 'inc1', processActivityId: 'step1' }
  expect(appointmentBody(detail, form, draft, 1)).toEqual({
    ...record,
    appointmentStatus: 1,
    failReason: 'r1',
    failExplain: '',
  })
  expect(appointmentBody(detail, form, { ...draft, appointmentStatus: 3 }, 1)).toEqual({
    ...record,
    appointmentStatus: 3,
    appointmentDate: '2024/05/06 14:30',
    remarks: '周一',
  })
})

test('a stored form can be changed as a draft and after a refusal', () => {
  const editable = (approvalStatus: number | string) =>
    canEditAppointment({ id: 'a1', incAppointmentForm: { approvalStatus } })
  expect(['-1', 2, 0, '1'].map(editable)).toEqual([true, true, false, false])
  expect(canEditAppointment({ id: 'a1', incAppointmentForm: '' })).toBe(true)
})

test('a stored reason can be shown although it is no longer offered', () => {
  const [nobody, wrong] = [
    { name: '无人接听', value: '1' },
    { name: '号码错误', value: '2' },
  ]
  const reasons = (failReason: string) =>
    reasonsOf(
      {
        id: 'a1',
        appointmentFailedReasonList: [nobody],
        incAppointmentForm: { failReason, failReasonName: wrong.name },
      },
      1,
    )
  expect(reasons('1')).toEqual([nobody])
  expect(reasons('2')).toEqual([nobody, wrong])
})

test('the slot is the hour before the visit, or the stored one', () => {
  const slot = (appointmentDate: string, startTime = '') =>
    visitSlotOf(
      { ...empty, appointmentDate },
      {
        id: 'a1',
        incAppointmentForm: { appointmentDate: '2024-05-06 14:30:00', startTime },
      },
    )
  expect(slot('2024/05/06 00:30')).toBe('23:30~00:30')
  expect(slot('2024-05-06 14:30:00', '2024-05-06 12:00:00')).toBe('12:00~14:30')
  expect(slot('2024/05/07 09:00', '2024-05-06 12:00:00')).toBe('08:00~09:00')
  expect(slot('')).toBe('')
})

test('a visit cannot be earlier than the order’s creation', () => {
  const created = '2024-05-06 14:30:00'
  expect(validateVisitTime('2024/05/06 14:30', created)).toBeUndefined()
  expect(validateVisitTime('2024/05/06 14:29', created)).toBe(
    '请选择大于2024/05/06 14:30:00的时间段',
  )
  expect(validateVisitTime('2024/05/06 14:29', '')).toBeUndefined()
})
