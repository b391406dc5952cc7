/*
 * Pins the rules of a booking review: validateVerdict checks what the reviewer entered, auditOf
 * builds the request from it, and slotOf formats the booked time.
 */
import { expect, it } from 'vitest'
import { auditOf, slotOf, validateVerdict, type BookingDecision } from './appointmentReview'

const verdict = { classPath: [], opinion: '可以' }

// Number('') is 0, so an empty isAppointment needs a class just as 0 does. The class is checked
// before the opinion, and a refusal needs no class.
it.each<[number | string, BookingDecision, string, string | undefined]>([
  [0, 1, '', '请选择改约分类'],
  ['0', 1, '可以', '请选择改约分类'],
  ['', 1, '可以', '请选择改约分类'],
  [0, 2, '', '请输入审核意见'],
  [0, 2, '不行', undefined],
  ['1', 1, '可以', undefined],
])(
  'validates a review with isAppointment %j, decision %i, opinion "%s" and no class',
  (kind, decision, opinion, error) => {
    expect(validateVerdict({ ...verdict, opinion }, decision, kind)?.message).toBe(error)
  },
)

it.each([
  ['1', 'coordinationApprovalDescription'],
  [2, 'firstPartyApprovalDescription'],
  [-1, 'firstPartyApprovalDescription'],
  ['', 'firstPartyApprovalDescription'],
])('review %j of an appointment sends %s and no class code', (approvalNum, field) => {
  // toStrictEqual also fails on a key that holds undefined, so changeContractClass has to be
  // absent, not merely empty.
  expect(auditOf({ approvalId: '7', approvalNum }, verdict, 1, 1)).toStrictEqual({
    id: '7',
    changeContractStatisticsType: '',
    changeContractClassName: '',
    approvalStatus: 1,
    [field]: '可以',
  })
})

it('shows a slot only with both of its ends', () => {
  const startTime = '2024-05-06 09:00:00'
  expect(slotOf({ startTime, endTime: '2024-05-06 11:30:00' })).toBe('09:00~11:30')
  expect(slotOf({ startTime, endTime: '' })).toBe('')
})
