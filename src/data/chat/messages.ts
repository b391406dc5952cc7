import { formatDate, readMoment } from '@/core/values/dates'
import { is, toCount } from '@/core/values'
import type { ChatContent, ChatListRow, ChatMessage, MessageType, ReceivedFrame } from './records'
import type { ChatRouteParam } from './routes'

export function buildMessage(
  { urlData, toName, toFace, fromName, fromFace }: ChatRouteParam,
  { uid, id, type, content }: { uid: string; id: number; type: MessageType; content: ChatContent },
): ChatMessage {
  return {
    type: 'user',
    isApp: 1,
    msg: {
      id,
      time: formatDate(new Date(), 'YYYY-M-D H:mm:ss'),
      type,
      fromName: toName,
      toName: fromName,
      fromFaceiD: toFace,
      toFaceiD: fromFace,
      userinfo: { uid, username: urlData },
      content,
    },
  }
}

const isObject = (value: unknown) => typeof value === 'object' && value !== null

/** Whether a value is a chat message that can be drawn. Peers can send anything. */
export function isUserMessage(value: unknown): value is ChatMessage {
  const { type, msg } = (value ?? {}) as Partial<ChatMessage>
  const content = msg?.content
  if (type !== 'user' || !content || !isObject(content)) return false
  const { text, url, length, w, h } = content
  const people = [msg.userinfo?.uid, msg.fromName, msg.toName, msg.fromFaceiD, msg.toFaceiD]
  // Turning an object into a text or a number can throw.
  return ![msg.id, msg.time, text, url, length, w, h, ...people].some(isObject)
}

/** Reads the text of a socket frame; `undefined` if it holds no chat message. */
export function readFrame(data: string): ReceivedFrame | undefined {
  try {
    const { from = '', to = '', date = '', text = '' } = JSON.parse(data) as Record<string, string>
    const message: unknown = JSON.parse(text)
    return isUserMessage(message) ? { from, to, date: String(date), message } : undefined
  } catch {
    return undefined
  }
}

/**
 * A history page in reading order. The page is only reversed, never sorted: the times come from
 * the clocks of two phones.
 */
export function oldestFirst(page: ChatMessage[]): ChatMessage[] {
  const messages = page.filter(isUserMessage).map(({ msg }) => msg)
  const direction = messages.slice(1).reduce((sum, { time, id }, index) => {
    const before = messages[index]
    const later = toCount(readMoment(time)) - toCount(readMoment(before?.time))
    return sum + Math.sign(later || toCount(id) - toCount(before?.id))
  }, 0)
  return direction < 0 ? [...page].reverse() : page
}

/** The size at which a picture is drawn: its own, scaled down to `cap` on its longer side. */
export function setPicSize({ w, h }: ChatContent, cap: number): { width: number; height: number } {
  const [width, height] = [toCount(w) || cap, toCount(h) || cap]
  const longer = Math.max(width, height, cap)
  return { width: (width * cap) / longer, height: (height * cap) / longer }
}

export const emojis = [
  { code: '[微笑]', local: '100', online: 'AbNQgA.gif' },
  { code: '[伤心]', local: '101', online: 'AbN3ut.gif' },
] as const
export type Emoji = (typeof emojis)[number]

/** Splits a text into its emojis and the plain texts between them. */
export const replaceEmoji = (text: string): (string | Emoji)[] =>
  text
    .split(/(\[[^[\]]*\])/)
    .filter(Boolean)
    .map((part) => emojis.find(({ code }) => code === part) ?? part)

/** The conversations after a frame has arrived: its sender's row is updated and comes first. */
export function withFrame(rows: ChatListRow[], frame: ReceivedFrame): ChatListRow[] {
  const { msg } = frame.message
  const known = rows.find(({ toUser }) => is(toUser, frame.from))
  const row: ChatListRow = {
    toUser: frame.from,
    fromUser: frame.to,
    toUserName: msg.toName,
    fromUserName: msg.fromName,
    toFace: msg.toFaceiD,
    fromFace: msg.fromFaceiD,
    ...known,
    content: msg.content.text ?? '',
    messageType: msg.type,
    sendMsgTime: frame.date.slice(10, 16),
    readNum: toCount(known?.readNum) + 1,
  }
  return [row, ...rows.filter((other) => other !== known)]
}
