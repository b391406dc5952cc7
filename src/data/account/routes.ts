declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/home/homeTopList/gongNoticeDetialXeiyi': { param?: AgreementRouteParam }
  }
}

export interface AgreementRouteParam {
  xieYiTitle?: string
  protocolId?: string
  isQianshu?: boolean
}
