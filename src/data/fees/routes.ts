import type { OrderActionRouteParam } from '../incident/transitions/routes'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/apSpecEx/apSpecEx': { id: OrderActionRouteParam }
    'pages/module/workorder/apSpecEx/shangYouApSpecEx': { param: { param: OrderActionRouteParam } }
    'pages/module/workorder/apSpecEx/homeApSpecEx': { id: RefusedFeeRouteParam }
  }
}

export interface RefusedFeeRouteParam {
  projectId?: string
  incidentId: string
  /** The id of the refused fee. */
  operationDataId?: string
}
