import { randomUUID } from 'node:crypto'
import type { DeliveryInfo } from '@/data/incident/delivery/deliveryInfo'
import type { ConfirmationRecord } from '@/data/incident/stage/preDispatch'
import type { IncAppointmentForm, OrderId, StepIds } from '@/data/incident/order/incidentDetail'
import type { ReminderReply } from '@/data/incident/history/reminders'
import type { EvaluationRecord } from '@/data/incident/transitions/evaluation'
import { Refusal, type AsText, type Call } from '../../api'
import { coordinates } from '../coordination/regions'
import type { Fee } from '../fees/fees'
import type { PartLine } from '../parts/lines'
import type { OrderEvent } from './history/events'
import type { Project, Step } from './process'

export interface Customer {
  company: string
  contact: string
  mobile: string
  address: string
  /** 1 to 3 for the important ones. */
  level?: 1 | 2 | 3
  latitude: number
  longitude: number
}

/**
 * The record of one stay of an order in a step. Re-entering a step creates a new record, so an old
 * id never matches.
 */
export interface StepRecord {
  id: string
  step: Step
  entered: Date
  left?: Date
  /** Who held the order when it left the step. */
  operator?: string
  /** The form: each value by the name of its field, with its text where it was chosen. */
  values: Map<string, { value: string; label?: string }>
  /** The indexes of the confirmed service steps. */
  sop: Set<number>
  /** The rating given in an evaluation step. */
  rating?: AsText<EvaluationRecord>
}

export interface Incident {
  id: string
  code: string
  project: Project
  customer: Customer
  service: string[]
  /** What the customer wrote, as HTML. */
  need: string
  notes: string
  created: Date
  /** The last one is the current step. */
  records: StepRecord[]
  /** `pool`: refused, and waiting for somebody else. */
  state: 'live' | 'pool' | 'closed' | 'cancelled'
  /** The user who has to take the next step. */
  handler: string
  engineer: string
  coordinator: string
  /** The order number of the party that placed it. */
  partyaNo: string
  /** The serial number of the reported device. */
  serial: string
  visitTime?: Date
  /** 2: the visit takes place. 3: it can't. */
  visitStatus?: 2 | 3
  /** Requires a clock-in within so many metres of the customer. Without it, any position will do. */
  clockInRange?: number
  clockIns: { time: Date; address: string }[]
  hangUp?: HangUp
  pastHangUps: HangUp[]
  /** Events outside the normal sequence of steps, oldest first. */
  events: OrderEvent[]
  partLines: PartLine[]
  /** Its special fees, downstream and upstream. */
  fees: Fee[]
  commission?: number
  /** The number of confidential devices. */
  confidential: number
  reminders: Reminder[]
  /** Oldest first. */
  exceptions: OrderException[]
  /** The parent of an upgrade order. */
  parent?: string
  /** Who created the upgrade order. Defaults to the coordinator of its parent. */
  upgradeCreator?: string
  /** Entries of the "more" menu beside those of its step. */
  extraActions?: number[]
  /**
   * The order requires a settlement preview. `confirmedIn` is the step record in which it was last
   * confirmed.
   */
  settlement?: { status: 0 | 1 | 2 | 'unavailable'; confirmedIn?: string }
  /** The order needs a delivery record before it is closed. */
  delivery?: { record?: DeliveryInfo }
  coordination?: Coordination
  /** Why an engineer has refused it; kept until it is assigned again. */
  refusal?: { id: string; reason: string; text: string }
  /** Closed, but somebody still has to approve it. */
  approver?: string
}

export interface HangUp {
  reason: string
  begin: Date
  /** The planned end. */
  until: string
  end?: Date
  fileIds?: string[]
}

export interface Reminder {
  id: string
  sender: string
  time: Date
  reason: string
  content: string
  replies: ReminderReply[]
}

export interface Coordination {
  /** 5 pre-dispatched, 6 waits for its acceptance, 7 accepted. */
  stage: 5 | 6 | 7
  /** 1 waits for the engineer's answer, 2 is confirmed. */
  allocation?: 1 | 2
  /** An entry certificate and a parts address: 1 asked for, 2 given in `confirmation`. */
  provideProveState?: 1 | 2
  providePartsState?: 1 | 2
  confirmation?: ConfirmationRecord
  /** Contacts that led to no appointment: 1 failed, 2 reached the customer. */
  attempts?: { time: Date; user: string; outcome: 1 | 2; reason: string; explanation: string }[]
  appointment?: IncAppointmentForm
}

export const newRecord = (step: Step, entered = new Date()): StepRecord => ({
  id: randomUUID(),
  step,
  entered,
  values: new Map(),
  sop: new Set(),
})

