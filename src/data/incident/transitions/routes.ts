import type { ServerCode } from '@/core/values'
import type { StepIds } from '../order/incidentDetail'
import type { CloseRouteParam, NextStepRecord } from '../step/stepEngine'

// The pages that take an order off its normal course, the quick note and the ratings.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/sDetailPop/refuse': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/cancel': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/prev': { id: StepBackRouteParam }
    'pages/module/workorder/sDetailPop/reappointment': { id: StepBackRouteParam }
    'pages/module/workorder/sDetailPop/interForward/interForward': { id: OrderActionRouteParam }
    'pages/module/workorder/sDetailPop/serviceLog': { id: OrderActionRouteParam }
    'pages/module/workorder/pingJia/ziYouRenPingJia': { id: NextStepRecord }
    'pages/module/workorder/pingJia/xeiTiaoPingJia': { id: CloseRouteParam }
  }
}

export interface StepBackRouteParam extends StepIds {
  /** 1: stepping back closes the page below too. */
  isHasNextStepBtn?: ServerCode
}

/** The record of the pages that the "more" menu opens. */
export interface OrderActionRouteParam extends StepIds {
  groupId: ''
  projectId: string
  stationId?: string
  projectType?: ServerCode
  type: ServerCode
}
