/*
 * Defines the yes-or-no tests on an order from which the boards build their counts and lists.
 * Small rules are joined by the combinators at the top into larger ones, and tables of named rules
 * are then run over a list of orders. Much rests on phaseOf, which turns the state and the current
 * step into one word, and on two clock helpers that compare times with now. Results therefore
 * shift as time passes, even if no order changes.
 */
import dayjs from 'dayjs'
import type { AbnormalIndicators, IndicatorField } from '@/data/coordination/indicators'
import { currentOf, passed, type Incident } from '../incident/records'
import { pendingPartsOf } from '../parts/lines'

/* What the boards count. A count and its list use the same rule, so they always agree. */

export type Rule = (incident: Incident) => boolean

/**
 * Stops at the first rule that fails. With no rules at all it matches every order.
 */
export const both =
  (...rules: Rule[]): Rule =>
  (incident) =>
    rules.every((rule) => rule(incident))
/**
 * With no rules it matches nothing, the reverse of both.
 */
export const either =
  (...rules: Rule[]): Rule =>
  (incident) =>
    rules.some((rule) => rule(incident))
export const not =
  (rule: Rule): Rule =>
  (incident) =>
    !rule(incident)
export const always: Rule = () => true
export const never: Rule = () => false

/** Matches the orders that any of these records belongs to. */
export const among =
  (records: { incident: Incident }[]): Rule =>
  (incident) =>
    records.some((record) => record.incident === incident)

/**
 * Each rule runs over the full list on its own, so an order can count under several fields, and
 * the numbers add up to a total only if the rules exclude each other.
 */
export const countBy = <Field extends string>(rules: Record<Field, Rule>, orders: Incident[]) =>
  Object.fromEntries(
    Object.entries<Rule>(rules).map(([field, rule]) => [field, orders.filter(rule).length]),
  ) as Record<Field, number>

/** The rule that a list request names by its index, which is its position in the table. */
export const ruleAt = (rules: Record<string, Rule>, index: string | number): Rule =>
  Object.values(rules)[Number(index)] ?? never

type Phase =
  | Exclude<Incident['state'], 'live'>
  | 'dispatch'
  | 'accept'
  | 'appoint'
  | 'depart'
  | 'arrive'
  | 'work'
  | 'close'

/**
 * The state decides alone unless the order is live; only then is the current step read. Among
 * steps with button type 2 the tests run in order: one that appoints is 'appoint' even if it also
 * has a visit, and one with neither is 'work' if it has fields and 'depart' if not.
 */
function phaseOf(incident: Incident): Phase {
  if (incident.state !== 'live') return incident.state
  const { button, appoints, visit, fields } = currentOf(incident).step
  if (button.type !== 2) return ({ 1: 'accept', 3: 'dispatch', 4: 'close' } as const)[button.type]
  if (appoints) return 'appoint'
  if (visit) return 'arrive'
  return fields ? 'work' : 'depart'
}

export const inPhase =
  (...phases: Phase[]): Rule =>
  (incident) =>
    phases.includes(phaseOf(incident))

/**
 * Compares calendar days, not spans of 24 hours: at 01:00 today, a time of 23:00 yesterday gives
 * -1. Past days are negative.
 */
export const daysFromToday = (time: Date) =>
  dayjs(time).startOf('day').diff(dayjs().startOf('day'), 'day')
/**
 * Gives fractions of hours, negative for a time still to come. A missing time gives -Infinity, so
 * a test for "more than n hours ago" fails without a check of its own.
 */
const hoursSince = (time?: Date) => (time ? dayjs().diff(time, 'hour', true) : -Infinity)

export const isOpen = not(inPhase('closed', 'cancelled'))
export const isNew: Rule = ({ created }) => daysFromToday(created) === 0
export const hasVisit: Rule = ({ visitTime }) => visitTime !== undefined
/**
 * The second test keeps the order counted after it has left the work phase, for example while it
 * waits to be closed.
 */
export const hasArrived: Rule = (incident) =>
  inPhase('work')(incident) || passed(incident, (step) => step.visit === true) !== undefined
