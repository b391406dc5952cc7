/*
 * Turns the stored history of one order into the lists of a processing log. Each request finds its
 * order first, then listsOf reads the notes, handovers, reminders, fees, changed appointments and
 * hang-ups and maps them to rows of text. Records that carry no step of their own are placed by
 * time: recordAt finds the activity record that was current then, which gives the step's name and
 * its holder. The route for the shared log sends the same lists without the pre-dispatch block and
 * without the isShow flag.
 */
import { getIncLog, getSharedIncLog } from '@/data/incident/history/endpoints'
import type { LogLists } from '@/data/incident/history/log'
import { joinIds } from '../../../../src/core/values'
import { handle, handleOpen, type Call } from '../../../api'
import { timeText } from '../../../time'
import { feesOf, specialCostOf } from '../../fees/fees'
import { ossUrlOf } from '../../files/files'
import { nameOf, personOf } from '../people'
import { incidentOf, type Incident } from '../records'
import { stationOf } from '../stations'
import { eventsOf, hangUpsOf, operatorOf, recordAt } from './events'

/** The processing log. Each of its lists has the newest entry first. */
export const logRoutes = [
  handle(getIncLog, (call) => {
    const incident = incidentOf(call)
    const incAdvanceAllocationVo = preDispatchOf(incident, call)
    // External engineers don't see the order's earlier handlers.
    const isShow = call.user.isSpUser ? '0' : '1'
    return { data: { isShow, incLog: { incAdvanceAllocationVo, ...listsOf(incident, call) } } }
  }),

  handleOpen(getSharedIncLog, (call) => ({ data: { incLog: listsOf(incidentOf(call), call) } })),
]

/**
 * Describes the early allocation of an engineer, or gives null for an order without one. The
 * engineer is read from the first activity record, so the answer doesn't change when later steps
 * go to other people. While that first record has no operator yet, operatorOf falls back to the
 * current handler. Allocation 2 counts as confirmed even if a refusal is stored; otherwise a
 * refusal decides between refused and pending.
 */
function preDispatchOf(incident: Incident, call: Call): LogLists['incAdvanceAllocationVo'] {
  const allocation = incident.coordination?.allocation
  if (!allocation) return null
  const engineer = personOf(call, operatorOf(incident, incident.records[0]!))
  return {
    advanceAllocationReason: '提前确认工程师',
    engineerName: engineer?.name ?? null,
    engineerMobile: engineer?.mobile ?? null,
    stationName: stationOf(incident).name,
    assignOperatorName: nameOf(call, incident.coordinator),
    assignTime: timeText(incident.created),
    advanceAllocationDescribe: incident.service.join('、'),
    statusName: allocation === 2 ? '已确认' : incident.refusal ? '已拒绝' : '待确认',
  }
}

function listsOf(incident: Incident, call: Call): LogLists {
  // A time before the first record was entered falls back to that first record, so a step name is
  // found for early entries too.
  const stepNameAt = (time: Date) => recordAt(incident, time).step.name
  const holderAt = (time: Date) => nameOf(call, operatorOf(incident, recordAt(incident, time)))
  // Reversing in place is fine after eventsOf, since its filter builds a new array. The reminders
  // and hang-ups need toReversed, because they can be the order's own stored arrays.
  return {
    notes: eventsOf(incident, 'note')
      .reverse()
      .map(({ record, reason, text, user, time }) => ({
        activityName: record.step.name,
        serviceTypeName: reason,
        serviceContent: text,
        createUserName: nameOf(call, user),
        createUser: user,
        createDate: timeText(time),
      })),
    reminders: incident.reminders.toReversed().map(({ time, reason, content, sender }) => ({
      activityName: stepNameAt(time),
      operationRecordTypeName: reason,
      operationBy: holderAt(time),
      content,
      createUser: sender,
      operationDate: timeText(time),
    })),
    assignments: eventsOf(incident, 'transfer', 'redispatch')
      .reverse()
      .map(({ kind, record, receiver = '', user, time }) => ({
        activityName: record.step.name,
        content: `${kind === 'transfer' ? '转派' : '重派'}给${nameOf(call, receiver)}(${receiver})`,
        createUser: nameOf(call, user),
        operationDate: timeText(time),
      })),
    incSpecialCosts: feesOf(incident)
      .filter(({ side }) => side === 'downstream')
      .map((fee) => specialCostOf(fee, call)),
    incModifyRecords: call.world.bookings
      .filter((one) => one.incident === incident && one.kind === 'change' && one.status === 1)
      .reverse()
      .map(({ applied, decided, previousTime, visitTime, reviewer }) => ({
        activityName: stepNameAt(applied),
        content: `上门时间由 ${timeText(previousTime) || '未定'} 改为 ${timeText(visitTime) || '待重新预约'}`,
        operationBy: nameOf(call, reviewer),
        operationDate: timeText(decided),
      })),
    incHangups: hangUpsOf(incident)
      .toReversed()
      .map(({ reason, begin, end, fileIds = [] }) => {
        // The files come in the order of the store, not of fileIds, and an id without a stored
        // file is dropped.
        const files = call.world.files.list.filter(({ id }) => fileIds.includes(id))
        return {
          state: reason,
          activityName: stepNameAt(begin),
          hangupUser: holderAt(begin),
          hangupTime: timeText(begin),
          hangdownTime: timeText(end) || null,
          hangupFile: joinIds(files),
          hangupFileUrl: files.flatMap((file) => ossUrlOf(file, call) ?? []).join(),
        }
      }),
  }
}
