import { is, type Received, type ServerCode } from '@/core/values'
import { shortTime } from '../order/incidentDetail'

/** A reminder from the customer to speed up the order. */
export type ReminderRecord = Received<{
  id: string
  reason: string
  content: string
  sendUserName: string
  operationDate: string
  /** 3 and 4: the order has ended, and replies are no longer possible. */
  incidentStatus?: ServerCode
  /** The replies, oldest first. */
  incReminderList?: ReminderReply[]
  incidentCode?: string
  cusUserName?: string
  cusUserAddress?: string
  incidentCreateDate?: string
}>

export interface ReminderReply {
  receivedByUserName: string
  receivedContent: string
  /** yyyy-MM-dd HH:mm:ss */
  receivedDate: string
}

export const canReply = ({ incidentStatus }: ReminderRecord): boolean =>
  !is(incidentStatus, 3) && !is(incidentStatus, 4)

/** "03/05 08:07" */
export const replyTimeOf = ({ receivedDate }: ReminderReply): string =>
  shortTime(receivedDate).slice('yyyy/'.length)
