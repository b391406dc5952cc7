/*
 * Runs an order through `footEntriesOf` and compares the resulting links by label, path and
 * refusal. The address entry and the refusal of parts both hang on two codes, the allocation
 * status and the appointment stage, so the table varies just these.
 */
import { expect, test } from 'vitest'
import { pages } from '@/pages'
import type { IncidentDetail } from './incidentDetail'
import { qrCodeLink } from '../onSite/routes'
import { footEntriesOf } from './footEntries'
import { sampleIncident } from './sampleIncident'

/**
 * `isEngineer: 1` makes the order the user's own; without it the allocation is ignored and the
 * parts link stays open.
 */
const dispatched = (status: number | string, incDetailedStatus: number) =>
  sampleIncident({
    newRegionalCoordination: true,
    appointmentVo: { id: 'a1', isEngineer: 1, incDetailedStatus },
    incAdvanceAllocationVo: { status },
  })
const refusal = '正式派单前不能申请备件'

// With status '2' and stage 5 the address entry appears, but parts stay refused until stage 6.
test.each<[string, IncidentDetail, string | undefined, string | undefined]>([
  ['a plain order', sampleIncident(), undefined, undefined],
  ['a pre-dispatch that waits', dispatched(1, 5), undefined, refusal],
  ['a confirmed pre-dispatch', dispatched('2', 5), '预派单信息', refusal],
  ['the dispatched order', dispatched(2, 6), '上门及收货地址', undefined],
])('footer entries: %s', (_, detail, address, refused) => {
  const entries = footEntriesOf(detail, false)
  const parts = entries.find(({ label }) => label === '备件信息')
  expect(entries.find(({ label }) => /地址|预派单/.test(label))?.label).toBe(address)
  expect(parts?.refusal).toBe(refused)
  // A refused entry must carry no link.
  expect(parts?.link === undefined).toBe(refused !== undefined)
})

test('a read-only screen opens the read-only parts page', () => {
  const paths = footEntriesOf(sampleIncident(), true).map(({ link }) => link?.path)
  expect(paths).toContain('pages/module/workorder/partDetail/chaKanPartDetail')
})

test('the QR code of an order has a page', () => {
  const { path, query } = qrCodeLink('GD1')
  // The array makes the whole path one key, so a dot in it wouldn't split it.
  expect(pages).toHaveProperty([path])
  expect(query).toEqual({ id: { orderNum: 'GD1' } })
})
