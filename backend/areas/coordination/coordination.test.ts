/*
 * Runs the coordination routes against a real backend that is started once and shared by all tests
 * here. The tests change its data, so their order matters: the counts are compared while the
 * seeded orders are untouched, and later tests assign orders and change the backup person of
 * region 1. `call` acts as the coordinator, while the backup person gets a connection of their
 * own.
 */
import { afterAll, expect, it } from 'vitest'
import * as api from '@/data/coordination/endpoints'
import { workDetail } from '@/data/incident/order/endpoints'
import { completeDetail, stepIdsOf } from '@/data/incident/order/incidentDetail'
import { nextStep } from '@/data/incident/step/endpoints'
import { noPosition } from '@/data/incident/step/stepEngine'
import { startBackend } from '../../server'
import { connect } from '../../testClient'

const server = await startBackend()
afterAll(() => server.close())
const { call } = connect(server, 'coordinator')
/**
 * One row per page is enough, because `total` counts the whole list.
 */
const firstPage = { pageNo: 1, pageSize: 1, search: '' }
const noFilter = { incCode: '', projectId: '', cityId: '' }

it('each count of the city board is above zero and equals the length of its list', async () => {
  // Each string names the fields in index order, and "-" holds the place of an index without a
  // tile, which is 7 in the first panel and 6 in the third. Without it the fields after it would
  // be tested against the wrong list.
  const panels = [
    [
      'jrgk',
      await call(api.getTodayGeneralize, noFilter),
      'xtwjsjd xtwjsyy gcswjsjd gcswjssm gcsztsjgc gcsjfsjgj gcscrsmwjsqr - orderDay30 partsWjssq partsWjssm partsWjstf',
    ],
    [
      '我的待办',
      await call(api.getFilteredToDoCount, noFilter),
      'jdCount lxCount gyqrCount fpCount gdshCount kgdCount tfshCount',
    ],
    [
      '其他',
      await call(api.getOtherCount, noFilter),
      'dgcsjdCount jfqrzCount jrsmdCount mrsmdCount bjCount clzCount - qtjsclCount',
    ],
  ] as const
  for (const [searchType, counts, fieldsByIndex] of panels) {
    for (const [searchValue, field] of fieldsByIndex.split(' ').entries()) {
      if (field === '-') continue
      const { total } = await call(api.getIncList, { ...firstPage, searchType, searchValue })
      expect(counts, field).toHaveProperty(field, total)
      // Equality alone would also pass for a rule that matches nothing, with 0 on both sides.
      expect(total, field).toBeGreaterThan(0)
    }
  }
})

it('each status count of the national board equals the length of its list', async () => {
  const { data } = await call(api.getGeneralize, { projectType: 1 })
  const fieldsByIndex =
    'jrxd jrsm mrsm xtdjd yjddlx yyydfp gcsdjd jrygd jrycd lxsb wgd sevenCwd fifteenCwd thirtyCwd'
  const fields = {
    ...firstPage,
    projectType: 1,
    screenUser: 'all',
    screenType: 'generalize',
  } as const
  // The position in the string is sent as `screenVal`, so the names must follow the key order of
  // the status rules.
  for (const [screenVal, field] of fieldsByIndex.split(' ').entries()) {
    const { total } = await call(api.getIncListForBoard, { ...fields, screenVal })
    expect(data, field).toHaveProperty(field, total)
  }
})

it("lets only an order's coordinator or the backup person assign it, and only once", async () => {
  const inHand = { incidentId: '30038', currentActivity: 'bx-1', operationType: '1' } as const
  const record = {
    ...inHand,
    isUsedMap: '0',
    stationId: '102',
    receivePerson: 'fieldtech',
    orderPrice: 0,
    orderType: 0,
    redistributionReason: '',
    redistributionDescription: '',
    refuseReasonId: '',
  } as const
  const backup = connect(server, 'southdesk')
  // Refusals arrive as a message too, so the tests compare `msg` instead of catching errors.
  const assign = async (given = {}) =>
    (await backup.call(api.assignIncTask, { ...record, ...given })).msg

  // The same request is repeated while the state changes around it: refused before the user is a
  // backup person, refused for a station that is not the engineer's, accepted, then refused
  // because the order is already assigned.
  expect(await assign()).toBe('您不是该工单的协调人')
  await call(api.upBackupUser, { backupUser: 'southdesk', id: '1' })
  expect(await assign({ stationId: '101' })).toBe('工程师不属于该网点')
  expect(await assign()).toBe('操作成功')
  expect(await assign()).toBe('工单已分配，请刷新后再操作')
})

// Each row holds the step's name for the title, the order, the fields of the step and what the
// stored order must contain afterwards.
it.each([
  ['accept', '30001', { type: 1 }, { engineer: 'engineer' }],
  ['close', '30026', { type: 4, closeReason: '1', solvePeople: 'southdesk' }, { state: 'closed' }],
])('lets the backup person %s an order of the region', async (_, incidentId, fields, outcome) => {
  const backup = connect(server, 'southdesk')
  // Loads the order again for each attempt, since the step ids sent must come from its current
  // detail.
  async function takeStep() {
    const { data } = await backup.call(workDetail, { incidentId })
    return (
      await backup.call(nextStep, {
        ...stepIdsOf(completeDetail(data, incidentId)),
        ...noPosition,
        ...fields,
      })
    ).msg
  }

  // Clears the backup person left by the test or row before; otherwise the first attempt would not
  // be refused.
  await call(api.upBackupUser, { backupUser: '', id: '1' })
  expect(await takeStep()).toBe('当前工单不由您处理')
  await call(api.upBackupUser, { backupUser: 'southdesk', id: '1' })
  expect(await takeStep()).toBe('操作成功')
  // Looks at the stored order itself, so a success message without the change would fail.
  expect(server.world.incidents.find(incidentId)).toMatchObject(outcome)
})
