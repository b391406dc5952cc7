/*
 * Turns the scattered history of an order into one flat list of trajectory nodes. Creation, grab
 * offers, appointment attempts, bookings and form rejections know only their time, so nodesOf ties
 * each to an activity record through recordAt. Step nodes come straight from the records and event
 * nodes carry the record of their event. An event kind missing from eventKinds yields no node. The
 * caller has to sort the result and group it by record.
 */
import dayjs from 'dayjs'
import type { NodeKind, TrajectoryActivityInfo } from '@/data/incident/onSite/trajectory'
import type { Call, Sent } from '../../../api'
import { timeText } from '../../../time'
import type { Booking } from '../../fees/bookings'
import { eventsOf, operatorOf, recordAt, type EventKind, type OrderEvent } from '../history/events'
import { everybodyOf, nameOf } from '../people'
import { type Incident, type StepRecord } from '../records'
import { stationOf } from '../stations'
import { filledFieldsOf } from '../step/form'

type Detail = Sent<TrajectoryActivityInfo>

export interface TrajectoryNode {
  id: string
  type: NodeKind
  name: string
  user: string
  time: Date
  /** The activity record in which it happened. */
  record: StepRecord
  detail?: Detail
  approvalStatus?: 2 | 6
  /** The step was done in less than a minute. */
  hurried?: boolean
}

/** Everything that has happened to an order, in no particular order. */
export function nodesOf(incident: Incident, call: Call): TrajectoryNode[] {
  const { id, coordinator, created } = incident
  const creation = { id, type: 7, name: '创建工单', user: coordinator, time: created } as const
  // These nodes have no record yet. Anything added here needs a true time, because the time alone
  // decides under which record it is listed.
  const timed = [
    creation,
    ...grabNodes(incident, call),
    ...attemptNodes(incident),
    ...call.world.bookings
      .filter((booking) => booking.incident === incident)
      .map((booking) => bookingNode(booking, call)),
    ...rejectionNodes(incident, call),
  ]
  return [
    ...timed.map((node) => ({ ...node, record: recordAt(incident, node.time) })),
    ...incident.records.map((record) => stepNode(incident, record, call)),
    ...incident.events.flatMap((event) => eventNode(event, call) ?? []),
  ]
}

type TimedNode = Omit<TrajectoryNode, 'record'>

/**
 * Empty texts are dropped before joining, so a missing reason leaves no stray separator: an empty
 * first text with "a" and "b" gives "a：b".
 */
const joined = (...texts: string[]) => texts.filter(Boolean).join('：')

function stepNode(incident: Incident, record: StepRecord, call: Call): TrajectoryNode {
  const { id, step, entered, left, values, sop } = record
  const user = operatorOf(incident, record)
  const eventOf = (kind: EventKind) => eventsOf(incident, kind).find((one) => one.record === record)
  // Each of the three is the first event of its kind tied to this very record, or undefined. The
  // order of the kinds must match the order of the names on the left.
  const [stepBack, reappointment, assignment] = (['stepBack', 'reappoint', 'assign'] as const).map(
    eventOf,
  )
  // With several clock-ins during one stay, the latest entry in the list is shown.
  const clockIn = incident.clockIns.findLast(({ time }) => recordAt(incident, time) === record)
  // An activity record that an event has ended is listed before that event, with its start time.
  const interrupted = incident.events.some((one) => one.record === record && one.kind in eventKinds)
  // Leaving done undefined for an interrupted record has three effects below: the node shows the
  // step's state instead of its name, takes the time of entry, and is not marked as hurried. The
  // type still follows left.
  const done = interrupted ? undefined : left
  // A record without values skips the form lookup and gets an empty field list.
  const fields = values.size ? filledFieldsOf(record, call) : []

  const detail: Detail = {
    activityTips: step.tips ?? null,
    fieldValues: fields.map((field) => ({
      fieldName: field.activityFieldName,
      type: field.activityFieldType,
      fieldValue: field.activityFieldValue ?? null,
      selectValueName: field.selectValueName || field.activityFieldValue,
      fileList: field.sysFileList || null,
    })),
    incSopRelations: step.sop?.map(({ text }, index) => ({
      sopName: text,
      sopIsSelect: sop.has(index) ? 1 : null,
    })),
    reasonForRollback: stepBack && joined(stepBack.reason, stepBack.text),
    reasonForReAppointment: reappointment?.text,
    processActivityId: step.id,
    activityRecordStatus: assignment ? 8 : null,
    processContent: assignment && `分派给${nameOf(call, assignment.receiver ?? '')}`,
    incCoordinatesRecord: clockIn && {
      engineer: nameOf(call, user),
      address: clockIn.address,
      updateDate: timeText(clockIn.time),
    },
  }
  // The detail object is built in any case but handed out only if one of these is present. A node
  // without detail is sent as not open, so a new part of the detail needs an entry here too. The
  // field count stands in for the list, because an empty array would count as true.
  const hasDetail = [
    step.tips,
    step.sop,
    fields.length,
    stepBack,
    reappointment,
    assignment,
    clockIn,
  ].some(Boolean)
  // dayjs cuts the difference down to whole minutes: 59 seconds gives 0 and is hurried, 60 seconds
  // gives 1 and is not. A record that has not been left gets type 10, one that has been left type
  // 0.
  return {
    id,
    type: left ? 0 : 10,
    name: done ? step.name : step.state,
    user,
    time: done ?? entered,
    record,
    detail: hasDetail ? detail : undefined,
    hurried: done && dayjs(done).diff(entered, 'minute') < 1,
  }
}

