import { form, sign, type Data } from '@/core/request/endpoint'
import type { OrderId } from '../order/incidentDetail'
import type { IncLog } from './log'
import type { ReminderRecord } from './reminders'

/** `sort` 0: newest first. 1: oldest first. */
export const getReminderListByIncidentId = form<OrderId & { sort: 0 | 1 }, Data<ReminderRecord[]>>(
  'getReminderListByIncidentId',
)

export const reminderIncident = form<{ reminderRecordId: string; replyContent: string }>(
  'reminderIncident',
)

export const getIncLog = form<OrderId, Data<IncLog | null>>('QW_API_INC_GET_LOGS', sign)

/** The log behind a shared link. It is requested without a login token. */
export const getSharedIncLog: typeof getIncLog = { ...getIncLog, key: 'QW_API_incLogV2' }
