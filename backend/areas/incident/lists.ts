/*
 * Answers the requests for lists of orders and for their counts. Small functions pick the orders:
 * mine holds the live ones of the user, and listOf, todayOf and visitsOf narrow them down by step,
 * due day and exception. The list routes page the result and turn each order into a row, while the
 * count routes take the length of the same selection. A new condition therefore belongs in the
 * shared functions, not in a route, or a count and its list drift apart.
 */
import dayjs from 'dayjs'
import type { PageFields } from '../../../src/core/request/endpoint'
import * as api from '../../../src/data/incident/lists/endpoints'
import type { IncidentRow } from '../../../src/data/incident/lists/incidentRow'
import { handle, page, type AsText, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import { ownWaitingChanges } from '../fees/bookings'
import { feesOf, ownWaitingFees, statusNameOf } from '../fees/fees'
import { todayCountsOf } from '../learning/toDo'
import { openLinesOf, ordersOf, pendingPartsOf } from '../parts/lines'
import { currentOf, exceptionOf, removeException, stateOf, type Incident } from './records'
import { isOverdue } from './sla'
import { stationOf } from './stations'

/**
 * The order lists of the home tab and the work-order tab, and their counts. A count is always the
 * length of its list.
 */
export const incidentLists = [
  handle(api.v2getIncList, (call) => {
    const { fields } = call
    // With noUser set the search covers everybody's orders of a project or station, otherwise the
    // user's own. The three texts must all match, and an empty one matches every order.
    const found = (fields.noUser ? boardListOf(call) : listOf(call, Number(fields.type))).filter(
      ({ code, project, customer }) =>
        code.includes(fields.incidentCode) &&
        project.name.includes(fields.projectName) &&
        customer.contact.includes(fields.cusUserName),
    )
    // An unknown sort key falls back to the newest first. Filtering and sorting come before
    // paging, so the total counts all matches and the pages follow one order.
    const { total, rows } = page(call, found.toSorted(orders[fields.sort] ?? newestFirst))
    return {
      total,
      rows: rows.map((incident) => ({ ...rowOf(incident, call), id: incident.id })),
    }
  }),

  handle(api.getTodayIncList, (call) => {
    const status = Number(call.fields.status)
    const preDispatched = call.fields.advanceAllocationFlag === '1'
    // Without the flag the condition is true for every order and the list stays whole.
    const found = todayOf(call, status).filter(
      ({ coordination }) => !preDispatched || coordination?.allocation,
    )
    return homePage(call, found)
  }),

  handle(api.getTomorrowIncVisitList, (call) => homePage(call, visitsOf(call, 1))),
  handle(api.getAfterTomorrowIncList, (call) => homePage(call, visitsOf(call, 2))),

  handle(api.getIncTabListCount, (call) => ({
    data: {
      todayWaitReceiveIncCount: todayOf(call, 1).length,
      todayWaitVisitIncCount: todayOf(call, 2).length,
      todayWaitArrivedIncCount: todayOf(call, 3).length,
      todayInServiceIncCount: String(todayOf(call, 4).length),
      todayAbnormalIncCount: todayOf(call, 5).length,
      tomorrowIncCount: todayOf(call, 6).length,
      advanceAllocationIncCount: todayOf(call, 1).filter(isPreDispatched).length || null,
      tomorrowIncVisitCount: visitsOf(call, 1).length,
      afterTomorrowIncCount: visitsOf(call, 2).length,
    },
  })),

  handle(api.getAppMenuCount, (call) => ({
    incCount: listOf(call, 1).length + listOf(call, 2).length,
    partsCount: ordersOf(call).flatMap(openLinesOf).length,
  })),

  handle(api.homeStatistics, (call) => {
    // Counts part lines, not orders: a closed order with three open lines adds 3.
    const toReturn = ordersOf(call)
      .filter(({ state }) => state === 'closed')
      .flatMap(openLinesOf).length
    return {
      statistics: {
        ...todayCountsOf(call),
        notBooked: mine(call).filter((one) => one.engineer && !one.visitTime).length,
        waitAppointment: ownWaitingChanges(call).length,
        closeAuditOrder: toApprove(call).length,
        waitSpecialCost: ownWaitingFees(call).length,
        pendingPartCount: toReturn,
        pendingPartContent: toReturn ? `您有 ${toReturn} 件已完成工单的旧件待退返` : null,
        notLive: 0,
      },
    }
  }),

  handle(api.getTodayOverviewStatistics, (call) => ({
    data: {
      itemList: overview.map(({ name, fits }, index) => ({
        itemName: name,
        itemCount: mine(call).filter(fits).length,
        isClick: 1,
        idxStatus: index + 1,
      })),
      underperformingItems: overview
        .filter(({ fits }) => mine(call).filter(fits).length > 1)
        .map(({ name }) => name),
    },
  })),

  handle(api.getTodayOverviewStatisticsIncList, (call) => {
    // The status is the position in the overview counted from 1, so status 3 takes index 2. A
    // status outside the overview fits no order and gives an empty list.
    const { fits } = overview[Number(call.fields.status) - 1] ?? { fits: () => false }
    const found = mine(call).filter(fits)
    return homePage(
      call,
      found.filter(({ code, project, customer }) =>
        [code, project.name, customer.company].join().includes(call.fields.searchName),
      ),
    )
  }),

  handle(api.getNotReplyCount, (call) => ({ data: unansweredOf(call).length })),

  handle(api.getNotReplyIncidentList, (call) => {
    // Holds one row for each unanswered reminder, so an order with two of them appears twice.
    const { total, rows } = page(call, unansweredOf(call))
    return {
      total,
      rows: rows.map(({ incident, reminder }) => ({
        incidentId: incident.id,
        incidentCode: incident.code,
        projectShortname: incident.project.name,
        cityName: '上海市',
        serviceContent: null,
        serviceContentList: incident.service.map((text) => ({ text })),
        makeVisitTime: timeText(incident.visitTime),
        appointmentNotes: incident.notes,
        remindTime: timeText(reminder.time),
        remindContent: reminder.content,
      })),
    }
  }),

  handle(api.getIncEngineeringCount, (call) => ({ data: engineeringOf(call).length })),

  handle(api.getPersonalDataKanbanStatisticsList, (call) => homePage(call, toApprove(call))),

  // Acknowledges an exception, by the id of its order or of its special fee.
  handle(api.zhiXiaoKnown, ({ world, user, fields }) => {
    for (const incident of world.incidents.list) {
      // Looks only at the exception that this user is shown, so acknowledging never removes
      // somebody else's.
      const shown = exceptionOf(incident, user.username)
      // A rejected special fee is matched by its task id and any other exception by its order.
      // Naming the order of a rejected fee therefore leaves that exception in place.
      const isNamed =
        shown?.kind === '特费驳回'
          ? shown.task === fields.specialCostId
          : incident.id === fields.incidentId
      if (shown && isNamed) removeException(incident, shown.task)
    }
  }),
]

// ---- Which orders a list holds -----------------------------------------------------------------

/** The orders that wait for the user. */
export const mine = ({ world, user }: Call): Incident[] =>
  world.incidents.list.filter(({ state, handler }) => state === 'live' && handler === user.username)

export const engineeringOf = (call: Call) =>
  mine(call).filter(({ project }) => project.type === 'engineering')

/** Closings that wait for the user's approval. */
const toApprove = (call: Call) => mine(call).filter(({ approver }) => approver)

/**
 * Acceptance is no state of its own: an order is unaccepted while the button of its current step
 * has type 1.
 */
export const isUnaccepted = (incident: Incident): boolean =>
  currentOf(incident).step.button.type === 1

const isPreDispatched = ({ coordination }: Incident): boolean =>
  coordination?.allocation !== undefined

/** The lists of the work-order tab: 1 to accept, 2 in service, 3 finished. */
function listOf(call: Call, type: number): Incident[] {
  // Types 1 and 2 split the user's live orders between them, so their sum is the number of live
  // orders, as getAppMenuCount needs it.
  if (type === 1) return mine(call).filter(isUnaccepted)
  if (type === 2) return mine(call).filter((incident) => !isUnaccepted(incident))
  // Finished orders are found by their engineer, because mine holds only live ones.
  return call.world.incidents.list.filter(
    ({ state, engineer }) =>
      (state === 'closed' || state === 'cancelled') && engineer === call.user.username,
  )
}

/** The `type` of the list that holds an order. An order returned to the pool is in no list. */
export function tabOf(incident: Incident): 1 | 2 | 3 | undefined {
  if (incident.state === 'live') return isUnaccepted(incident) ? 1 : 2
  return incident.state === 'pool' ? undefined : 3
}

/** Everybody's orders of one project or station. */
const boardListOf = ({ world, fields }: Call<Record<'type' | 'projectId' | 'stationId', string>>) =>
  world.incidents.list.filter(
    (one) =>
      tabOf(one) === Number(fields.type) &&
      (one.project.id === fields.projectId || stationOf(one).id === fields.stationId),
  )

/** How many days from today an order is due; one without an appointment is due today. */
function dueIn({ visitTime }: Incident): number {
  // Compares the starts of the days, so at 23:50 a visit at 00:30 is one day away although only 40
  // minutes remain. A missed appointment would give a negative number and is raised to 0, which
  // keeps it among today's orders.
  return visitTime
    ? Math.max(0, dayjs(visitTime).startOf('day').diff(dayjs().startOf('day'), 'day'))
    : 0
}

/**
 * The home tab: 1 to accept, 2 to visit, 3 to arrive at, 4 in service, 5 exceptions, 6 tomorrow.
 * Each order of today is in one of the first five. An exception is listed for its owner, also while
 * a reviewer holds the order.
 */
function todayOf(call: Call, status: number): Incident[] {
  // Exceptions are searched in all orders, as the owner need not be the handler; the other lists
  // stay within the user's own.
  const found =
    status === 5
      ? call.world.incidents.list.filter((one) => exceptionOf(one, call.user.username))
      : mine(call).filter((incident) => statusOf(incident) === status)
  return found.toSorted(bySoonest)
}

/**
 * Gives the one list of the home tab in which the handler finds the order, or 0 for none. The
 * first check that fits decides, so their order matters.
 */
function statusOf(incident: Incident): number {
  const { step } = currentOf(incident)
  // Comes before the due date, so an exception is shown today even if the visit is days away.
  if (exceptionOf(incident, incident.handler)) return 5
  // An order due tomorrow gives 6; one due in two days or more gives 0 and is in none of these
  // lists.
  if (dueIn(incident) > 0) return dueIn(incident) === 1 ? 6 : 0
  if (isUnaccepted(incident)) return 1
  if (step.visit) return 3
  // What remains is accepted, due today and not at the arrival step. A step with fields that makes
  // no appointment is service, and so is one whose button is not type 2. A booking step with
  // fields and a button of type 2 thus gives 2.
  return (step.fields && !step.appoints) || step.button.type !== 2 ? 4 : 2
}

/**
 * An order without an appointment is never late for it.
 */
const isPast = ({ visitTime }: Incident): boolean =>
  visitTime !== undefined && visitTime < new Date()

/** The warnings of the home tab's overview. */
const overview: { name: string; fits: (incident: Incident) => boolean }[] = [
  { name: '今日未及时接单', fits: (one) => statusOf(one) === 1 && isOverdue(one) },
  { name: '今日未及时上门', fits: (one) => statusOf(one) === 2 && isPast(one) },
  { name: '未及时到达现场', fits: (one) => statusOf(one) === 3 && isPast(one) },
  { name: '未及时服务完成', fits: (one) => statusOf(one) === 4 && isOverdue(one) },
  { name: '次日未及时接单', fits: (one) => isUnaccepted(one) && dueIn(one) === 1 },
  { name: '备件未及时申请', fits: () => false },
  { name: '备件到达未及时上门', fits: (one) => pendingPartsOf(one)?.code === 10717 },
  { name: '备件未及时退返', fits: (one) => pendingPartsOf(one)?.code === 10719 },
]

/**
 * Takes orders with an engineer that are due in exactly this number of days. Unlike status 6 it
 * ignores exceptions, so an order with one can be listed here and under status 5.
 */
const visitsOf = (call: Call, days: number): Incident[] =>
  mine(call)
    .filter((incident) => incident.engineer && dueIn(incident) === days)
    .toSorted(bySoonest)

const newestFirst = (a: Incident, b: Incident) => b.created.getTime() - a.created.getTime()

/**
 * Orders at the same time, including all those without an appointment, follow with the newest
 * first.
 */
const bySoonest = (a: Incident, b: Incident) => due(a) - due(b) || newestFirst(a, b)

/**
 * No appointment counts as 0, which sorts before every real visit time.
 */
const due = ({ visitTime }: Incident) => visitTime?.getTime() ?? 0

/** Sorts by creation time or visit time, ascending or descending. */
const orders: Record<string, typeof newestFirst> = {
  kdsjzx: (a, b) => -newestFirst(a, b),
  kdsjdx: newestFirst,
  // Ascending order starts with the orders without an appointment, descending order ends with
  // them.
  smsjzx: (a, b) => due(a) - due(b),
  smsjdx: (a, b) => due(b) - due(a),
}

/**
 * A reminder counts as answered from its first reply on.
 */
const unansweredOf = (call: Call) =>
  mine(call).flatMap((incident) =>
    incident.reminders
      .filter(({ replies }) => !replies.length)
      .map((reminder) => ({ incident, reminder })),
  )

// ---- Rows ----------------------------------------------------------------------------------------

function homePage(call: Call<AsText<PageFields>>, found: Incident[]) {
  // Pages before building rows, so rowOf runs only for the orders on the page. These rows name the
  // order incidentId, where the work-order tab uses id.
  const { total, rows } = page(call, found)
  return {
    total,
    rows: rows.map((incident) => ({
      ...rowOf(incident, call),
      incidentId: incident.id,
      serviceContentList: incident.service.map((text) => ({ text })),
    })),
  }
}

/**
 * Builds the part of a row that all order lists share. The exception is looked up for the viewing
 * user, so two users can get different buttons for the same order.
 */
function rowOf(incident: Incident, { world, user }: Call): Sent<IncidentRow> {
  const { project, customer, hangUp, commission } = incident
  const abnormal = exceptionOf(incident, user.username)
  const parts = pendingPartsOf(incident)
  // A row has room for one fee, the first downstream one that feesOf gives.
  const fee = feesOf(incident).find(({ side }) => side === 'downstream')
  const parent = world.incidents.list.find(({ id }) => id === incident.parent)
  // The link is stored only on the upgraded order, so its parent is recognised by searching for an
  // order that points to it.
  const hasUpgrade = world.incidents.list.some((one) => one.parent === incident.id)
  // The last reminder alone sets the reply flag: null without reminders, 0 if it has a reply and 1
  // if not. An older unanswered one doesn't show here.
  const reminder = incident.reminders.at(-1)
  // An order that has a parent gets upgradeState 1 even if it was upgraded again itself. Without
  // an exception its only button is that of the current step.
  return {
    incidentCode: incident.code,
    projectId: project.id,
    projectName: project.name,
    incStatusName: stateOf(incident),
    hangupFlag: hangUp ? '1' : 0,
    hangBeginTime: timeText(hangUp?.begin),
    planHangDownTime: hangUp?.until ?? null,
    hangupState: hangUp?.reason ?? null,
    overDue: isOverdue(incident) ? 1 : 0,
    isAdvanceAllocation: isPreDispatched(incident) ? 1 : null,
    appointmentTime: timeText(incident.visitTime),
    partsStateName: parts ? partStates[parts.code] : null,
    partsStateColor: parts ? '#c2410c|#fff1e6' : null,
    bmeqCount: incident.confidential,
    isBasicCommission: commission ? 1 : 0,
    basicCommission: commission ?? '0.0',
    upgradeState: parent ? 1 : hasUpgrade ? '0' : null,
    parentIncCode: parent?.code ?? null,
    serviceContentList: incident.service,
    serviceContent: null,
    visitAddress: customer.address,
    visitStatus: incident.visitStatus ?? null,
    reminderReplyFlag: reminder ? (reminder.replies.length ? 0 : '1') : null,
    appointmentNotes: incident.notes,
    costItemName: fee?.type.name ?? null,
    costApplyAmount: fee?.amount ?? null,
    costApproveStatus: fee ? statusNameOf(fee) : null,
    ...(abnormal
      ? {
          btnList: [
            { name: '去处理', btnStyle: 1 },
            { name: '我知道了', btnStyle: '2' },
          ],
          abnormalCause: abnormal.cause,
          abnormalDescription: abnormal.kind,
          operationDataId: abnormal.task,
        }
      : { btnList: [{ name: currentOf(incident).step.button.name, btnStyle: 1 }] }),
  }
}

/**
 * Keyed by the codes of pendingPartsOf; a code without an entry here would leave the row without a
 * name for its parts state.
 */
const partStates = { 10717: '待签收', 10718: '待标记换件', 10719: '待退返' }
