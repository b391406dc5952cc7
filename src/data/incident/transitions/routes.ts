import type { ServerCode } from '@/core/values'
import type { StepIds } from '../order/incidentDetail'

// The pages that take an order off its normal course, and the quick note.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/sDetailPop/refuse': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/cancel': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/prev': { id: StepIds }
    'pages/module/workorder/sDetailPop/reappointment': { id: StepIds }
    'pages/module/workorder/sDetailPop/interForward/interForward': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/serviceLog': { id: OrderActionRouteParam }
  }
}

/** The record of the pages that the "more" menu opens. */
export interface OrderActionRouteParam extends StepIds {
  groupId: ''
  projectId: string
  stationId?: string
  projectType?: ServerCode
  type: ServerCode
}