/** The events that are nodes of their own. The others are part of their step's detail. */
const eventKinds: Partial<
  Record<EventKind, Pick<TrajectoryNode, 'type' | 'name' | 'approvalStatus'>>
> = {
  transfer: { type: 3, name: '转派', approvalStatus: 6 },
  redispatch: { type: 3, name: '重派', approvalStatus: 2 },
  refuse: { type: 4, name: '拒单' },
  engineerRefuse: { type: 5, name: '工程师拒单' },
  engineerAccept: { type: 6, name: '工程师确认接单' },
  returnToSoc: { type: 7, name: '退回至CC' },
  noVisit: { type: 8, name: '无法上门' },
  cancel: { type: 0, name: '撤单' },
}

/**
 * For a kind outside eventKinds the result is undefined, which nodesOf turns into an empty list
 * and so drops. Such an event can still appear in the detail that stepNode builds.
 */
function eventNode(event: OrderEvent, call: Call): TrajectoryNode | undefined {
  const { id, kind, user, time, record } = event
  const node = eventKinds[kind]
  return node && { ...node, id, user, time, record, detail: eventDetail(event, call) }
}

/**
 * A return to the CC has no detail, so its node can't be opened. Kinds without a case of their own
 * share the default: who handed the order to whom, if there is a receiver, then the reason and the
 * text.
 */
function eventDetail(
  { kind, user, reason, text, receiver }: OrderEvent,
  call: Call,
): Detail | undefined {
  switch (kind) {
    case 'returnToSoc':
      return undefined
    case 'cancel':
      return { cancelOrderInfo: { cancelReason: reason, cancelDescription: text } }
    case 'noVisit':
      return { appointmentInfo: { reason, content: text } }
    case 'engineerAccept':
      return { appointmentInfo: { content: `${nameOf(call, user)}已确认接单` } }
    default: {
      const handOver = receiver ? `由${nameOf(call, user)}派给${nameOf(call, receiver)}` : ''
      return { appointmentInfo: { content: joined(handOver, reason, text) } }
    }
  }
}

/**
 * The ids come from the position in the list, starting at attempt-0. Reordering or removing
 * attempts would shift them, and the detail request finds a node by its id.
 */
const attemptNodes = ({ coordination }: Incident): TimedNode[] =>
  (coordination?.attempts ?? []).map(({ time, user, outcome, reason, explanation }, index) => ({
    id: `attempt-${index}`,
    type: 1,
    name: outcome === 1 ? '预约失败' : '未预约',
    user,
    time,
    detail: { appointmentInfo: { appointmentStatus: outcome, reason, remarks: explanation } },
  }))

/**
 * An approvalNum of -1 marks a booking that needs no review: reviewer and audit time are then null
 * and the status is not looked up. Otherwise status is an index into the three names, so 1 reads
 * 审核通过.
 */
function bookingNode(booking: Booking, call: Call): TimedNode {
  const isChange = booking.kind === 'change'
  const isReviewed = booking.approvalNum !== -1
  const appointmentInfo = {
    appointmentStatus: isChange ? 4 : 3,
    appointmentTimePeriod: timeText(booking.visitTime),
    submissionTime: timeText(booking.applied),
    reviewer: isReviewed ? nameOf(call, booking.reviewer) : null,
    auditTime: isReviewed ? timeText(booking.decided) : null,
    approvalStatusName: isReviewed
      ? ['待审核', '审核通过', '审核驳回'][booking.status]
      : '无需审核',
    reason: booking.opinion,
    remarks: booking.remarks,
    changeContractClass: booking.changeClass?.name,
    changeAppointmentReasonName: booking.reason?.name,
  }
  return {
    id: booking.id,
    type: isChange ? 2 : 1,
    name: isChange ? '改约' : '预约成功',
    user: booking.applicant,
    time: booking.applied,
    detail: { appointmentInfo },
  }
}

function rejectionNodes(incident: Incident, { world }: Call): TimedNode[] {
  // An empty list drops a task of another order or one without a rejection, so filtering and
  // mapping happen in one pass.
  return world.formTasks.flatMap<TimedNode>(({ id, incident: rejected, rejection }) => {
    if (rejected !== incident || !rejection) return []
    const { reviewer: user, time, reason: content } = rejection
    return { id, type: 9, name: '表单驳回', user, time, detail: { appointmentInfo: { content } } }
  })
}

/**
 * The position is the state number of an offer, so the order of these names must not change. A
 * number beyond the list is sent as null.
 */
const grabStateNames = ['待抢单', '抢单中', '抢单成功', '抢单失败', '已取消']

function grabNodes(incident: Incident, { world }: Call): TimedNode[] {
  const offers = world.coordination.grabs.find((grab) => grab.incident === incident)?.offers ?? []
  return offers.map(({ start, state, engineers }, index) => {
    // Offers hold display names, not user names, so the first one is looked up by name. If nobody
    // matches, or the offer names no engineer, the range list is empty.
    const first = everybodyOf({ world }).find(({ name }) => name === engineers[0])
    const range = first && {
      stationName: stationOf(incident).name,
      engineerName: first.name,
      engineer: first.username,
      mobile: first.mobile,
    }
    // The end is computed, not stored: an offer that starts at 09:00 ends at 09:30.
    const incGrab = {
      grabStartTime: timeText(start),
      grabEndTime: timeText(dayjs(start).add(30, 'minute').toDate()),
      grabStateName: grabStateNames[state] ?? null,
    }
    return {
      id: `grab-${index}`,
      type: 11,
      name: '发布抢单',
      user: incident.coordinator,
      time: start,
      detail: { incGrab, grabRangeList: range ? [range] : [] },
    }
  })
}
