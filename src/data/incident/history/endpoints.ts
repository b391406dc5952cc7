import { form, type Data } from '@/core/endpoint'
import type { OrderId } from '../order/incidentDetail'
import type { ReminderRecord } from './reminders'

/** `sort` 0: newest first. 1: oldest first. */
export const getReminderListByIncidentId = form<OrderId & { sort: 0 | 1 }, Data<ReminderRecord[]>>(
  'getReminderListByIncidentId',
)

export const reminderIncident = form<{ reminderRecordId: string; replyContent: string }>(
  'reminderIncident',
)
