import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import { stepIdsOf, type IncidentDetail, type StepIds } from '../../incident/order/incidentDetail'

// The pages for the parts of one work order.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/partDetail/partDetail': { id: PartDetailRouteParam }
    'pages/module/workorder/partDetail/chaKanPartDetail': { id: PartDetailRouteParam }
    'pages/module/workorder/partWorker/partAdd': { id: PartAddRouteParam }
    'pages/module/workorder/partWorker/partBorrowModify': { id: PartBorrowEditRouteParam }
    'pages/module/workorder/partWorker/partReturnModify': { id: PartReturnEditRouteParam }
    'pages/module/workorder/partWorker/noReturn': { id: PartNoReturnRouteParam }
    'pages/module/workorder/partWorker/partwriteOff': { id: PartNoReturnRouteParam }
    'pages/module/workorder/partWorker/partApply': { id: PartApplyRouteParam }
    'pages/module/workorder/partWorker/partRecord': { id: PartBorrowReturnRouteParam }
    'pages/module/workorder/partWorker/partReturn': { id: PartBorrowReturnRouteParam }
    'pages/module/workorder/deliveryAddress/deliveryAddress': { params: DeliveryAddressRouteParam }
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

export interface PartAddRouteParam {
  incidentId: string
  /** 1: the barcode is compulsory. */
  isOpenPartsSn: ServerCode
  /** Prefills the form for a new part. The other forms load the barcode from the server. */
  partsBarCode?: string
}

export interface PartBorrowEditRouteParam extends PartAddRouteParam {
  relationId: string
  borrowId: string
  isQianZhi?: boolean
}

export interface PartReturnEditRouteParam extends PartAddRouteParam {
  relationId: string
  returnBarCode?: string
}

export interface PartNoReturnRouteParam {
  borrowPartId: string
  partsApplyRelationId: string
}

export interface PartApplyRouteParam extends Pick<
  PartDetailRouteParam,
  'incidentId' | 'incidentCode' | 'projectId' | 'stationId' | 'status'
> {
  /** The registration of the faulty part, which the other fields describe. None for a new one. */
  partsApplyId?: string
  oldPartCode?: string
  oldBarCode?: string
  oldPartsName?: string
  oldApplyRemarks?: string
}

export interface PartBorrowReturnRouteParam {
  partsSystemId: string
  incidentCode: string
  partCode?: string
  partName?: string
  applyTime?: string
}

export interface DeliveryAddressRouteParam {
  incidentId: string
  /** Empty when the order has no address yet. */
  addressId?: string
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
