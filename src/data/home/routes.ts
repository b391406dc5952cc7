import type { ServerCode } from '@/core/values'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/home/homeTopList/banner': { param: BannerRouteParam }
    'pages/module/home/homeTopList/gonggaoPage': { id: string }
    'pages/module/home/homeTopList/helpPage': { id: string }
    'pages/module/home/homeMap/homeMap': { id?: MapRouteParam }
  }
}

export interface BannerRouteParam {
  /** HTML. */
  urlData: string
  title: string
}

export interface MapRouteParam {
  myLatitude?: ServerCode
  myLongitude?: ServerCode
}
