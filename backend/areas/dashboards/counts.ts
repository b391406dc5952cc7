/*
 * Turns lists of incident orders into dashboard figures: status counts, rates, groups and
 * backlogs. The counting helpers take a list that the caller has already narrowed, for example
 * with `ordersOfProject`, and they compute everything anew from it, so no total is stored that
 * could go stale. Figures with no order data behind them come from `figure`, which hashes its keys
 * instead of drawing at random.
 */
import { createHash } from 'node:crypto'
import type { Incident } from '../incident/records'
import type { IncStatistics, PurviewCounts, StationBacklog } from '@/data/dashboards/records'
import type { StatusFilter } from '@/data/dashboards/endpoints'
import { dateText } from '@/core/values/dates'
import type { AsText } from '../../api'
import type { World } from '../../world'
import { isOpen } from '../coordination/rules'
import { tabOf } from '../incident/lists'
import { projects } from '../incident/process'
import { isOverdue } from '../incident/sla'
import { stationOf, stations } from '../incident/stations'

export const productLines = [
  { id: '1', name: '办公终端', leader: '周立群', projects: [projects.office, projects.hospital] },
  { id: '2', name: '金融自助', leader: '沈佳', projects: [projects.bank] },
  { id: '3', name: '网络与工程', leader: '顾明远', projects: [projects.network, projects.stores] },
]

export const allProjects = productLines.flatMap((line) => line.projects)

export const ordersOfProject = (world: World, projectId: string): Incident[] =>
  world.incidents.list.filter(({ project }) => project.id === projectId)

export const overdueOf = (orders: Incident[]) => orders.filter((one) => isOverdue(one))

/** A returned order waits to be assigned if an engineer refused it, and else to be grabbed. */
export function countsOf(orders: Incident[]) {
  const inTab = (tab: number) => orders.filter((one) => tabOf(one) === tab).length
  const returned = orders.filter(({ state }) => state === 'pool')
  const refused = returned.filter(({ refusal }) => refusal).length
  const open = orders.filter(isOpen).length
  const overdue = overdueOf(orders).length
  // The two rates have different bases: open orders for the first, all orders for the second. With
  // 10 orders, 4 of them open and 1 overdue, they are 1 / 4 = 0.25 and 1 - 1 / 10 = 0.9. The `||
  // 1` avoids a division by zero, so an empty list gives 0 and 1.
  return {
    incTotal: orders.length,
    nonCloseTotal: open,
    waitReceiveIncCount: inTab(1),
    waitAssignmentIncCount: refused,
    waitGrabIncCount: returned.length - refused,
    inProcessIncCount: inTab(2),
    completedIncCount: inTab(3),
    overdueIncCount: overdue,
    nonComplianceRate: overdue / (open || 1),
    totalComplianceRate: 1 - overdue / (orders.length || 1),
  } satisfies IncStatistics & PurviewCounts
}

/**
 * Returns text with two decimals and no percent sign: 0.256 becomes "25.60".
 */
export const percentOf = (fraction: number) => (fraction * 100).toFixed(2)

/** Groups the orders by a name, the largest group first. */
export function groupsOf(orders: Incident[], nameOf: (order: Incident) => string | undefined) {
  const groups = new Map<string, Incident[]>()
  for (const order of orders) {
    // Only a missing name falls into the shared group; orders without one are still counted.
    const name = nameOf(order) ?? '其他'
    groups.set(name, [...(groups.get(name) ?? []), order])
  }
  // The sort is stable, so groups of equal size stay in the order in which their names first
  // appeared.
  return [...groups].sort(([, a], [, b]) => b.length - a.length)
}

export const tally = (...given: Parameters<typeof groupsOf>): [name: string, count: number][] =>
  groupsOf(...given).map(([name, orders]) => [name, orders.length])

/**
 * Keeps the order of `stations`, not of size, and drops stations without orders. Stations are
 * compared by identity, so `stationOf` has to return the very objects listed in `stations`.
 */
export const byStation = (orders: Incident[]) =>
  stations
    .map((station) => ({ station, orders: orders.filter((one) => stationOf(one) === station) }))
    .filter((group) => group.orders.length)

export const backlogOf = (orders: Incident[]) =>
  ({
    total: orders.filter(isOpen).length,
    overdue: overdueOf(orders).length,
  }) satisfies StationBacklog

/**
 * The seeded orders store no delivery type, so one is derived: mostly a visit, with other types for
 * some repairs.
 */
export const deliveryTypeOf = ({ id, project }: Incident): number =>
  project.type === 'engineering' ? 1 : ([2, 1, 4][Number(id) % 7] ?? 1)

export function unclosedOf(world: World, fields: AsText<StatusFilter & { projectId: string }>) {
  // Without a `~` the end falls back to '9999'. Both bounds are inclusive and compared as text, so
  // they must be written in the format that `dateText` gives.
  const [start = '', end = '9999'] = fields.openIncidentTime.split('~')
  return ordersOfProject(world, fields.projectId)
    .filter((one) => isOpen(one) && deliveryTypeOf(one) === Number(fields.deliveryTypeId))
    .filter(({ created }) => dateText(created) >= start && dateText(created) <= end)
}

/** An invented figure from `least` to `most` that is always the same for the same keys. */
export function figure(least: number, most: number, ...keys: unknown[]): number {
  // The first four digest bytes form an unsigned integer, which is reduced modulo the size of the
  // range, both ends included. For 6 to 16 the size is 11, so a hash value of 25 would give 6 + 25
  // % 11 = 9.
  return (
    least + (createHash('md5').update(keys.join()).digest().readUInt32BE() % (most - least + 1))
  )
}
