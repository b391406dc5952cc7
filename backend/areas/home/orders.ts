/*
 * Builds the order lists and the map of the home tab from the incident and coordination areas.
 * Nothing is stored here: each request reads the current orders or grabs and reshapes them into
 * rows. The two grab lists share one path, in which grabPage picks grabs by the state of their
 * last offer and grabRowOf turns each into a row. The map takes two steps, markers first and then
 * the detail of one order.
 */
import dayjs from 'dayjs'
import { dateText } from '@/core/values/dates'
import type { PageFields } from '@/core/request/endpoint'
import * as api from '@/data/home/endpoints'
import type { GrabIncidentRow } from '@/data/home/records'
import { handle, page, Refusal, type AsText, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import type { Grab, Offer } from '../coordination/records'
import { engineeringOf, isUnaccepted, mine } from '../incident/lists'
import { currentOf, incidentOf, type Incident } from '../incident/records'
import { isOverdue } from '../incident/sla'

/** A page of the grab orders whose last offer is in one of the given states. */
function grabPage(call: Call<AsText<PageFields>>, states: Offer['state'][]) {
  // Returning one row or an empty array lets flatMap filter and convert in a single pass.
  const rows = call.world.coordination.grabs.flatMap((grab) => {
    // Only the latest offer decides which list a grab belongs to. A grab without offers gives
    // undefined here and is left out.
    const offer = grab.offers.at(-1)
    return offer && states.includes(offer.state) ? [grabRowOf(call, grab, offer)] : []
  })
  return page(call, rows)
}

function grabRowOf({ user }: Call, { incident, price }: Grab, offer: Offer): Sent<GrabIncidentRow> {
  const { id, code, project, customer, service, visitTime, notes } = incident
  const start = dayjs(offer.start)
  // With a start of 10:00:00, an offer in state 2 taken after 45 seconds shows 10:00:45 as its
  // success time. In other states the row announces 10:30:00 as the end, and only service-provider
  // users get the grab button; others get a reason instead.
  const outcome =
    offer.state === 2
      ? {
          grabSuccessUser: offer.engineers[0],
          grabSuccessTime: timeText(start.add(offer.seconds ?? 0, 'second').toDate()),
          displayName: '抢单成功',
        }
      : {
          activityAlarmInfo: `${timeText(start.add(30, 'minute').toDate())}结束抢单`,
          notGrabReason: user.isSpUser ? null : '仅服务商工程师可抢单',
          btnList: user.isSpUser ? [{ name: '抢单' }] : null,
        }
  // The outcome is spread last and brings either the success fields or the countdown and button
  // fields, so a row never carries both sets.
  return {
    id,
    incidentId: id,
    incidentCode: code,
    projectName: project.name,
    basicCommission: price,
    cusName: customer.company,
    cname: null,
    visitAddress: customer.address,
    serviceContentList: service.map((text) => ({ text })),
    appointmentTime: timeText(visitTime),
    appointmentNotes: notes,
    ...outcome,
  }
}

function mapStatusOf(incident: Incident): number {
  // The order of the tests sets the priority: a suspended order that is also overdue shows 1, and
  // an overdue one that is also unaccepted shows 2.
  if (incident.hangUp) return 1
  if (isOverdue(incident)) return 2
  return isUnaccepted(incident) ? 0 : 3
}

export const orderRoutes = [
  handle(api.getSSLhomeCount, (call) => ({ data: mine(call).length })),

  // No screen shows the positions that a push message asks for, so they are not kept.
  handle(api.tuiSongGetOrderInfo, ({ fields }) => {
    if (!Array.isArray(fields)) throw new Refusal('参数错误')
  }),

  handle(api.getIncEngineeringList, (call) =>
    page(
      call,
      engineeringOf(call).map((incident) => ({
        incidentId: incident.id,
        incidentCode: incident.code,
        estimatedCompletionTime: dateText(dayjs(incident.created).add(14, 'day')),
        lastFollowDuration: dayjs().diff(currentOf(incident).entered, 'day'),
      })),
    ),
  ),

  handle(api.getWaitGrabIncList, (call) => grabPage(call, [0, 1])),
  handle(api.getHistoryGrabIncList, (call) => grabPage(call, [2])),

  handle(api.getWaitAndProcessingList, (call) => ({
    data: mine(call)
      .filter(({ code, project, customer }) =>
        [code, project.name, customer.company, customer.address]
          .join()
          .includes(call.fields.keyword),
      )
      .map(({ id: incidentId, code, customer: { latitude, longitude } }, id) => ({
        id,
        incidentId,
        latitude,
        longitude,
        callout: { content: code },
      })),
  })),

  handle(api.getIncidentMapModeDetail, (call) => {
    // The detail reads the order afresh, so its status and action follow the current step even if
    // the markers were loaded earlier. An order that is not suspended has null for both suspension
    // fields.
    const incident = incidentOf(call)
    const { id, code, customer, project, service, visitTime, hangUp } = incident
    return {
      data: {
        id,
        incidentCode: code,
        status: mapStatusOf(incident),
        makeVisitTime: timeText(visitTime) || null,
        cusUserName: customer.contact,
        visitAddress: customer.address,
        mobile: customer.mobile,
        hangupState: hangUp?.reason ?? null,
        hangBeginTime: timeText(hangUp?.begin) || null,
        projectName: project.name,
        serviceType: service.join('、'),
        action: currentOf(incident).step.button.name,
      },
    }
  }),
]
