import { expect, test, vi } from 'vitest'
import { parseAddress, readRecord } from '@/platform/pages/address'
import { shareOrder } from './shareOrder'

const { share } = vi.hoisted(() => {
  const share = vi.fn().mockResolvedValue(undefined)
  const kept: Record<string, string> = {
    state_openid: '"key/1"',
    username: '"engineer"',
    userinfo: '{"userNameCn":"陈志远","itCode":"engineer"}',
  }
  vi.stubGlobal('navigator', { userAgent: '', share })
  vi.stubGlobal('localStorage', { getItem: (key: string) => kept[key] ?? null })
  return { share }
})

test('the shared link leads to the order with what its page needs', async () => {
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
