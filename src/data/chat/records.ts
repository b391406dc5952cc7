import type { ServerCode } from '@/core/values'

/** Which fields are present depends on the message's type. */
export interface ChatContent {
  /** The typed text, or the file id of a picture. */
  text?: string
  /** A picture's size in pixels. */
  w?: number
  h?: number
  /** A recording's duration as "mm:ss", and its address. */
  length?: string
  url?: string
}

export type MessageType = 'text' | 'img' | 'voice'

/** The envelope of one message, on the socket and in the history. */
export interface ChatMessage {
  /** "user" for a chat message; other types are not drawn. */
  type: string
  isApp: ServerCode
  msg: {
    /** The running number on the sender's screen. It is not unique. */
    id: number
    time: string
    type: MessageType
    /** The names and faces are as the receiver sees them: `from…` is the receiver. */
    fromName: string
    toName: string
    fromFaceiD: string
    toFaceiD: string
    /** `uid` is the sender's user name, `username` the receiver's. */
    userinfo: { uid: string; username: string }
    content: ChatContent
  }
}

/** A received frame, with its message parsed. The server sets `from` and `date`. */
export interface ReceivedFrame {
  from: string
  to: string
  date: string
  message: ChatMessage
}

/** One conversation. `from…` is the signed-in user, `to…` the peer. */
export interface ChatListRow {
  fromUser: string
  toUser: string
  fromUserName: string
  toUserName: string
  fromFace: string
  toFace: string
  /** These three describe the last message. */
  content: string
  messageType: string
  sendMsgTime: string
  /** The number of unread messages. */
  readNum: ServerCode
}
