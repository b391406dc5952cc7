/*
 * Checks which exception cards users see for an order, by changing the world directly and then
 * reading the list through the API as a given user. Each test starts its own server, so changes
 * made in one don't reach the next.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { getTodayIncList, zhiXiaoKnown } from '@/data/incident/lists/endpoints'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'
import { decideFee } from '../fees/fees'
import { rejectForm } from './tasks'

let server: Backend
beforeEach(async () => void (server = await startBackend()))
afterEach(() => server.close())

/** The user's cards of one order under 异常. */
async function exceptionsOf(username: string, incidentId: string) {
  const query = { pageNo: 1, pageSize: 50, status: 5 }
  const { rows } = await connect(server, username).call(getTodayIncList, query)
  return rows.filter((row) => row.incidentId === incidentId)
}

it('lists a rejection for the engineer, not for the reviewer who holds the order', async () => {
  const incident = server.world.incidents.find('30116')
  // Both names are taken before the rejection, so the checks use the same two users whatever it
  // does to the order.
  const { handler: reviewer, engineer } = incident
  rejectForm(server.world, incident, { reviewer, reason: '模糊', fieldNames: [], fileIds: [] })
  expect(await exceptionsOf(reviewer, incident.id)).toEqual([])
  expect(await exceptionsOf(engineer, incident.id)).toMatchObject([{ abnormalCause: '模糊' }])
})

it('keeps a second exception of an order, and shows it after the first', async () => {
  const { id, fees } = server.world.incidents.find('30172')
  decideFee(fees[0]!, 'refused', '未提前报备')
  // `toMatchObject` also compares the array length, so exactly one card is expected although the
  // order has two exceptions. Once 8007 is acknowledged, 8004 takes its place.
  expect(await exceptionsOf('applicant', id)).toMatchObject([{ operationDataId: '8007' }])
  await connect(server, 'applicant').call(zhiXiaoKnown, { incidentId: '', specialCostId: '8007' })
  expect(await exceptionsOf('applicant', id)).toMatchObject([{ operationDataId: '8004' }])
})
