import { randomUUID } from 'node:crypto'
import type { Call } from '../../../api'
import { currentOf, type HangUp, type Incident, type StepRecord } from '../records'

/*
 * The history of an order. Its steps are `incident.records`, with `operatorOf`; its urges are
 * `incident.reminders`; its hang-ups come from `hangUpsOf`; everything else is in `incident.events`.
 */

export type EventKind =
  /** Handed to `receiver` by the main button. */
  | 'assign'
  /** Transferred to `receiver` without leaving the step. */
  | 'transfer'
  /** Taken from the pool and given to `receiver`; the process starts again. */
  | 'redispatch'
  | 'stepBack'
  | 'reappoint'
  /** Refused from the "more" menu. */
  | 'refuse'
  /** The engineer's answers under the regional coordination. */
  | 'engineerAccept'
  | 'engineerRefuse'
  | 'noVisit'
  | 'returnToSoc'
  | 'cancel'
  /** A quick note: `reason` is its type. */
  | 'note'

export interface OrderEvent {
  id: string
  kind: EventKind
  /** The activity record in which it happened. Every kind but a note ends that record. */
  record: StepRecord
  user: string
  time: Date
  /** The name of the chosen reason, or "". */
  reason: string
  /** What the user typed, or "". */
  text: string
  receiver?: string
}

type EventDetails = Partial<Pick<OrderEvent, 'reason' | 'text' | 'receiver' | 'time' | 'record'>>

/** Adds an event to the current activity record, or to `record` if the order has moved on. */
export function addEvent(
  incident: Incident,
  { username }: Pick<Call['user'], 'username'>,
  kind: EventKind,
  details: EventDetails = {},
): void {
  const blank = { record: currentOf(incident), time: new Date(), reason: '', text: '' }
  incident.events.push({ id: randomUUID(), kind, user: username, ...blank, ...details })
}

/** The events of the given kinds, oldest first. */
export const eventsOf = ({ events }: Incident, ...kinds: EventKind[]): OrderEvent[] =>
  events.filter(({ kind }) => kinds.includes(kind))

/** Who did a step, or who has to do the current one. */
export const operatorOf = ({ handler }: Incident, record: StepRecord): string =>
  record.operator ?? handler

/** The activity record that was current at a given time. */
export const recordAt = (incident: Incident, time: Date): StepRecord =>
  incident.records.findLast(({ entered }) => entered <= time) ?? incident.records[0]!

/** All hang-ups, oldest first. The last one has no `end` while the order is hung up. */
export const hangUpsOf = ({ pastHangUps, hangUp }: Incident): HangUp[] =>
  hangUp ? [...pastHangUps, hangUp] : pastHangUps
