/*
 * Ties the endpoint names of the progress reports to the types of what is sent and what comes
 * back. The engineer's calls list, add and answer reports, while a receiver reads one report and
 * replies to it by the record's id alone.
 */
import { form, loading, sign, userId, type PageFields, type Rows } from '@/core/request/endpoint'
import type { OrderQuery } from '../onSite/records'
import type {
  ListedReport,
  ProgressRecord,
  ProgressTimelines,
  RecordReceiverRow,
  SharedReport,
} from './records'

export const getHistoryRecordList = form<PageFields & OrderQuery, Rows<ListedReport>>(
  'getHistoryRecordList',
  sign,
  userId,
)
export const getProgressList = form<OrderQuery, ProgressTimelines>('getProgressList')

export const getRecordReceivers = form<
  PageFields & { searchName: string; projectId: string },
  Rows<RecordReceiverRow>
>('getRecordReceivers', sign, userId)
export const addRecord = form<ProgressRecord>('addRecord', loading)

/** The engineer's answer to a reply. */
export const addRecordReply = form<{
  progressInstanceId: string
  progressRecordId: string
  replyId: string
  receiver: string
  remarks: string
  maintenanceEngineer: string
}>('addRecordReply', loading)

/**
 * The id is all that the `qiwei-reply` page gets in its query. `isFinished` in the answer tells
 * whether a reply is still possible.
 */
export const getRecord = form<{ recordId: string }, SharedReport>('getRecord', loading)
/** A receiver's reply to a report. */
export const addRecordReplyThird = form<{ recordId: string; content: string }>(
  'addRecordReplyThird',
  loading,
)
