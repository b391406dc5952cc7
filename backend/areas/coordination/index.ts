/*
 * Joins the coordination boards into one area. Seeding first creates the coordination records and
 * then registers the dictionaries the pages need, and the routes of the separate modules are
 * combined into one list.
 */
import type { Area } from '../../api'
import { numbered } from '../dictionaries'
import { cityBoardRoutes } from './cityBoard'
import { customerBoardRoutes } from './customerBoard'
import { grabRoutes } from './grabs'
import { nationalBoardRoutes } from './nationalBoard'
import type { CoordinationRecords } from './records'
import { rowActionRoutes } from './rowActions'
import { createCoordination } from './seed'
import { unclosedDictionaries, unclosedRoutes } from './unclosed'

declare module '../../world' {
  interface World {
    coordination: CoordinationRecords
  }
}

export const coordinationArea: Area = {
  seed(world) {
    world.coordination = createCoordination(world)
    // 其他 has the fixed value 8 and therefore stands outside `numbered`. In the spread, a later key
    // would replace one of the same name from `unclosedDictionaries`.
    const dictionaries = {
      ...unclosedDictionaries,
      inc_redistribution_reason: [
        ...numbered('就近改派', '技能匹配', '时间冲突', '客户指定'),
        { name: '其他', value: '8' },
      ],
    }
    for (const [type, entries] of Object.entries(dictionaries))
      world.dictionaries.set(type, entries)
  },
  routes: [
    ...cityBoardRoutes,
    ...rowActionRoutes,
    ...nationalBoardRoutes,
    ...customerBoardRoutes,
    ...unclosedRoutes,
    ...grabRoutes,
  ],
}
