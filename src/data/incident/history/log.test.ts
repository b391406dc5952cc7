/*
 * Checks which sections and pictures the same log gives in three views: from a detail page, from
 * elsewhere and through a shared link. Each view is reduced to its titles or its pictures, so the
 * cases don't depend on the text rows.
 */
import { expect, it } from 'vitest'
import { logViewOf, sharedLogViewOf, type IncLog, type LogView } from './log'

const assignments = [{ content: '转派给赵磊' }]
const incAdvanceAllocationVo = { engineerName: '赵磊' }
const outline = ({ sections, showsEmptyNotice }: LogView) =>
  showsEmptyNotice ? 'notice' : sections.map(({ title }) => title).join()

// An empty log gives '' from elsewhere, because that view has neither sections nor a notice.
it.each<[log: IncLog, fromDetail: string, fromElsewhere: string, shared: string]>([
  [{ incLog: { notes: null, incHangups: [], incAdvanceAllocationVo: '' } }, 'notice', '', 'notice'],
  [{ incLog: null }, 'notice', '', 'notice'],
  [{ isShow: '0', incLog: { assignments } }, 'notice', '改派单记录', '改派单记录'],
  [{ isShow: 1, incLog: { assignments } }, '改派单记录', '改派单记录', '改派单记录'],
  [{ incLog: { incAdvanceAllocationVo } }, '工单预派单记录', '工单预派单记录', 'notice'],
])('chooses the sections of %j', (log, ...expected) => {
  const views = [logViewOf(log, true), logViewOf(log, false), sharedLogViewOf(log)]
  expect(views.map(outline)).toEqual(expected)
})

// `own` is expected of a signed-in user's view and `shared` of the other, which ignores addresses:
// 'a' with the ids ',,' leaves it no picture.
it.each([
  ['a,,b', '7', [{ ossUrl: 'a' }, { ossUrl: 'b' }], [{ id: '7' }]],
  ['', '7,,8', [{ id: '7' }, { id: '8' }], [{ id: '7' }, { id: '8' }]],
  ['a', ',,', [{ ossUrl: 'a' }], []],
  [null, 7, [{ id: '7' }], [{ id: '7' }]],
])('takes pictures from the addresses %j or the ids %j', (addresses, ids, own, shared) => {
  const incLog = {
    incSpecialCosts: [{ applyFileUrl: addresses, applyFile: ids }],
    incHangups: [{ hangupFileUrl: addresses, hangupFile: ids }],
  }
  const pictures = ({ sections }: LogView) => sections.map(({ entries }) => entries[0]?.pictures)
  // `toMatchObject` tolerates the added `oldFileName` but still compares the number of pictures.
  expect(pictures(logViewOf({ incLog }, true))).toMatchObject([own, own])
  expect(pictures(sharedLogViewOf({ incLog }))).toMatchObject([shared, shared])
})
