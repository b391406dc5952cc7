declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/tabBar/other/fu-jian-bo-hui/boHiuChuLIPage': { param: RejectionRouteParam }
    'pages/tabBar/other/fu-jian-bo-hui/fuJianDaiTijiao': { param: RejectionRouteParam }
  }
}

export interface RejectionRouteParam {
  isUpLoad: boolean
  /** The id of the rejection task. */
  urlData?: string
}
