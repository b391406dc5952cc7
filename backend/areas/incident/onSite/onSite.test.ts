/*
 * Checks the on-site routes through a running backend, mostly against seeded orders and reports.
 * Tests call endpoints through a connected client, and some also read or change server.world
 * directly to reach a state that would take many calls. Each test starts its own backend and
 * closes it afterwards, so such changes do not leak into the next one.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { getAttachments } from '@/data/files/endpoints'
import * as api from '@/data/incident/onSite/endpoints'
import { addRecordReplyThird, getRecord } from '@/data/incident/progress/endpoints'
import { cancelInc } from '@/data/incident/transitions/endpoints'
import { startBackend, type Backend } from '../../../server'
import { connect } from '../../../testClient'
import { currentOf } from '../records'

let server: Backend
beforeEach(async () => void (server = await startBackend()))
afterEach(() => server.close())

/**
 * Returns the trajectory as one list of nodes per pass, so callers flatten it when they need a
 * single sequence.
 */
async function passesOf(incidentId: string) {
  const fields = { incidentId, isBack: 0, activityRecordId: '' }
  const { data } = await connect(server).call(api.getIncProcessTrajectory, fields)
  return data.map(({ nodeList }) => nodeList)
}

it('lists every kind of node for the long-lived order, in the order of time', async () => {
  const passes = await passesOf('30150')
  const nodes = passes.flat()
  expect(passes).toHaveLength(4)
  expect(new Set(nodes.map(({ type }) => type)).size).toBe(12)
  const times = nodes.map((node) => `${node.operationDate} ${node.operationTime}`)
  // toSorted returns a copy, so the comparison is with the order as received. The texts sort by
  // date first and then by time.
  expect(times).toEqual(times.toSorted())
})

it('adds a cancellation to the trajectory', async () => {
  const { call } = connect(server)
  const incidentId = '30011'
  // The cancellation names both the current record and its step, so they are read before the call
  // changes the order.
  const { id, step } = currentOf(server.world.incidents.find(incidentId))
  await call(cancelInc, {
    incidentId,
    activityId: id,
    currentActivityId: step.id,
    cause: '重复报修',
    describe: '已有工单',
  })
  // The cancellation is the latest event, so its node is the last one of the last pass.
  const node = (await passesOf(incidentId)).flat().at(-1)!
  const fields = { incidentId, isBack: 1, activityRecordId: node.nodeId, nodeFlag: node.type }
  expect((await call(api.getIncProcessTrajectoryActivityInfo, fields)).data).toEqual({
    cancelOrderInfo: { cancelReason: '重复报修', cancelDescription: '已有工单' },
  })
})

it('shows a report to its receivers only, and takes no reply once the order has ended', async () => {
  const fields = { recordId: '9001', content: '收到' }
  // Report 9001 is seeded with coordinator and supervisor as receivers, so the default account is
  // turned away.
  expect((await connect(server).call(getRecord, fields)).msg).toBe('您不是该日志的接收人')
  // Closing the order directly leaves the report readable, with isFinished 1, while a reply is
  // refused.
  server.world.incidents.find('30152').state = 'closed'
  const { call } = connect(server, 'supervisor')
  expect(await call(getRecord, fields)).toMatchObject({ code: 0, isFinished: 1 })
  expect((await call(addRecordReplyThird, fields)).code).toBe(500)
})

it('accepts the sign of the fault-repair form there and nowhere else', async () => {
  const { call, sign } = connect(server)
  const report = {
    address: '301',
    userName: '王',
    mobile: '13012345678',
    outline: '坏了',
    repairTime: '2026-01-01',
  }
  // The client's ordinary sign fails on this route, because the route has a fixed sign of its own.
  expect((await call(api.troubleRepair, { ...report, sign })).msg).toBe('签名不正确')
  expect((await call(api.troubleRepair, { ...report, sign: 'LOCALREPAIR1' })).code).toBe(0)
  expect((await call(getAttachments, { incidentId: '30001' }, { sign: 'LOCALREPAIR1' })).code).toBe(
    70001,
  )
})
