/*
 * Walks one part line through receipt, marking its use and return over the HTTP client, and reads
 * the order's part check after each step. The steps build on each other, so their order can't
 * change. The test changes the backend's world, which is why the hooks start a new backend for
 * each test and close it afterwards.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { getLocalPartVerify } from '@/data/incident/step/endpoints'
import * as api from '@/data/parts/endpoints'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

let server: Backend
beforeEach(async () => void (server = await startBackend()))
afterEach(() => server.close())

it("derives an order's part check from its lines, and returns a line only once", async () => {
  const { call } = connect(server)
  const incidentId = '30014'
  const partsId = server.world.incidents.find(incidentId).partLines[0]!.id
  // The code names the first step that is still open: 10717 for receipt, 10718 for the use type,
  // 10719 for the return, and 0 when nothing is left.
  const check = async () => (await call(getLocalPartVerify, { incidentId })).code
  const sendBack = (username: string) =>
    connect(server, username).call(api.savePartsReturnInfoBatch, {
      ...{ tfzpmc1: '', tfzpmc2: '', tfzpmc3: '', tfzp2: '', tfzp3: '' },
      ...{ logisticsId: 1, logisticsNo: 'SF1', mobile: '13800010001' },
      ...{ signatureTime: '', sysFileId: '', tfzp1: server.world.parts.samplePhotoId },
      partsId,
    })

  expect(await check()).toBe(10717)
  const partsReceiveTime = '2026-01-05 09:00'
  await call(api.editPartsReceiveTimeBatch, { incidentId, partsId, partsReceiveTime })
  expect(await check()).toBe(10718)
  expect((await sendBack('engineer')).msg).toBe('请先标记换件使用类型')
  await call(api.editExchangeUseType, { incidentId, partsId, exchangeUseType: 2, isBarCode: 1 })
  expect(await check()).toBe(10719)

  // Another user's attempt fails on finding the line and leaves it unchanged, so the engineer's
  // return can still succeed.
  expect((await sendBack('stockist')).msg).toBe('备件不存在')
  expect((await sendBack('engineer')).code).toBe(0)
  expect(await check()).toBe(0)
  expect((await sendBack('engineer')).msg).toBe('备件状态已变化，请刷新后再操作')
})
