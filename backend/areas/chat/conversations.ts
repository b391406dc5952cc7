/*
 * Stores chat messages and answers the app's requests for conversations, unread counts and
 * deletion. Each stored message becomes two entries, one owned by the sender and one by the
 * recipient, and the routes pick entries by owner and peer through `conversationOf`. Entries stay
 * in the order they were added, which the routes rely on when they reverse them to get the newest
 * first.
 */
import dayjs, { type Dayjs } from 'dayjs'
import * as api from '../../../src/data/chat/endpoints'
import type { ChatMessage } from '../../../src/data/chat/records'
import { handle, page, type Call } from '../../api'
import type { World } from '../../world'

/** One user's copy of a message, so that each side reads and deletes for itself. */
interface Entry {
  owner: string
  peer: string
  message: ChatMessage
  date: Dayjs
  unread: boolean
}

/**
 * Falls back to the username when the account does not exist, for example after the user has
 * unsubscribed.
 */
const nameOf = ({ accounts }: World, username: string) => accounts.find(username)?.name ?? username

export function createChat(world: World) {
  const chat = {
    /** Oldest first. */
    entries: [] as Entry[],

    /** Stores a message in the name of its real sender, whatever the envelope claims. */
    keep(from: string, to: string, text: unknown, date = dayjs()): void {
      const sent = text as ChatMessage | undefined
      // A message without content is dropped silently, and neither side gets an entry.
      if (!sent?.msg?.content) return
      // Copies the envelope and `msg`, so the caller's object stays unchanged. Both entries then
      // share this one message; what differs between the sides is kept on the entry.
      const message = { ...sent, msg: { ...sent.msg, userinfo: { uid: from, username: to } } }
      chat.entries.push(
        { owner: from, peer: to, message, date, unread: false },
        { owner: to, peer: from, message, date, unread: true },
      )
    },

    /** Seeds a text message. */
    write(from: string, to: string, text: string, date = dayjs()): void {
      // A message adds two entries, so half the length is the number of messages so far: the first
      // seeded message gets id 0 / 2 + 2 = 2 and the second 2 / 2 + 2 = 3.
      const msg = {
        id: chat.entries.length / 2 + 2,
        time: date.format('YYYY-M-D H:mm:ss'),
        type: 'text',
        fromName: nameOf(world, to),
        toName: nameOf(world, from),
        content: { text },
      }
      chat.keep(from, to, { type: 'user', isApp: 1, msg }, date)
    },
  }

  const talk = [
    ['supervisor', 'engineer', '这个月的满意度不错，继续保持[微笑]'],
    ['coordinator', 'engineer', '志远，下午那单客户希望提前半小时，你方便吗？'],
    ['engineer', 'coordinator', '可以，我手上这单结束就过去。'],
    ['coordinator', 'engineer', '好的，我回复客户。进机房要带身份证。'],
  ] as const
  // The times run from 90 minutes ago in steps of 7 to 83, 76 and 69, so the entries are added
  // oldest first.
  talk.forEach(([from, to, text], index) =>
    chat.write(from, to, text, dayjs().subtract(90 - 7 * index, 'minute')),
  )
  return chat
}

const conversationOf = ({ world, user }: Call, peer: string) =>
  world.chat.entries.filter((entry) => entry.owner === user.username && entry.peer === peer)

export const chatRoutes = [
  handle(api.getChatRecordList, (call) => {
    const messages = conversationOf(call, call.fields.toUser).map(({ message }) => message)
    // Pages are cut from the newest end, then turned back to reading order. With messages 1 to 5
    // and two per page, the first page is cut as 5, 4 and sent as 4, 5. `map` has already made a
    // new array, so reversing does not disturb the store.
    const { rows, total } = page(call, messages.reverse())
    return { rows: rows.reverse(), total }
  }),

  handle(api.clearBubble, (call) => {
    // These are the stored entries themselves, so the change lasts. The peer's copies keep their
    // own unread state.
    for (const entry of conversationOf(call, call.fields.toUser)) entry.unread = false
  }),

  handle(api.getChatList, (call) => {
    const { world, user } = call
    const newestFirst = world.chat.entries.filter(({ owner }) => owner === user.username).reverse()
    // Keeps an entry if it is the first, and so the newest, with its peer. This leaves one entry
    // per conversation, with the most recent conversation on top.
    const lastOfEach = newestFirst.filter(
      (entry) => entry === newestFirst.find(({ peer }) => peer === entry.peer),
    )
    // The text and time come from the newest message, but `readNum` counts the unread entries of
    // the whole conversation.
    return {
      data: lastOfEach.map(({ peer, message: { msg }, date }) => ({
        fromUser: user.username,
        toUser: peer,
        fromUserName: user.name,
        toUserName: nameOf(world, peer),
        fromFace: world.profiles.of(user.username).photo || null,
        toFace: world.profiles.of(peer).photo || null,
        content: msg.content.text ?? null,
        messageType: msg.type,
        sendMsgTime: date.format(date.isSame(dayjs(), 'day') ? 'HH:mm' : 'MM-DD'),
        readNum: conversationOf(call, peer).filter(({ unread }) => unread).length,
      })),
    }
  }),

  handle(api.delChatById, (call) => {
    const deleted = conversationOf(call, call.fields.toUser)
    // Puts a new array in place of the old one, so other code must read `chat.entries` afresh and
    // not hold on to the array. Entries are compared by identity, which leaves the peer's copies
    // in place.
    call.world.chat.entries = call.world.chat.entries.filter((entry) => !deleted.includes(entry))
  }),
]
