/*
 * Loads a fake list, changes the server's rows, total or filter around a reload, and checks what
 * `haveLeft` then concludes about parts 1 and 2.
 */
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useScollerSimple } from '../scollerSimple'
import { outstandingIn } from './outstanding'

test.each([
  ['are gone', [1, 2, 3], [3], {}, true],
  ['are still listed', [1, 2], [1, 2], {}, false],
  ['are partly gone', [1, 2], [2], {}, undefined],
  ['may be on a later page', [1, 2], [3], { total: 20 }, undefined],
  ['were not listed before the reload', [3], [3], {}, undefined],
  ['are missing under another filter', [1, 2], [3], { filter: 'other' }, undefined],
])('detects the outcome of a write whose parts %s', async (_, before, after, change, isDone) => {
  const server = { ids: before, total: 0, filter: 'first' }
  const loadPage = () => ({ total: server.total, rows: server.ids.map((id) => ({ id })) })
  const list = effectScope().run(() => useScollerSimple(loadPage))!
  const outstanding = outstandingIn(
    list,
    ({ id }) => [String(id)],
    () => server.filter,
  )
  await list.reset()

  // With one row left, a total of 20 means that more can be loaded, while 0 marks the list as
  // complete.
  Object.assign(server, { ids: after, total: 'total' in change ? change.total : 0 })
  const reloaded = outstanding.reload()
  // The filter changes only after `reload` has noted the old one, as when it is switched during
  // the request.
  Object.assign(server, change)
  await reloaded
  expect(outstanding.haveLeft(['1', '2'])).toBe(isDone)
})
