/*
 * Checks the shared link by parsing it back into the page path and the record it carries.
 */
import { expect, test, vi } from 'vitest'
import { $cache } from '@/core/cache'
import { sampleIncident } from '@/data/incident/order/sampleIncident'
import { parseAddress, readRecord } from '@/platform/pages/address'
import { shareOrder } from './shareOrder'

test('the shared link leads to the order with what its page needs', async () => {
  const share = vi.fn().mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { share })
  // The slash has to survive the way through the address, or the page would read a wrong path or
  // key.
  $cache.put('state_openid', 'key/1')
  $cache.put('username', 'engineer')
  const handlerInfo = { userId: '7', userNameCn: '赵磊', itCode: 'zhaolei' }

  await shareOrder(sampleIncident({ handlerInfo }))
  const { url } = share.mock.calls[0]?.[0] as { url: string }
  // The route stands behind the hash, so only that part is parsed.
  const { path, query } = parseAddress(url.split('/h5/#/')[1] ?? '')
  expect(path).toBe('pages/module/workorder/shareDetail')
  expect(readRecord(query.id)).toEqual({
    id: 'inc1',
    sytexts: '赵磊 zhaolei',
    username: 'engineer',
    sign: 'key/1',
  })
})
