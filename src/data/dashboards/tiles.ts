/*
 * Builds the hub's list of board tiles by pairing a fixed table of titles, icons, roles and pages
 * with the user's roles. A tile whose role is not held stays in the list, with an empty address.
 */
import type { BarePath } from '@/platform/pages'
import { holdsRole } from '../account/roles'

export interface BoardTile {
  appName: string
  appIcon: string
  /** Empty unless the user holds the tile's role. */
  appUrl: BarePath | ''
}

/**
 * The last column is a path below `pages/module/monitor/`. `as const` keeps it literal, so the
 * joined address can be checked against `BarePath`.
 */
const tiles = [
  ['项目看板', 'chart-trending-o', 'R1', 'monitor'],
  ['区域看板', 'location-o', 'R2', 'area/area-board'],
  ['全国协调看板', 'cluster-o', 'R3', 'nationalCoordination/nationalCoordination'],
  ['客户看板', 'friends-o', 'R4', 'Customer/Customer'],
  ['未关单统计', 'bar-chart-o', 'R3', 'weiDuanDan/weiDuanDanTotal'],
  ['每日抢单看板', 'fire-o', 'R5', 'qiangDanCount/qiangDanCount'],
  ['客户未关单', 'todo-list-o', 'R4', 'weiDuanDan/weiGuanDanKanBan'],
] as const

/** The tiles of the hub, for the signed-in user. */
export const boardTiles = (): BoardTile[] =>
  tiles.map(([appName, appIcon, role, page]) => ({
    appName,
    appIcon,
    appUrl: holdsRole(role) ? (`pages/module/monitor/${page}` as const) : '',
  }))
