/*
 * Counts the orders that aren't closed yet, by region, age, visit day, progress and follow-up
 * reason, and lists the orders behind a count. Tables map the field names of the answers to rules,
 * and a list request names a field of the same table, so a number and its list come from one rule.
 * Most requests go through filtered, which applies the filters of the board and keeps only open
 * orders. The tables depend on that, since several of their rules would also match an ended order.
 */
import * as api from '@/data/coordination/endpoints'
import type { AgeField, DayField, ReasonField, UnclosedFilter } from '@/data/coordination/unclosed'
import { handle, type Call } from '../../api'
import type { World } from '../../world'
import { processes } from '../incident/process'
import type { Incident } from '../incident/records'
import { boardPage, followUpReasons, followUpsOf, ordersOf } from './records'
import { regionOf } from './regions'
import {
  always,
  awaitsApproval,
  both,
  countBy,
  hasArrived,
  hasVisit,
  inPhase,
  isOpen,
  never,
  not,
  openFor,
  visitOn,
  visitPassed,
  type Rule,
} from './rules'

/** The service classes: one for each process. */
const properties = [
  { name: '报修', value: processes.repair.id },
  { name: '巡检', value: processes.patrol.id },
  { name: '工程', value: processes.dispatch.id },
  { name: '自由人', value: processes.freeAgent.id },
]

/**
 * The values come back as filter fields: filtered turns the days into a number, and uses '1' and
 * '0' as the keys of its overdue rules.
 */
export const unclosedDictionaries = {
  process_property: properties,
  since_inc_create_days: [3, 7, 15, 30].map((days) => ({
    name: `${days}天以上`,
    value: `${days}`,
  })),
  yes_no: [
    { name: '是', value: '1' },
    { name: '否', value: '0' },
  ],
}

/**
 * An empty value matches every order. Otherwise the comparison is strict, so text doesn't match a
 * number.
 */
const ofProperty =
  (value: string | number): Rule =>
  ({ project }) =>
    !value || project.process.id === value

/**
 * The bands include their lower limit and exclude the upper one, so they meet without overlap: an
 * open order of exactly 72 hours is in dl7, not in dl3. The count covers the five bands together.
 */
const ageRules: Record<AgeField | 'count', Rule> = {
  dl3: openFor(0, 3),
  dl7: openFor(3, 7),
  dl15: openFor(7, 15),
  dl30: openFor(15, 30),
  dg30: openFor(30),
  count: isOpen,
}

const reasonAgeRules: Record<ReasonField, Rule> = {
  dayOf3: ageRules.dl3,
  dayOf3to7: ageRules.dl7,
  dayOf7to15: ageRules.dl15,
  dayOf15to30: ageRules.dl30,
  dayOf30: ageRules.dg30,
}

const toClose = inPhase('close')
/**
 * Orders that wait to be closed are kept out of both this and unappointed, even with a visit time,
 * so that the three groups don't overlap.
 */
const appointed = both(not(toClose), hasVisit)
const unappointed = both(not(toClose), not(hasVisit))
const unassigned = inPhase('pool', 'dispatch')
/**
 * Differs from unassigned by the accept phase: there the order has its receiver, who has yet to
 * accept it.
 */
const unaccepted = inPhase('pool', 'dispatch', 'accept')
const refused: Rule = ({ refusal }) => refusal !== undefined
/**
 * Exceptions count as a rejection only while no approver is set. Once the order is with an
 * approver again it belongs to toCloseAuditing.
 */
const rejected = both(not(awaitsApproval), ({ exceptions }) => exceptions.length > 0)

/**
 * The rules form a tree in which the parts add up to their total: incTotal is the sum of
 * appointTotal, unAppointTotal and toCloseTotal, and each of these splits further without overlap.
 * A change to one branch needs the matching change in its neighbours.
 */
const scopeRules: Record<string, Rule> = {
  incTotal: always,
  appointTotal: appointed,
  appointUnAssignedTotal: both(appointed, unassigned),
  appointUnAssignedFirstTime: both(appointed, unassigned, not(refused)),
  appointUnAssignedRejected: both(appointed, unassigned, refused),
  appointAssignedTotal: both(appointed, not(unassigned)),
  appointAssignedVisited: both(appointed, not(unassigned), hasArrived),
  appointAssignedUnVisit: both(appointed, not(unassigned), not(hasArrived)),
  unAppointTotal: unappointed,
  unAppointUnAccept: both(unappointed, unaccepted),
  unAppointUnVisit: both(unappointed, not(unaccepted), not(hasArrived)),
  unAppointVisited: both(unappointed, not(unaccepted), hasArrived),
  toCloseTotal: toClose,
  toCloseAuditing: both(toClose, awaitsApproval),
  toCloseAudited: both(toClose, not(awaitsApproval), not(rejected)),
  toCloseAuditRejected: both(toClose, rejected),
}

