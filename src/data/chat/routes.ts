declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/mine/aboutus/chat/liaoTianPage': { param: ChatRouteParam }
  }
}

/** `to…` is the peer, `from…` the signed-in user. A face is a file id, or "". */
export interface ChatRouteParam {
  /** The peer's user name. */
  urlData: string
  toName: string
  toFace: string
  fromName: string
  fromFace: string
}
