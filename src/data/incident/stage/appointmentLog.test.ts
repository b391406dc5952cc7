import { expect, test } from 'vitest'
import { logRowsOf, type AppointmentLogEntry } from './appointmentLog'

const rowsOf = (given: Partial<AppointmentLogEntry>) =>
  Object.fromEntries<string | undefined>(
    logRowsOf({
      createDate: 'created',
      appointmentStatus: 4,
      reason: 'reason',
      coordinationApprovalDescription: 'coordination',
      coordinationApprovalTime: 'monday',
      firstPartyApprovalDescription: 'first party',
      firstPartyApprovalTime: 'tuesday',
      ...given,
    }),
  )

test.each([
  [0, 1, 'reason', '无'],
  [1, '1', 'coordination', 'monday'],
  ['2', 2, 'first party', 'tuesday'],
  [1, -1, '未开启审核，自动通过', 'created'],
  [1, '', 'reason', '无'],
])('review status %j at level %j shows %s', (approvalStatus, approvalNum, opinion, time) => {
  expect(rowsOf({ approvalStatus, approvalNum })).toMatchObject({
    '【审核意见】': opinion,
    '【审核时间】': time,
  })
})

test('a failed contact has no review rows, and a change no status row', () => {
  const labels = Object.keys(rowsOf({ appointmentStatus: '1' }))
  expect(labels).toEqual(['【预约状态】', '【失败原因】', '【备注】'])
  expect(rowsOf({})).not.toHaveProperty('【预约状态】')
})