export const withCoordinator: Rule = ({ handler, coordinator }) => handler === coordinator
export const awaitsApproval: Rule = ({ approver }) => approver !== undefined
export const awaitsParts: Rule = (incident) => pendingPartsOf(incident) !== undefined
export const contactFailed: Rule = ({ coordination }) =>
  Boolean(coordination?.appointment?.failReason)

/**
 * Reads when the current record was left. A record still running has no such time and doesn't
 * match.
 */
export const endedToday: Rule = (incident) => {
  const { left } = currentOf(incident)
  return left !== undefined && daysFromToday(left) === 0
}

/** The visit lies between these days, counted from today. */
export const visitOn =
  (first: number, last = first): Rule =>
  ({ visitTime }) =>
    visitTime !== undefined && daysFromToday(visitTime) >= first && daysFromToday(visitTime) <= last

/**
 * The limit itself is excluded: with 4 hours, a visit at 09:00 matches from just after 13:00. An
 * order without a visit never matches.
 */
export const visitPassed =
  (hours = 0): Rule =>
  ({ visitTime }) =>
    hoursSince(visitTime) > hours

/** Open for at least `from` and less than `to` days. */
export const openFor = (from: number, to = Infinity): Rule =>
  both(isOpen, ({ created }) => hoursSince(created) >= from * 24 && hoursSince(created) < to * 24)

/**
 * Measured from the entry into the current step, so the wait starts again at each step. 0.5 means
 * 30 minutes.
 */
const waitedFor =
  (hours: number): Rule =>
  (incident) =>
    hoursSince(currentOf(incident).entered) > hours

/**
 * The order of the keys is part of the contract: ruleAt picks by position, so '0' is xtwjsjd and
 * '7' is todayNewOrder. A key put in the middle shifts the lists of those after it.
 */
const indicatorRules: Record<IndicatorField, Rule> = {
  xtwjsjd: both(inPhase('accept'), withCoordinator, waitedFor(0.5)),
  xtwjsyy: both(inPhase('appoint'), withCoordinator, waitedFor(1)),
  gcswjsjd: both(inPhase('accept'), not(withCoordinator), waitedFor(0.5)),
  gcswjssm: both(inPhase('depart'), visitPassed()),
  gcsztsjgc: both(inPhase('arrive'), visitPassed()),
  gcsjfsjgj: both(inPhase('work'), visitPassed(4)),
  gcscrsmwjsqr: both(inPhase('depart'), visitOn(1), ({ visitStatus }) => !visitStatus),
  todayNewOrder: isNew,
  orderDay30: openFor(30),
  partsWjssq: both(isOpen, not(awaitsParts), ({ hangUp }) => hangUp?.reason === '等待备件'),
  partsWjssm: both(inPhase('depart'), (one) => pendingPartsOf(one)?.code === 10717),
  // Looks at the part alone, with no test for the phase or for being open.
  partsWjstf: (one) => pendingPartsOf(one)?.code === 10719,
}

/** The first sub-count is for key customers, the second for all others. */
const ofKeyCustomer: Rule = ({ customer }) => customer.level !== undefined
const subCountRules: Record<string, Rule> = { 0: ofKeyCustomer, 1: not(ofKeyCustomer) }

/**
 * Any number type other than '0' or '1' narrows nothing and gives the indicator's full list.
 */
export const indicatorRule = (index: string, screenNumType: string): Rule =>
  both(ruleAt(indicatorRules, index), subCountRules[screenNumType] ?? always)

/**
 * Gives three numbers for each indicator. If todayNewOrder finds 5 orders, 2 of them for key
 * customers, the result has todayNewOrder 5, todayNewOrder0 2 and todayNewOrder1 3. The
 * subtraction agrees with the list for '1' because that rule is the exact negation of the first.
 */
export const countIndicators = (orders: Incident[]) =>
  Object.fromEntries(
    Object.entries(indicatorRules).flatMap(([field, rule]) => {
      const found = orders.filter(rule)
      const first = found.filter(ofKeyCustomer).length
      return [
        [field, found.length],
        [`${field}0`, first],
        [`${field}1`, found.length - first],
      ]
    }),
  ) as AbnormalIndicators
