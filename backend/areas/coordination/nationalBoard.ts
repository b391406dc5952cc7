/*
 * Answers the national board, which groups orders by supervisor and region. `ordersIn` narrows the
 * orders to a scope, and the counts and lists then apply the same rules to them. Supervisors are
 * identified by `holderOf`, whose value travels to the app and comes back as a scope, so the rows,
 * the regions and the lists must all use it.
 */
import * as api from '@/data/coordination/endpoints'
import type { StatusField } from '@/data/coordination/indicators'
import { handle, type Call } from '../../api'
import type { World } from '../../world'
import type { Incident } from '../incident/records'
import { boardPage, ordersOf, projectTypes, sysRegionOf, type Region } from './records'
import { regionOf } from './regions'
import {
  both,
  contactFailed,
  countBy,
  countIndicators,
  endedToday,
  hasVisit,
  indicatorRule,
  inPhase,
  isNew,
  isOpen,
  not,
  openFor,
  ruleAt,
  visitOn,
  withCoordinator,
  type Rule,
} from './rules'

/**
 * The app asks for a list by the position of the key, so index 6 is `gcsdjd` and new keys must not
 * shift existing ones. The rules overlap: an open order counts under `wgd` and also under its
 * visit day or age.
 */
const statusRules: Record<StatusField, Rule> = {
  jrxd: isNew,
  jrsm: both(isOpen, visitOn(0)),
  mrsm: both(isOpen, visitOn(1)),
  xtdjd: both(inPhase('accept'), withCoordinator),
  yjddlx: inPhase('appoint'),
  yyydfp: both(inPhase('pool'), hasVisit),
  gcsdjd: both(inPhase('accept'), not(withCoordinator)),
  jrygd: both(inPhase('closed'), endedToday),
  jrycd: both(inPhase('cancelled'), endedToday),
  lxsb: both(inPhase('appoint'), contactFailed),
  wgd: isOpen,
  sevenCwd: openFor(7, 15),
  fifteenCwd: openFor(15, 30),
  thirtyCwd: openFor(30),
}

/**
 * Regions without a holder and orders without a region both end up under "other".
 */
const holderOf = (region?: Region) => region?.holder?.username ?? 'other'

/** `scope`: "all", a supervisor, "other" or the id of a region. */
const ordersIn = (world: World, scope: string, projectType: string): Incident[] =>
  ordersOf(world, projectType).filter((incident) => {
    // The scope may match at any of three levels. An order without a region has no id to match, so
    // it is found under "all" and "other".
    const region = regionOf(world, incident)
    return ['all', holderOf(region), region?.id].includes(scope)
  })

/** One row for each supervisor whose regions have orders of the project type. */
function holderRows(call: Call<{ projectType: string }>) {
  const { world, fields } = call
  // A region is kept if it is the first one of its holder, which gives one row per supervisor and
  // a single row for the regions without one. Rows without orders of the project type are then
  // dropped.
  const { regions } = world.coordination
  return regions
    .filter((region) => regions.find((one) => holderOf(one) === holderOf(region)) === region)
    .filter((region) => ordersIn(world, holderOf(region), fields.projectType).length)
    .map((region) => {
      // Filled from the holder's first region. Since the row stands for the whole group, its name
      // becomes the area followed by the supervisor's name, or 其他区域 without a holder.
      const row = sysRegionOf(call, region)
      const { holder } = region
      return {
        ...row,
        stadholderName: holder ? `${holder.area} ${row.stadholderName}` : '其他区域',
      }
    })
}

export const nationalBoardRoutes = [
  handle(api.getProjectTypeList, () => ({
    data: projectTypes.map(({ name, value }) => ({ name, value })),
  })),

  handle(api.getGeneralize, ({ world, fields }) => ({
    data: countBy(statusRules, ordersOf(world, fields.projectType)),
  })),

  handle(api.getSysStadholderRegion, (call) => ({ data: holderRows(call) })),

  handle(api.getSysRegion, (call) => ({
    data: call.world.coordination.regions
      .filter((region) => holderOf(region) === call.fields.stadholder)
      .map((region) => sysRegionOf(call, region)),
  })),

  handle(api.getTodayGeneralizeForResponsibleUser, ({ world, fields }) =>
    countIndicators(ordersIn(world, fields.regionId || fields.stadholder, fields.projectType)),
  ),

  handle(api.getIncListForBoard, (call) => {
    // `screenUser` is a scope as in `ordersIn`. `screenType` decides how `screenVal` is read: for
    // `jrgk` it goes to the indicator rules, otherwise it is an index into `statusRules`.
    const { screenUser, screenType, screenVal, screenNumType, projectType, search } = call.fields
    const rule =
      screenType === 'jrgk'
        ? indicatorRule(screenVal, screenNumType)
        : ruleAt(statusRules, screenVal)
    // The rule is applied before the page is cut, so `total` covers the whole list. A search text
    // narrows it further and can make it smaller than the tile's count.
    return boardPage(call, ordersIn(call.world, screenUser, projectType).filter(rule), search)
  }),
]
