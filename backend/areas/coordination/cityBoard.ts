/*
 * Answers the city board of a coordinator: the counts on its tiles, the list behind a tile, the
 * filter choices and changes to the coordinator's own regions. Counts and lists start from the
 * same `filtered` orders and use the same rule tables, which is what keeps a tile's number equal
 * to the length of its list. The app names a tile by its index, so the order of the keys in the
 * rule tables is part of the contract. Changes to a region first pass through `ownRegion`.
 */
import { minuteText } from '@/core/values/dates'
import { isMobile } from '@/core/values/mobile'
import * as api from '@/data/coordination/endpoints'
import type { OtherField } from '@/data/coordination/indicators'
import type { CityFilter } from '@/data/coordination/records'
import type { ToDoField } from '@/data/coordination/toDo'
import { getMyToDoCount } from '@/data/incident/lists/endpoints'
import type { AreaTreeNode } from '@/data/regions/records'
import { handle, notFound, Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { waitingBookings } from '../fees/bookings'
import { waitingFees } from '../fees/fees'
import { projects } from '../incident/process'
import type { Incident } from '../incident/records'
import { placeOf } from '../incident/stations'
import { provinces } from '../regions/regions'
import { boardPage, ordersOf, sysRegionOf, type Region } from './records'
import { coordinates } from './regions'
import {
  among,
  awaitsApproval,
  awaitsParts,
  both,
  countBy,
  countIndicators,
  indicatorRule,
  inPhase,
  isOpen,
  never,
  not,
  ruleAt,
  visitOn,
  withCoordinator,
  type Rule,
} from './rules'

/**
 * Built anew for a request, because two of the rules depend on the bookings and fees waiting at
 * that moment. The position of a key is its index: `gyqrCount` is 2 and `tfshCount` is 6, the two
 * codes `reviewOf` checks. Moving a key would break both the lists and that check.
 */
const toDoRules = (world: World): Record<ToDoField, Rule> => ({
  jdCount: inPhase('accept'),
  lxCount: inPhase('appoint'),
  gyqrCount: among(waitingBookings(world)),
  fpCount: inPhase('pool'),
  gdshCount: both(inPhase('close'), awaitsApproval),
  kgdCount: both(inPhase('close'), not(awaitsApproval)),
  tfshCount: among(waitingFees(world)),
})

/** The row fields that describe a fee or an appointment awaiting review. */
function reviewOf(
  { world, user, fields }: Call<{ searchType: string; searchValue: string }>,
  incident: Incident,
) {
  // Stays empty for the other panels, whose indexes 2 and 6 mean something else. An order may have
  // both a fee and a booking waiting, and the tile then decides whose id goes out as
  // `specialCostId`.
  const toDoCode = fields.searchType === '我的待办' ? fields.searchValue : ''
  const fee = waitingFees(world).find((one) => one.incident === incident)
  if (fee && toDoCode === '6') {
    // These fields are spread over the finished board row, so `izCurrentPerson` here tells whether
    // the user is the approver and replaces the row's answer about the order's handler.
    return { specialCostId: fee.id, izCurrentPerson: fee.approver === user.username }
  }
  const booking = waitingBookings(world).find((one) => one.incident === incident)
  if (!booking || toDoCode !== '2') return {}
  const time = booking.visitTime ? minuteText(booking.visitTime) : null
  return {
    specialCostId: booking.id,
    izCurrentPerson: booking.reviewer === user.username,
    isAppointment: booking.kind === 'appointment' ? 1 : 0,
    appointmentDate: time,
    makeVisitTimeStr: time,
  }
}

/**
 * The keys stand in index order up to `clzCount` at 5. `qtjsclCount` is sixth by position but is
 * requested as 7, so `getIncList` picks it separately, and a key inserted before it would shift
 * the meaning of index 6.
 */
const otherRules: Record<OtherField, Rule> = {
  dgcsjdCount: both(inPhase('accept'), not(withCoordinator)),
  jfqrzCount: both(isOpen, ({ hangUp }) => hangUp?.reason === '等待第三方配合'),
  jrsmdCount: both(isOpen, visitOn(0)),
  mrsmdCount: both(isOpen, visitOn(1)),
  bjCount: both(isOpen, awaitsParts),
  clzCount: inPhase('depart', 'arrive', 'work'),
  qtjsclCount: inPhase('dispatch'),
}

function filtered(call: Call<Partial<CityFilter>>): Incident[] {
  const { incCode = '', projectId, cityId } = call.fields
  // Starts from all project types and keeps the orders the user coordinates. An empty `incCode` is
  // contained in every number and so filters nothing. `cityId` is compared with each level of the
  // place, so the id of a province or district matches as well.
  return ordersOf(call.world, '', projectId).filter(
    (incident) =>
      coordinates(call, incident) &&
      [incident.code, incident.partyaNo].some((number) => number.includes(incCode)) &&
      (!cityId || Object.values(placeOf(incident)).some((place) => place?.id === cityId)),
  )
}

const ownRegions = ({ world, user }: Call) =>
  world.coordination.regions.filter(({ coordinator }) => coordinator === user.username)

/**
 * The region is looked up among the user's own, so an existing id of someone else's region gets
 * the same refusal as an unknown one. Being the backup person does not count as ownership.
 */
function ownRegion(call: Call<{ id: string }>): Region {
  return (
    ownRegions(call).find(({ id }) => id === call.fields.id) ?? notFound('您不是该区域的负责人')
  )
}

/**
 * Leaves out `children`, so callers add the levels they want to send.
 */
const named = ({ id, text }: AreaTreeNode) => ({ id, name: text })

export const cityBoardRoutes = [
  handle(api.getTodayGeneralize, (call) => countIndicators(filtered(call))),
  handle(api.getFilteredToDoCount, (call) => countBy(toDoRules(call.world), filtered(call))),
  handle(getMyToDoCount, (call) => countBy(toDoRules(call.world), filtered(call))),
  handle(api.getOtherCount, (call) => countBy(otherRules, filtered(call))),

  handle(api.getIncList, (call) => {
    const { searchType, searchValue, screenNumType, search } = call.fields
    // All three rules are worked out before `searchType` picks one, so `ruleAt` also meets indexes
    // from other panels, such as 7 for the seven to-do rules. An unknown `searchType` gives no
    // rule, and `never` then makes the list empty.
    const rule = {
      jrgk: indicatorRule(searchValue, screenNumType),
      我的待办: ruleAt(toDoRules(call.world), searchValue),
      // This panel has no index 6.
      其他: searchValue === '7' ? otherRules.qtjsclCount : ruleAt(otherRules, searchValue),
    }[searchType]
    return boardPage(call, filtered(call).filter(rule ?? never), search, (incident) =>
      reviewOf(call, incident),
    )
  }),

  handle(api.getProjectList, ({ fields }) => ({
    data: Object.values(projects)
      .filter(({ name }) => name.includes(fields.projectName))
      .map(({ id, name }) => ({ id, projectShortname: name })),
  })),

  // The cities of the coordination regions, with their provinces and districts.
  handle(api.getProvinceCity, ({ world }) => {
    // May contain a city twice if regions share it, which does no harm because it is used just for
    // the membership test.
    const served = world.coordination.regions.flatMap(({ cityIds }) => cityIds)
    const tree = provinces.map((province) => ({
      ...named(province),
      children: province.children
        .filter(({ id }) => served.includes(id))
        .map((city) => ({ ...named(city), children: city.children.map(named) })),
    }))
    // Drops provinces in which no city is served. Districts are not filtered: a served city brings
    // all of its own.
    return { data: tree.filter(({ children }) => children.length) }
  }),

  handle(api.getDictMap, () => ({
    inc_borrow_status: { 10717: '备件待签收', 10718: '备件待标记换件', 10719: '备件待退返' },
  })),

  handle(api.getSysRegionInfo, (call) => ({
    data: ownRegions(call).map((region) => sysRegionOf(call, region)),
  })),

  handle(api.queryUserList, ({ world, fields }) => {
    // The input must equal the whole username or the whole name: `engineer` or 陈志远 finds the
    // account, 陈 alone does not.
    const rows = world.accounts.list
      .filter(({ username, name }) => [username, name].includes(fields.IdName))
      .map(({ username, name }) => ({
        id: `u-${username}`,
        userId: username,
        user: { userNameCn: name, itCode: username },
      }))
    return { total: rows.length, rows }
  }),

  handle(api.upBackupUser, (call) => {
    const region = ownRegion(call)
    const { backupUser } = call.fields
    // An empty `backupUser` passes both checks and removes the backup person. The checks come
    // before the assignment, so a refusal leaves the region as it was.
    if (backupUser === region.coordinator) throw new Refusal('不能将自己设为备份人')
    if (backupUser && !call.world.accounts.find(backupUser)) throw new Refusal('用户不存在')
    region.backupUser = backupUser
  }),

  handle(api.upResponsibleUserMobile, (call) => {
    const region = ownRegion(call)
    if (!isMobile(call.fields.responsibleUserMobile)) throw new Refusal('手机号码格式不正确')
    region.mobile = call.fields.responsibleUserMobile
  }),
]
