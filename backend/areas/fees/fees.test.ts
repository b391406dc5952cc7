/*
 * Checks the fee and booking rules against a running backend: that counts agree with lists, that a
 * decision is final, and that an unreviewed change works at once. Some tests go through the client
 * calls, the last one straight to the world in memory. Each test gets a fresh server, so a fee
 * decided in one is waiting again in the next.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import * as api from '@/data/fees/endpoints'
import { homeStatistics } from '@/data/incident/lists/endpoints'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'
import { requestBooking } from './bookings'

let server: Backend
beforeEach(async () => void (server = await startBackend()))
afterEach(() => server.close())

it.each(['applicant', 'coordinator'])('the counts of %s equal the waiting lists', async (name) => {
  const { call } = connect(server, name)
  const query = { pageNo: 1, pageSize: 10, incidentCode: '' }
  const fees = await call(api.getWaitSpecialCostIncidentList, query)
  const changes = await call(api.changeContractToConfirmList, query)
  // Without this, two empty lists would match two zero counts and prove nothing.
  expect(Math.min(fees.rows.length, changes.rows.length)).toBeGreaterThan(0)
  expect(await call(homeStatistics)).toMatchObject({
    statistics: { waitSpecialCost: fees.total, waitAppointment: changes.total },
  })
})

it('lets only a reviewer decide a fee, and only once', async () => {
  const refuse = (name: string) =>
    connect(server, name).call(api.approvalSpecialCost, {
      specialCostId: '8003',
      engineerAmount: '0',
      approvalContent: '不符合条件',
      approvalStatus: 3,
    })
  // The order matters: the engineer's attempt must leave the fee waiting, or the coordinator's
  // first decision would fail.
  expect(await refuse('engineer')).toMatchObject({ msg: '您无权审批该特费申请' })
  expect(await refuse('coordinator')).toMatchObject({ code: 0 })
  expect(await refuse('coordinator')).toMatchObject({ msg: '该特费申请已审批' })
})

it('moves the visit at once for a change that needs no review', () => {
  const incident = server.world.incidents.find('30010')
  const visitTime = new Date(2030, 0, 5, 10)
  const change = { incident, kind: 'change', applicant: 'engineer', remarks: '' } as const
  requestBooking(server.world, { ...change, approvalNum: -1, visitTime })
  // This is accepted because the change before it was decided at once and no longer waits. It
  // waits itself, so the visit keeps the earlier time and the next request is refused.
  requestBooking(server.world, { ...change, approvalNum: 1, visitTime: new Date(2030, 0, 6) })
  expect(incident.visitTime).toEqual(visitTime)
  expect(() => requestBooking(server.world, { ...change, approvalNum: 1 })).toThrow('待确认')
})
