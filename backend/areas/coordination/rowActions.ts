/*
 * Serves the coordinator's work on single orders: recording follow-ups, and moving an order from
 * the pool to an engineer. The actions that concern one order load it through the two guards
 * below, which throw a Refusal before anything is changed. An assignment takes several requests:
 * one supplies the facts about the order, two search for a station and an engineer, and the last
 * checks the choice again and then changes the order in place. The searches read only the station
 * list and the people, so they need no order.
 */
import { isDecimal } from '@/core/values/money'
import * as api from '@/data/coordination/endpoints'
import { handle, page, Refusal, type Call } from '../../api'
import { addEvent } from '../incident/history/events'
import { personOf } from '../incident/people'
import { checkStep, currentOf, enter, incidentOf, type Incident } from '../incident/records'
import { placeOf, stations } from '../incident/stations'
import { followUpReasons, followUpsOf } from './records'
import { coordinates } from './regions'

/**
 * The right to act is tested here for follow-ups and, by way of orderToAssign, for both assignment
 * requests, so it comes before any look at the other fields.
 */
function coordinatedOrder(call: Call<{ incidentId: string }>): Incident {
  const incident = incidentOf(call)
  if (!coordinates(call, incident)) throw new Refusal('您不是该工单的协调人')
  return incident
}

/**
 * The pool state is tested before the step, so a user who comes late is told to refresh and
 * doesn't get an error about a step that has moved on. assignIncTask runs this again after the
 * dialog did, because someone else may have assigned the order in between.
 */
function orderToAssign(call: Call<{ incidentId: string; currentActivity: string }>): Incident {
  const incident = coordinatedOrder(call)
  if (incident.state !== 'pool') throw new Refusal('工单已分配，请刷新后再操作')
  checkStep(incident, call.fields.currentActivity)
  return incident
}

/**
 * Holds the ids of the third level only. The id of a group on the first or second level is refused
 * as a reason, and a branch without children adds nothing.
 */
const reasonIds = followUpReasons
  .flatMap(({ children = [] }) => children)
  .flatMap(({ children = [] }) => children.map(({ id }) => id))

/** Following an order up, and assigning it to an engineer. */
export const rowActionRoutes = [
  handle(api.getOcReason, () => ({ data: followUpReasons })),

  handle(api.ocIncidentSave, (call) => {
    const { world, user, fields } = call
    const incident = coordinatedOrder(call)
    if (!reasonIds.includes(fields.reason)) throw new Refusal('请选择跟单原因')
    if (!fields.context) throw new Refusal('请填写跟单内容')
    world.coordination.followUps.push({
      incidentId: incident.id,
      reason: fields.reason,
      content: fields.context,
      next: fields.supervisorDate,
      author: user.username,
      time: new Date(),
    })
    // Counted after the push, so the number includes the follow-up just saved.
    return { data: { supCount: followUpsOf(world, incident).length } }
  }),

  handle(api.appointmentAssign, (call) => {
    const incident = orderToAssign(call)
    const { refusal } = incident
    return {
      serviceType: 1,
      areaId: placeOf(incident).city?.id ?? null,
      projectId: incident.project.id,
      currentActivity: currentOf(incident).step.id,
      operationType: call.fields.operationType,
      incRefuseRecord: refusal
        ? { id: refusal.id, refuseReasonName: refusal.reason, refuseDescription: refusal.text }
        : null,
    }
  }),

  handle(api.getCoordinateSelectionStation, (call) => {
    const { areaId, isSpServiceStation, serviceStationName } = call.fields
    // An empty area passes every city, and an empty name passes every station because each text
    // includes ''. Only '1' limits the list to isSp stations; another value doesn't exclude them.
    const found = stations.filter(
      ({ cityId, isSp, name, code }) =>
        (!areaId || cityId === areaId) &&
        (isSpServiceStation !== '1' || isSp) &&
        [name, code].some((text) => text.includes(serviceStationName)),
    )
    return page(
      call,
      found.map(({ id, name, code }) => ({ id, serviceStationName: name, veltraCode: code })),
    )
  }),

  handle(api.searchEngineer, (call) => {
    const { stationId, isSp, engineer, isAccurateSearch } = call.fields
    // An exact match needs both the flag and some text. With an empty search text the flag is
    // ignored and everyone matches, where a strict comparison with '' would find nobody.
    const matches = (text: string) =>
      engineer && isAccurateSearch === '1' ? text === engineer : text.includes(engineer)
    // Works from stations to engineers, so a person listed at two stations gives two rows, each
    // with its own station id. assignIncTask needs that pairing.
    const found = stations
      .filter(
        (station) => (!stationId || station.id === stationId) && (isSp !== '1' || station.isSp),
      )
      .flatMap((station) =>
        station.engineers.map((id) => ({
          id,
          userNameCn: personOf(call, id)?.name ?? id,
          serviceStationId: station.id,
        })),
      )
      .filter(({ id, userNameCn }) => matches(id) || matches(userNameCn))
    return page(call, found)
  }),

  handle(api.assignIncTask, (call) => {
    const { fields } = call
    const incident = orderToAssign(call)
    const station = stations.find(({ id }) => id === fields.stationId)
    // An unknown station id is refused with the same message, since the optional chain gives
    // undefined.
    if (!station?.engineers.includes(fields.receivePerson)) throw new Refusal('工程师不属于该网点')
    if (incident.refusal && !fields.redistributionReason) throw new Refusal('请选择分配原因')
    if (!isDecimal(fields.orderPrice)) throw new Refusal('预计收入金额不正确')

    // The order starts its process again from the first step. The default applies if the process
    // has no steps, and keeps the order on its current one.
    const [firstStep = currentOf(incident).step] = incident.project.process.steps
    // The checks are all above this line, so a refused request leaves the order as it was.
    addEvent(incident, call.user, 'redispatch', { receiver: fields.receivePerson })
    enter(incident, firstStep, fields.receivePerson)
    incident.state = 'live'
    // The receiver goes to enter and isn't stored as the engineer. The seed also leaves this field
    // empty for orders at their first step.
    incident.engineer = ''
    // Replaces the whole object, so an earlier appointment with its failReason is gone and
    // contactFailed stops matching. An order without coordination data gets none.
    if (incident.coordination) incident.coordination = { stage: 6 }
    if (fields.orderType === '1') incident.commission = Number(fields.orderPrice)
    // Other rules read the mere presence of a refusal, so it has to go once the order is assigned
    // again.
    delete incident.refusal
    return { incident: { incidentCode: incident.code } }
  }),
]
