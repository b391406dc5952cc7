declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/tabBar/other/fu-jian-bo-hui/boHiuChuLIPage': { param: RejectedFormRouteParam }
    'pages/tabBar/other/fu-jian-bo-hui/fuJianDaiTijiao': { param: RejectedFormRouteParam }
    'pages/tabBar/other/fu-jian-bo-hui/historyBoHuiDetial': { param: RejectedFormRouteParam }
  }
}

export interface RejectedFormRouteParam {
  /** True: the form can be filled in again. False: read-only. */
  isUpLoad: boolean
  /** The id of the rejection task. */
  urlData?: string
}
