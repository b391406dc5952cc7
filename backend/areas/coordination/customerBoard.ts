/*
 * Answers the customer board, whose tabs hold numbered tiles over the orders of a project type or
 * project. Rules for the progress of an order are built on one another and combined into tabs, and
 * `tab` turns tile 5 of `today` into the key `today5Count`. The counts and the list behind a tile
 * take their rules from `tabsOf`, so both must go through it to agree.
 */
import * as api from '@/data/coordination/endpoints'
import { handle } from '../../api'
import type { World } from '../../world'
import { projects } from '../incident/process'
import { boardPage, ordersOf, projectTypes } from './records'
import {
  always,
  among,
  both,
  countBy,
  daysFromToday,
  either,
  hasVisit,
  inPhase,
  isNew,
  isOpen,
  never,
  not,
  visitOn,
  type Rule,
} from './rules'

const cancelled = inPhase('cancelled')
const closed = inPhase('closed')
/**
 * From here to `accepted` each rule includes the one before it, so an order counts for each stage
 * it has passed: one in the phase `work` is arrived, departed, appointed, contacted and accepted.
 * Cancelled orders are in none of them.
 */
const finished = inPhase('close', 'closed')
const arrived = either(inPhase('work'), finished)
const departed = either(inPhase('arrive'), arrived)
const appointed = either(inPhase('depart'), departed)
/**
 * Within the phase `appoint`, an order counts as contacted once it has a visit or a recorded
 * appointment.
 */
const contacted = either(
  appointed,
  both(
    inPhase('appoint'),
    either(hasVisit, ({ coordination }) => Boolean(coordination?.appointment)),
  ),
)
const accepted = either(inPhase('appoint'), appointed)

/** The counting rules of one tab, by tile number. Each applies within `scope`. */
const tab = (name: string, scope: Rule, rules: Record<number, Rule>): Record<string, Rule> =>
  Object.fromEntries(
    Object.entries(rules).map(([number, rule]) => [`${name}${number}Count`, both(scope, rule)]),
  )

function visitTab(world: World) {
  const changes = world.bookings.filter(({ kind }) => kind === 'change')
  const agreed = changes.filter(({ status }) => status === 1)
  // A day difference of 0 means that the earlier visit was planned for today. Changes without an
  // earlier time are left out.
  const fromToday = agreed.filter(
    ({ previousTime }) => previousTime && !daysFromToday(previousTime),
  )
  // A visit moved from today to tomorrow counts here; one moved to a later hour today does not,
  // because it is still a visit of today.
  const movedAway = both(among(fromToday), not(visitOn(0)), not(cancelled))
  // Splits the moved visits by cause for tiles 13 to 16. A change without a cause, or with another
  // one, shows up in tile 4 alone.
  const movedAwayFor = (cause: string) =>
    both(movedAway, among(fromToday.filter((one) => one.changeClass?.statisticsType === cause)))
  const rescheduled = among(agreed)
  const inReview = both(isOpen, among(changes.filter(({ status }) => status === 0)))
  // Orders with a change in review are kept out of both `toVisit` and `visited`, so they appear
  // under tiles 4 and 17 instead.
  const toVisit = both(visitOn(0), isOpen, not(departed), not(inReview))
  const visited = both(visitOn(0), departed, not(inReview))
  // The scope has to include `movedAway`: those orders no longer have a visit today and would
  // otherwise vanish from tiles 4 and 13 to 16.
  return tab('todayVisit', either(visitOn(0), movedAway), {
    1: always,
    2: both(toVisit, not(rescheduled)),
    3: both(toVisit, rescheduled),
    4: either(movedAway, inReview, cancelled),
    5: visited,
    6: toVisit,
    7: both(visited, arrived),
    8: both(visited, inPhase('arrive')),
    9: both(visited, finished),
    10: both(visited, inPhase('work')),
    11: both(visited, closed),
    12: both(visited, inPhase('close')),
    13: movedAwayFor('甲方原因'),
    14: movedAwayFor('客户原因'),
    15: movedAwayFor('服务方原因'),
    16: movedAwayFor('不可抗力'),
    17: inReview,
    18: cancelled,
  })
}

/**
 * Depends on the current bookings, so it is built for each request. In `today`, pairs of tiles
 * divide an earlier one: 5 and 6 make up 2, 7 and 8 make up 5, 9 and 10 make up 7, and so on down
 * to 15 and 16, which make up 13.
 */
const tabsOf = (world: World): Record<string, Record<string, Rule>> => ({
  today: tab('today', isNew, {
    1: always,
    2: accepted,
    3: cancelled,
    4: inPhase('pool', 'dispatch', 'accept'),
    5: contacted,
    6: both(accepted, not(contacted)),
    7: appointed,
    8: both(contacted, not(appointed)),
    9: departed,
    10: inPhase('depart'),
    11: arrived,
    12: inPhase('arrive'),
    13: finished,
    14: inPhase('work'),
    15: closed,
    16: inPhase('close'),
  }),
  todayVisit: visitTab(world),
  history: tab('history', always, { 1: always, 2: isOpen, 3: cancelled, 4: closed }),
})

export const customerBoardRoutes = [
  handle(api.getCusKanbanProjectList, () => ({
    data: projectTypes.map(({ type, name, value }) => ({
      name,
      val: value,
      children: Object.values(projects)
        .filter((project) => project.type === type)
        .map(({ id, name }) => ({ projectId: id, projectShortName: name })),
    })),
  })),

  handle(api.getCusKanbanStatisticsVoByProjectId, ({ world, fields }) => ({
    data: countBy(
      tabsOf(world)[fields.tabidx] ?? {},
      ordersOf(world, fields.projectType, fields.projectId),
    ),
  })),

  handle(api.cuswgdList, (call) => {
    const { projectType, projectId, kanbanType, incCode } = call.fields
    const tabs = Object.values(tabsOf(call.world))
    // `kanbanType` is a full key such as `today5Count`. The tab name in it keeps keys of different
    // tabs apart, so the first tab that has the key is the right one. An unknown key gives an
    // empty list.
    const rule = tabs.find((rules) => kanbanType in rules)?.[kanbanType] ?? never
    return boardPage(call, ordersOf(call.world, projectType, projectId).filter(rule), incCode)
  }),
]
