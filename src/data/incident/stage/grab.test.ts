import { expect, test } from 'vitest'
import { grabPhaseOf } from './grab'
import { sampleIncident } from '../order/sampleIncident'

test.each([
  ['08:59:59', 'before'],
  ['09:00:00', 'open'],
  ['10:00:00', 'over'],
])('at %s grabbing is %s', (time, phase) => {
  const incBaseInfo = { grabStartTiem: '2024-05-06 09:00:00', grabEndTime: '2024-05-06 10:00:00' }
  const now = new Date(`2024-05-06T${time}`)
  expect(grabPhaseOf(sampleIncident({ incBaseInfo }), now)).toBe(phase)
  expect(grabPhaseOf(sampleIncident(), now)).toBeUndefined()
})