export const currentOf = (incident: Incident): StepRecord => {
  const record = incident.records.at(-1)
  if (!record) throw new Error(`order ${incident.code} has no step`)
  return record
}

/** The status name of an order. */
export function stateOf(incident: Incident): string {
  switch (incident.state) {
    case 'live':
      return currentOf(incident).step.state
    case 'pool':
      return '待派单'
    case 'closed':
      return '已关单'
    case 'cancelled':
      return '已撤单'
  }
}

/** The order with the call's `incidentId`. */
export const incidentOf = ({ world, fields }: Call<OrderId>): Incident =>
  world.incidents.find(fields.incidentId)

/** The handler takes an order's step. Whoever coordinates it may accept or close it on their behalf. */
export const mayAct = (call: Call, incident: Incident): boolean =>
  incident.handler === call.user.username ||
  (coordinates(call, incident) && [1, 4].includes(currentOf(incident).step.button.type))

/** The call's order. Refuses a user who may not take its step. */
export function ownIncidentOf(call: Call<OrderId>): Incident {
  const incident = incidentOf(call)
  if (incident.state !== 'live') throw new Refusal('工单已结束或已退回')
  if (!mayAct(call, incident)) throw new Refusal('当前工单不由您处理')
  return incident
}

/**
 * The call's order, if the call names its current step. A repeated or outdated call is refused, so
 * it never moves the order twice.
 */
export function currentIncidentOf(call: Call<StepIds>): Incident {
  const incident = ownIncidentOf(call)
  const { id, step } = currentOf(incident)
  if (call.fields.currentActivityId !== step.id || call.fields.activityId !== id) {
    throw new Refusal('工单已流转到其他环节，请刷新后再操作')
  }
  return incident
}

/** Refuses a call that names another step than the order's current one. */
export function checkStep(incident: Incident, activityId: string): void {
  if (activityId !== currentOf(incident).step.id) {
    throw new Refusal('工单已流转到其他环节，请刷新后再操作')
  }
}

/** Moves an order forward or back in its process, `by` steps from its current one. */
export function move(incident: Incident, by: number, handler = incident.handler): void {
  const { steps } = incident.project.process
  const current = currentOf(incident)
  const next = steps[steps.indexOf(current.step) + by]
  if (!next) throw new Refusal(by < 0 ? '当前环节不能退回' : '当前环节没有下一步')
  enter(incident, next, handler)
}

export function enter(incident: Incident, step: Step, handler = incident.handler): void {
  leaveStep(incident)
  incident.records.push(newRecord(step))
  incident.handler = handler
}

/** An order in the pool has left its step already. */
function leaveStep(incident: Incident): void {
  const record = currentOf(incident)
  record.left ??= new Date()
  record.operator ??= incident.handler
}

export function endHangUp(incident: Incident): void {
  if (incident.hangUp) incident.pastHangUps.push({ ...incident.hangUp, end: new Date() })
  delete incident.hangUp
}

/** Moves an order back to its appointment step. */
export function reappoint(incident: Incident): void {
  const step = incident.project.process.steps.find(({ appoints }) => appoints)
  if (!step) throw new Refusal('该工单无需预约')
  enter(incident, step)
  dropAppointment(incident)
}

export function dropAppointment(incident: Incident): void {
  delete incident.visitTime
  delete incident.visitStatus
  delete incident.coordination?.appointment
}

/** Something that a user has to correct on an order, even if another user now handles it. */
export interface OrderException {
  kind: '附件不合格' | '特费驳回' | '表单不合格' | '撤单'
  cause: string
  /** The id of the form task or of the fee. */
  task: string
  owner: string
}

/** The exception that the order's card shows to a user. The next one shows once it is removed. */
export const exceptionOf = ({ exceptions }: Incident, username: string) =>
  exceptions.find(({ owner }) => owner === username)

export function removeException(incident: Incident, task: string): void {
  incident.exceptions = incident.exceptions.filter((one) => one.task !== task)
}

/** Ends the work on an order. */
export function end(incident: Incident, state: 'pool' | 'closed' | 'cancelled'): void {
  leaveStep(incident)
  incident.state = state
  endHangUp(incident)
  incident.exceptions = []
  if (state === 'pool') incident.handler = ''
}

/** Returns a refused order to its coordinator. A reason that the engineer has typed is "其他". */
export function refuse(incident: Incident, text: string, reason = '其他'): void {
  end(incident, 'pool')
  incident.refusal = { id: randomUUID(), reason, text }
}

/** The time at which the order left the step that `fits` matches, if it has. */
export const passed = ({ records }: Incident, fits: (step: Step) => boolean): Date | undefined =>
  records.findLast((record) => fits(record.step) && record.left)?.left