/**
 * Together the ranges cover each day once, so an order with a visit falls in exactly one: 7 days
 * ahead is appointCountOf3Days, 8 is appointCountOf7Days.
 */
const dayRules: Record<DayField, Rule> = {
  appointCountOfPrevDays: visitOn(-Infinity, -1),
  appointCountOfToday: visitOn(0),
  appointCountOfTomorrow: visitOn(1),
  appointCountOf3Days: visitOn(2, 7),
  appointCountOf7Days: visitOn(8, Infinity),
}

/** The rule that a request names. An empty name matches every order. */
const named = (rules: Record<string, Rule>, name = ''): Rule =>
  name ? (rules[name] ?? never) : always

/**
 * An order without a visit time isn't overdue, so it appears under the filter for "no".
 */
const overdue = both(visitPassed(), not(hasArrived))

function filtered({
  world,
  fields,
}: Call<UnclosedFilter & { incScope?: string; incAppointScope?: string }>): Incident[] {
  // An empty or unreadable number of days becomes 0, and openFor(0) still removes ended orders.
  // String matters for the overdue field: a plain 0 would be falsy, and named would take it for no
  // filter.
  return ordersOf(world, fields.projectType, fields.projectIds).filter(
    both(
      openFor(Number(fields.sinceIncCreateDays) || 0),
      ofProperty(fields.processProperty),
      named({ 1: overdue, 0: not(overdue) }, String(fields.izAppointOverdue)),
      named(scopeRules, fields.incScope),
      named(dayRules, fields.incAppointScope),
    ),
  )
}

/**
 * The added id '0' is the one that hasReason assumes for an order without follow-ups. For the
 * others it compares beginnings, so '212' belongs to the group '2'.
 */
const reasons = [...followUpReasons, { id: '0', name: '未跟单' }]

/** An order's reason is the top-level reason of its last follow-up. */
const hasReason =
  (world: World, id: string): Rule =>
  (incident) =>
    (followUpsOf(world, incident).at(-1)?.reason ?? '0').startsWith(id)

/**
 * The first statistics count visit days among appointed orders only, which leaves out orders that
 * wait to be closed; the appointment count keeps to the scope that the request names.
 */
export const unclosedRoutes = [
  handle(api.getPropertyCount, ({ world }) => ({
    data: properties.map((property) => ({
      ...property,
      count: ordersOf(world).filter(both(isOpen, ofProperty(property.value))).length,
    })),
  })),

  handle(api.getRegionalCount, ({ world, fields }) => {
    const orders = ordersOf(world).filter(ofProperty(fields.property))
    // The undefined entry collects orders whose city is in no region, since regionOf gives
    // undefined for them. Regions are compared as objects, which works because both sides come
    // from the same list.
    const rows = [...world.coordination.regions, undefined].map((region) => ({
      name: region?.name ?? '其他',
      ...countBy(
        ageRules,
        orders.filter((incident) => regionOf(world, incident) === region),
      ),
    }))
    // Drops rows without open orders, the row for other cities included.
    return { data: rows.filter(({ count }) => count) }
  }),

  handle(api.queryUnCloseIncStatistics, (call) => ({
    unClosedIncCount: countBy(scopeRules, filtered(call)),
    appointDetailCount: countBy(dayRules, filtered(call).filter(appointed)),
  })),

  handle(api.queryUnCloseIncAppointCount, (call) => ({
    appointDetailCount: countBy(dayRules, filtered(call)),
  })),

  handle(api.queryUnCloseIncSupervisorStatistics, (call) => ({
    supervisorVoList: reasons.map(({ id, name }) => ({
      reasonId: id,
      firstReasonName: name,
      ...countBy(reasonAgeRules, filtered(call).filter(hasReason(call.world, id))),
    })),
  })),

  handle(api.queryUnClosedIncList, (call) => {
    // The scope joins reason and age field: '2_dayOf7to15' gives '2' and 'dayOf7to15'. An empty
    // scope leaves '' and undefined, and both of these match every order.
    const [reasonId = '', age] = call.fields.incSupervisorScope.split('_')
    const inCell = both(hasReason(call.world, reasonId), named(reasonAgeRules, age))
    return boardPage(call, filtered(call).filter(inCell), call.fields.incCode)
  }),
]
