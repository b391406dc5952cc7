/*
 * Adds the queries of the fee and review pages to RouteQueries. Each query wraps one parameter
 * object under id or param, so an id here is an object and not a text. Pages that need the same
 * ids share a parameter type.
 */
import type { ServerCode } from '@/core/values'
import type { StepIds } from '../incident/order/incidentDetail'
import type { OrderActionRouteParam } from '../incident/transitions/routes'
import type { FeeReceipt } from './records'

/**
 * The imports above make this file a module, so the block extends the existing interface; without
 * an import or export it would declare an ambient module instead.
 */
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/apSpecEx/apSpecEx': { id: OrderActionRouteParam }
    'pages/module/workorder/apSpecEx/shangYouApSpecEx': { param: UpstreamCostRouteParam }
    'pages/module/workorder/apSpecEx/homeApSpecEx': { id: CostResubmitRouteParam }
    'pages/module/workorder/apSpecEx/apSpecExHistory': { id: CostHistoryRouteParam }
    'pages/module/workorder/apSpecEx/shangYouapSpecExHistory': { id: CostHistoryRouteParam }
    'pages/module/workerQuYu/guanDan-teFei-shenHe/teShuJInFeiShenPiPage': ReviewQuery
    'pages/module/workerQuYu/guanDan-teFei-shenHe/historyTeFeiPage': ReviewQuery
    'pages/module/workerQuYu/guanDan-teFei-shenHe/gaiyuequerenpage': ReviewQuery
    'pages/tabBar/other/specialFee/speciaShenPiPage': ReviewQuery
  }
}

export interface UpstreamCostRouteParam {
  /** The record of the "more" menu, also after a downstream application. */
  param: StepIds & { type: ServerCode } & FeeReceipt
}

export interface CostResubmitRouteParam {
  projectId?: string
  incidentId: string
  /** The id of the refused fee. */
  operationDataId?: string
}

export interface CostHistoryRouteParam {
  incidentId: string
}

/**
 * specialCostId is optional because an appointment review works on the order: its requests take an
 * OrderId, while getSpecialCostDetail needs the fee's id.
 */
export interface SpecialCostRouteParam {
  specialCostId?: string
  incidentId: string
  /** For the appointment review: 1 an appointment, 0 or empty a change of appointment. */
  isAppointment?: ServerCode
}

type ReviewQuery = { param: SpecialCostRouteParam }
