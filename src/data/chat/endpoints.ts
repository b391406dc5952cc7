/*
 * Declares the requests for a conversation's history, its read mark and its deletion, and for the
 * list of conversations.
 */
import {
  form,
  loading,
  type Data,
  type NoFields,
  type PageFields,
  type Rows,
} from '@/core/request/endpoint'
import type { ChatListRow, ChatMessage } from './records'

/**
 * Shared by all four requests, whose field types therefore ask callers for `toUser` at most, never
 * for `fromUser`.
 */
const fromUser = { user: 'fromUser' }
type Peer = { toUser: string }

/** Page 1 holds the newest messages. */
export const getChatRecordList = form<Peer & PageFields, Rows<ChatMessage>>(
  'QW_API_getChatRecordList',
  fromUser,
)
/** Marks a conversation as read. */
export const clearBubble = form<Peer>('QW_API_clearBubble', fromUser)
export const getChatList = form<NoFields, Data<ChatListRow[]>>(
  'QW_API_getChatList',
  fromUser,
  loading,
)
export const delChatById = form<Peer>('QW_API_delChatById', fromUser, loading)
