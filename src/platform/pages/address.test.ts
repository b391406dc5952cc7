/*
 * Checks that a query survives formatting and parsing, and that `readRecord` decodes a text once
 * more only when it doesn't parse as a JSON object.
 */
import { expect, test } from 'vitest'
import { formatAddress, parseAddress, readRecord } from './address'

test('a record survives encoding into an address, whatever its texts contain', () => {
  const record = { id: 'a1', note: '50% & "off" # 1=1 + 中文', list: [1, ''] }
  const address = formatAddress('pages/module/workorder/detail', {
    id: record,
    flag: 2,
    none: undefined,
  })
  const { path, query } = parseAddress(address)
  expect(path).toBe('pages/module/workorder/detail')
  expect(query.flag).toBe('2')
  expect(query).not.toHaveProperty('none')
  expect(readRecord(query.id)).toEqual(record)
})

// The first row parses at once, so its "%25" stays; decoding it first would leave "100%". The bare
// number is valid JSON, but no object.
test.each([
  ['as JSON', '{"id":"100%25"}', { id: '100%25' }],
  ['encoded once more by a link from outside', encodeURIComponent('{"id":"5%"}'), { id: '5%' }],
  ['cut off', '{"id":', undefined],
  ['a bare number', '12', undefined],
  ['missing', undefined, undefined],
])('reads a record that arrives %s', (_, text, record) => {
  expect(readRecord(text)).toEqual(record)
})
