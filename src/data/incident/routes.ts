import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import {
  stepIdsOf,
  type IncidentDetail,
  type IncidentRouteParam,
  type StepIds,
} from './order/incidentDetail'
import type { CloseRouteParam, ResignRouteParam } from './step/stepEngine'

// The detail pages of an order and the pages of its current step.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/detail': { id: IncidentRouteParam }
    'pages/module/workorder/project-detail': { id: IncidentRouteParam }
    'pages/module/workorder/shdengJiDetail': { id: IncidentRouteParam }
    'pages/module/workorder/sDetailPop/close': { id: CloseRouteParam }
    'pages/module/workorder/sDetailPop/resign': { id: ResignRouteParam }
    /** The real-name check sends `shiMingImg` alone: a signature that belongs to no order. */
    'pages/module/workorder/sDetailParams/qainMInPage/qainMInPage': {
      param: Partial<SignatureRouteParam> & { shiMingImg?: boolean }
    }
  }
}

/** The other order of a technical upgrade. */
export const upgradeLink = (id: string) =>
  link('pages/module/workorder/shdengJiDetail', { id: { id, shengjiZi: true, slaType: 2 } })

/** The order that the other party knows under its own number. */
export const partyaLink = (id: string) =>
  link('pages/module/workorder/project-detail', { id: { id, slaType: 2 } })

export interface SignatureRouteParam extends StepIds {
  incidentCode: string
  projectId?: string
  isEnableStatement?: ServerCode
  serviceStatement?: string
}

export function signatureLink(detail: IncidentDetail) {
  const { incBaseInfo: base, incActivityInfo: activity } = detail
  const record: SignatureRouteParam = {
    ...stepIdsOf(detail),
    incidentCode: base.incidentCode,
    projectId: activity.projectId,
    isEnableStatement: activity.isEnableStatement,
    serviceStatement: activity.serviceStatement,
  }
  return link('pages/module/workorder/sDetailParams/qainMInPage/qainMInPage', { param: record })
}
