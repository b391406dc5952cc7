declare module '@/platform/pages/routes' {
  interface RouteQueries {
    /** `requestPath` opens after the sign-in, with the other keys except `isJump` as its query. */
    'pages/module/login/login': { requestPath?: string; isJump?: 2; recordId?: string }
    'pages/weiLogin/awaitWeiLogin': { requestPath?: string }
    'pages/module/home/homeTopList/gongNoticeDetialXeiyi': { param?: AgreementRouteParam }
  }
}

export interface AgreementRouteParam {
  xieYiTitle?: string
  protocolId?: string
  isQianshu?: boolean
}
