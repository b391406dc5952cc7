/*
 * Checks that each kind of exception leads to its correction page and is acknowledged by the right
 * id. A withdrawn order has no such page but can still be acknowledged.
 */
import { expect, test } from 'vitest'
import { mendLinkOf, noticeOf } from './exceptions'
import type { IncidentRow } from './incidentRow'

const rowOf = (abnormalDescription: string): IncidentRow => ({
  incidentId: '1',
  incidentCode: 'GD1',
  projectId: 'p1',
  projectName: '某银行',
  operationDataId: 't1',
  abnormalDescription,
})

const form = { param: { isUpLoad: true, urlData: 't1' } }
const fee = { id: { projectId: 'p1', incidentId: '1', operationDataId: 't1' } }
// Each case gives the kind, the last part of the page's path, its query and the one id that isn't
// empty.
test.each([
  ['附件不合格', 'boHiuChuLIPage', form, { incidentId: '1' }],
  ['表单不合格', 'fuJianDaiTijiao', form, { incidentId: '1' }],
  ['特费驳回', 'homeApSpecEx', fee, { specialCostId: 't1' }],
  ['撤单', undefined, undefined, { incidentId: '1' }],
])('the exception %s opens %s', (kind, page, query, notice) => {
  const link = mendLinkOf(rowOf(kind))
  expect(link?.path.split('/').at(-1)).toBe(page)
  expect(link?.query).toEqual(query)
  expect(noticeOf(rowOf(kind))).toEqual({ incidentId: '', specialCostId: '', ...notice })
})
