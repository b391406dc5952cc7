/*
 * Covers the pure chat functions: building and reading messages, ordering a history page, scaling
 * pictures, splitting out emojis and updating the conversation list.
 */
import { expect, test, vi } from 'vitest'
import {
  buildMessage,
  emojis,
  oldestFirst,
  readFrame,
  replaceEmoji,
  setPicSize,
  withFrame,
} from './messages'

const param = { urlData: 'lin', toName: '林', toFace: 'lin.png', fromName: '陈', fromFace: '' }
/**
 * `buildMessage` stamps a message with the current time, so the clock is set first; messages built
 * with the default share one second.
 */
function message(id: number, sentAt = '2025-03-07T09:05:03') {
  vi.setSystemTime(new Date(sentAt))
  return buildMessage(param, { uid: 'chen', id, type: 'text', content: { text: `第${id}条` } })
}

test('an envelope names both people as the receiver sees them', () => {
  expect(message(2).msg).toMatchObject({
    time: '2025-3-7 9:05:03',
    fromName: '林',
    fromFaceiD: 'lin.png',
    toName: '陈',
    userinfo: { uid: 'chen', username: 'lin' },
  })
})

// The rows fail at successive stages: parsing the frame, destructuring it, parsing its `text`,
// then finding `content`. In the last two an object stands where a plain value belongs, and its
// `toString` of 1 would throw on conversion.
test.each([
  'pong',
  'null',
  '{"text":"no JSON"}',
  '{"text":"{\\"type\\":\\"user\\",\\"msg\\":{}}"}',
  JSON.stringify({ text: '{"type":"user","msg":{"content":{"text":{"toString":1}}}}' }),
  JSON.stringify({ text: '{"type":"user","msg":{"content":{},"toFaceiD":{"toString":1}}}' }),
])('the frame %s is ignored', (data) => expect(readFrame(data)).toBeUndefined())

// In the first page id 9 is older than id 2, so time outweighs the id; in the second the times are
// equal and the ids decide.
test('a history page is put oldest first, by time and within one second by id', () => {
  for (const page of [
    [message(9, '2025-03-07T09:59:00'), message(2, '2025-03-07T10:00:00')],
    [message(2), message(3), message(4)],
  ]) {
    expect(oldestFirst(page)).toEqual(page)
    expect(oldestFirst([...page].reverse())).toEqual(page)
  }
})

// For 1000 × 500 the longer side becomes 175 and the other 500 × 175 / 1000 = 87.5. A picture
// within the cap is not enlarged.
test.each([
  [1000, 500, 175, 87.5],
  [100, 100, 100, 100],
  [300, 600, 87.5, 175],
])('a picture of %d × %d is drawn %d × %d', (w, h, width, height) => {
  expect(setPicSize({ w, h }, 175)).toEqual({ width, height })
})

test('only the known codes become emojis', () => {
  // A code can't contain a bracket, so the first `[` stays plain text; `[好]` is split off but
  // matches no emoji.
  expect(replaceEmoji('[[微笑]<b>[好][伤心]')).toEqual(['[', emojis[0], '<b>', '[好]', emojis[1]])
})

test('a frame moves its conversation to the top, or starts one', () => {
  const frame = (from: string, id: number) => ({
    from,
    to: 'lin',
    date: '2025-03-07 09:05:03',
    message: message(id),
  })
  // The third frame finds the row of `chen` with one unread message, raises it to 2 and puts it
  // before `he`.
  const rows = [frame('chen', 2), frame('he', 3), frame('chen', 4)].reduce(withFrame, [])
  expect(rows).toMatchObject([
    { toUser: 'chen', toUserName: '陈', readNum: 2, content: '第4条', sendMsgTime: ' 09:05' },
    { toUser: 'he', readNum: 1 },
  ])
})
