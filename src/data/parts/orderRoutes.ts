import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import { stepIdsOf, type IncidentDetail, type StepIds } from '../incident/order/incidentDetail'

// The pages for the parts of one work order.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/partDetail/partDetail': { id: PartDetailRouteParam }
    'pages/module/workorder/partDetail/chaKanPartDetail': { id: PartDetailRouteParam }
  }
}

/** The parts of the order. The record has no sign key: the opened page has it from the cache. */
export interface PartDetailRouteParam extends StepIds {
  /** "1" when the step has a main button. */
  status: '0' | '1'
  groupId: ''
  projectId: string
  stationId?: string
  incidentCode: string
  stateName?: string
  isBack: ServerCode
}

export function orderPartsLink(detail: IncidentDetail, readOnly: boolean) {
  const { incBaseInfo: base } = detail
  const record: PartDetailRouteParam = {
    ...stepIdsOf(detail),
    status: detail.mainButtonInfo ? '1' : '0',
    groupId: '',
    projectId: base.projectId,
    stationId: base.stationNo,
    incidentCode: base.incidentCode,
    stateName: detail.incActivityInfo.activityStateName,
    isBack: base.isBack,
  }
  const page = readOnly ? 'chaKanPartDetail' : 'partDetail'
  return link(`pages/module/workorder/partDetail/${page}`, { id: record })
}
