/*
 * Checks that the link handed to the browser's share function can be parsed back into a page path
 * and the record in its `id` parameter.
 */
import { expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { parseAddress, readRecord } from '@/platform/pages/address'
import { shareOrder } from './shareOrder'

test('the shared link leads to the order with what its page needs', async () => {
  const share = vi.fn().mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { share })
  // The slash has a meaning of its own in a URL, so `sign` below also proves that the key survives
  // the round trip.
  $cache.put('state_openid', 'key/1')
  $cache.put('username', 'engineer')
  $cache.put('userinfo', { userNameCn: '陈志远', itCode: 'engineer' })

  await shareOrder('30001')
  const { url } = share.mock.calls[0]?.[0] as { url: string }
  const { path, query } = parseAddress(url.split('/h5/#/')[1] ?? '')
  expect(path).toBe('pages/module/workorder/shareDetail')
  expect(readRecord(query.id)).toEqual({
    id: '30001',
    sytexts: '陈志远 engineer',
    username: 'engineer',
    sign: 'key/1',
  })
})
