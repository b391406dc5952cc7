import type { ServerCode } from '@/core/values'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/monitor/project-sketch': { id: { id: string } }
    'pages/module/monitor/project-list': { id: BoardListRouteParam }
    'pages/module/monitor/area/area-sketch': { id: AreaSketchRouteParam }
    'pages/module/monitor/area/area-project-list': { id: BoardListRouteParam }
    'pages/module/monitor/area/area-station-list': { id: BoardListRouteParam }
    'pages/module/monitor/skyLark/skyLarkDetail': { id: { id: string } }
  }
}

export interface BoardListRouteParam {
  /** The id of the project or the station. */
  id: string
  /** The page's title. */
  name?: string
  /** The opener's counts of waiting, in-process and completed orders. */
  wait?: ServerCode
  process?: ServerCode
  end?: ServerCode
  type?: ServerCode
}

export interface AreaSketchRouteParam {
  /** The id of the project. */
  id: string
  /** 2: opened from the area board, which adds the project's counts. */
  type?: ServerCode
}
