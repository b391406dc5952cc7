/*
 * Lists the reminders of an order and stores the replies to them. A reply is pushed onto the
 * reminder itself, so the next listing shows it and the reminder leaves the unanswered list, which
 * holds those without replies.
 */
import { getReminderListByIncidentId, reminderIncident } from '@/data/incident/history/endpoints'
import type { ReminderRecord } from '@/data/incident/history/reminders'
import { handle, Refusal } from '../../../api'
import { timeText } from '../../../time'
import { incidentOf, type Incident } from '../records'

export const reminderRoutes = [
  handle(getReminderListByIncidentId, (call) => {
    const incident = incidentOf(call)
    // Only the value 1 asks for the oldest first; any other value, or none, gives the newest
    // first.
    const newestFirst = call.fields.sort !== '1'
    // The sort makes a copy, so the reverse below leaves the stored order alone.
    const reminders = incident.reminders.toSorted((a, b) => b.time.getTime() - a.time.getTime())
    if (!newestFirst) reminders.reverse()
    return { data: reminders.map((reminder) => reminderOf(incident, reminder)) }
  }),

  handle(reminderIncident, ({ world, user, fields }) => {
    // The request names just the reminder, so its order is found by searching them all.
    const reminder = world.incidents.list
      .flatMap((incident) => incident.reminders)
      .find(({ id }) => id === fields.reminderRecordId)
    // Both checks come before the push, so a refused reply changes nothing.
    if (!reminder) throw new Refusal('催单记录不存在')
    if (!fields.replyContent) throw new Refusal('请输入回复内容')
    reminder.replies.push({
      receivedByUserName: user.name,
      receivedContent: fields.replyContent,
      receivedDate: timeText(new Date()),
    })
  }),
]

/**
 * Joins a reminder with the data of its order.
 */
const reminderOf = (
  { id: incidentId, code, customer, created, state }: Incident,
  { id, reason, content, sender, time, replies }: Incident['reminders'][number],
): ReminderRecord & { incidentId: string } => ({
  id,
  incidentId,
  reason,
  content,
  sendUserName: sender,
  operationDate: timeText(time),
  incidentStatus: state === 'live' ? 2 : '3',
  incReminderList: replies,
  incidentCode: code,
  cusUserName: customer.contact,
  cusUserAddress: customer.address,
  incidentCreateDate: timeText(created),
})
