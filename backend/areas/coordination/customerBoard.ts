import * as api from '@/data/coordination/endpoints'
import { handle } from '../../api'
import { projects } from '../incident/process'
import { boardPage, ordersOf, projectTypes } from './records'
import {
  always,
  awaitsApproval,
  both,
  countBy,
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
const finished = inPhase('close', 'closed')
const arrived = either(inPhase('work'), finished)
const departed = either(inPhase('arrive'), arrived)
const appointed = either(inPhase('depart'), departed)
const contacted = either(
  appointed,
  both(
    inPhase('appoint'),
    either(hasVisit, ({ coordination }) => Boolean(coordination?.appointment)),
  ),
)
const accepted = either(inPhase('appoint'), appointed)

const rescheduled: Rule = ({ visitChange }) => visitChange !== undefined
const movedAway: Rule = both(
  not(cancelled),
  not(visitOn(0)),
  (incident) => visitOn(0)({ ...incident, visitTime: incident.visitChange?.from }),
)
const movedAwayBy = (cause: string): Rule =>
  both(movedAway, ({ visitChange }) => visitChange?.cause === cause)
const toVisit = both(visitOn(0), isOpen, not(departed))

/** The rules of a tab by the tiles' numbers. Each applies within `scope`. */
const tab = (name: string, scope: Rule, rules: Record<number, Rule>): Record<string, Rule> =>
  Object.fromEntries(
    Object.entries(rules).map(([number, rule]) => [`${name}${number}Count`, both(scope, rule)]),
  )

const tabs: Record<string, Record<string, Rule>> = {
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
  todayVisit: tab('todayVisit', either(visitOn(0), movedAway), {
    1: always,
    2: both(toVisit, not(rescheduled)),
    3: both(toVisit, rescheduled),
    4: either(movedAway, cancelled),
    5: both(visitOn(0), departed),
    6: toVisit,
    7: both(visitOn(0), arrived),
    8: both(visitOn(0), inPhase('arrive')),
    9: both(visitOn(0), finished),
    10: both(visitOn(0), inPhase('work')),
    11: both(visitOn(0), closed),
    12: both(visitOn(0), inPhase('close'), awaitsApproval),
    13: movedAwayBy('甲方'),
    14: movedAwayBy('客户'),
    15: movedAwayBy('青梧'),
    16: movedAwayBy('不可抗因素'),
    17: never,
    18: cancelled,
  }),
  history: tab('history', always, { 1: always, 2: isOpen, 3: cancelled, 4: closed }),
}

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
    data: countBy(tabs[fields.tabidx] ?? {}, ordersOf(world, fields.projectType, fields.projectId)),
  })),

  handle(api.cuswgdList, (call) => {
    const { projectType, projectId, kanbanType, incCode } = call.fields
    const rule = Object.values(tabs).find((rules) => kanbanType in rules)?.[kanbanType] ?? never
    return boardPage(call, ordersOf(call.world, projectType, projectId).filter(rule), incCode)
  }),
]
