import type { ServerCode } from '@/core/values'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/monitor/Regionalkanban/Myagent': { param: MyagentParam }
    'pages/module/monitor/qiangDanCount/todayDanCount': { param: GrabDetailRouteParam }
  }
}

/** A to-do category: the `title` and the `index` of one of `toDoTiles`. */
export interface MyagentParam {
  name: string
  value: ServerCode
}

export interface GrabDetailRouteParam {
  /** 1 offered, 2 succeeded, 3 failed, 4 running. */
  type: ServerCode
  /** The day. */
  time: string
}
