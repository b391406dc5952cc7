import type { Received, ServerCode } from '@/core/values'
import type { SysFile } from '../../files/records'

/** The project of a report, as every progress page shows it at the top. */
export interface ProjectHeading {
  projectShortName?: string
  estimatedCompletionTime?: string
}

export interface TimelineEntry {
  name: string
  time?: string
}

export interface ProgressTimelines extends ProjectHeading {
  scheduleTimeline: TimelineEntry[]
  actualTimeline: TimelineEntry[]
}

/** What the engineer writes into a daily report. */
export interface ReportTexts {
  progress: string
  plan: string
  securityCheck: string
  abnormalFeedback: string
  constructionPersonCount: ServerCode
  remarks: string
}

export interface RecordReceiverRow {
  id: string
  userNameCn: string
}

/** A daily report as it is posted. */
export interface ProgressRecord extends ReportTexts {
  fileIds: string
  /** The ids of `receiversArr`, joined by ",". */
  receivers: string
  receiversArr: RecordReceiverRow[]
  incidentId: string
  /** 1 at risk of delay, 0 on schedule. */
  state: 0 | 1
}

/** A receiver's reply to a report. */
export interface ProgressReply {
  id: string
  progressInstanceId: string
  progressRecordId: string
  replier: string
  createDate: string
  remarks: string
  /** 0: unread. */
  readState: ServerCode
  /** The engineer's answers to the reply. */
  subList: { remarks: string }[]
}
export type ReceivedReply = Received<ProgressReply>

/** A daily report in the history. */
export interface ListedReport extends ReportTexts {
  estimatedCompletionTime: string
  /** The receivers' names. */
  receivers: string
  fileList: SysFile[]
  replyList: ProgressReply[]
}

/** A daily report as one of its receivers reads it. */
export interface SharedReport extends ProjectHeading {
  record: ReportTexts
  receivers: string
  fileList: SysFile[]
  /** 0 while it can be replied to. */
  isFinished: ServerCode
}
