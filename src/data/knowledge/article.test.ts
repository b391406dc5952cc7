/*
 * Checks that an article survives the round trip through its share address.
 */
import { expect, test } from 'vitest'
import { parseAddress, readRecord } from '@/platform/pages/address'
import { article, shareOf } from './article'

test('the share path names the article page and carries the whole article', () => {
  // The characters &, # and % would corrupt the query if they went in unescaped.
  const shared = { ...article, title: '备份 & 验机 #1：100%' }
  const { title, path } = shareOf(shared)
  const address = parseAddress(path)
  expect([title, address.path]).toEqual([shared.title, 'pages/module/km/detail/detail'])
  expect(readRecord(address.query.detailDate)).toEqual(shared)
})
