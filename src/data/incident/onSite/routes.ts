/*
 * Builds typed links to the pages about on-site work, from the service plan and trajectory to
 * attachments and pre-dispatch. The module declaration ties a page path to the shape of its query,
 * and the builders fill that shape, mostly from the base and activity parts of the order detail. A
 * parameter must therefore change in its type, its builder and the page that reads it together.
 * The order's `isBack` travels under the name `isGuanDan`.
 */
import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import { stepIdsOf, type IncidentDetail, type StepIds } from '../order/incidentDetail'
import type { Position } from '../step/stepEngine'

// The pages about the work on site and its evidence.
declare module '@/platform/pages/routes' {
  // These entries merge with those that other modules declare, such as the one for the track map,
  // so a path can't be declared again with another type. The outer key is the name of the query
  // parameter, which differs by page: `param`, `id` or `url`.
  interface RouteQueries {
    'pages/module/workorder/sDetailParams/zhiXingJInDu/zhiXingJInDu': {
      param: TrajectoryRouteParam
    }
    'pages/module/workorder/sDetailParams/zhiXingJInDu/fuWuFangAn': { param: ServicePlanRouteParam }
    'pages/module/workorder/equipmentDetail/equipmentDetail': { param: EquipmentRouteParam }
    'pages/module/workorder/erweima/erweima': { id: { orderNum: string } }
    'pages/module/workorder/sDetailParams/historyPage/daka': { param: { id: string } }
    'pages/module/workorder/sDetailParams/historyPage/qianMIn': { param: { id: string } }
    'pages/module/workorder/sDetailParams/dakaMapPage': { param: ClockInMapRouteParam }
    'pages/module/workorder/attachment/attachment': { id: AttachmentRouteParam }
    'pages/module/workorder/attachment/attachmentRead': { id: { incidentId: string } }
    'pages/module/workorder/attachment/webVideo': { url: { url: string } }
    /** `flag` is 1 before the formal dispatch and 2 after it. */
    'pages/module/workorder/yuPaiDan/yuPaiDanDetail': { id: { id: string; flag: 1 | 2 } }
  }
}

export interface ServicePlanRouteParam {
  orderId: string
  /**
   * Filled from `isBack`, so 0 stands for a live order.
   */
  isGuanDan: ServerCode
}

export function servicePlanLink({ incBaseInfo: base }: IncidentDetail) {
  return link('pages/module/workorder/sDetailParams/zhiXingJInDu/fuWuFangAn', {
    param: {
      orderId: base.incidentId,
      isGuanDan: base.isBack,
    },
  })
}

/**
 * Only the record id is required besides the inherited pair, just as in the request of
 * getIncProcessTrajectory, where project and process are optional too.
 */
export interface TrajectoryRouteParam extends ServicePlanRouteParam {
  appointmentActivityId?: string
  projectId?: string
  processId?: string
  activityRecordId: string
}

/**
 * Draws on two parts of the detail: the order and its appointment step come from the base info,
 * the project, process and record from the current activity. `processId` takes the id of the
 * process definition.
 */
export function trajectoryLink({ incBaseInfo: base, incActivityInfo: activity }: IncidentDetail) {
  return link('pages/module/workorder/sDetailParams/zhiXingJInDu/zhiXingJInDu', {
    param: {
      orderId: base.incidentId,
      isGuanDan: base.isBack,
      appointmentActivityId: base.appointmentActivityId,
      projectId: activity.projectId,
      processId: activity.processDefinitionId,
      activityRecordId: activity.activityRecordId,
    },
  })
}

export interface EquipmentRouteParam {
  isGuanDan: ServerCode
  incidentId: string
  projectId: string
}

/**
 * The project comes from the base info here, whereas trajectoryLink takes it from the activity.
 */
export function equipmentLink({ incBaseInfo: base }: IncidentDetail) {
  return link('pages/module/workorder/equipmentDetail/equipmentDetail', {
    param: {
      isGuanDan: base.isBack,
      incidentId: base.incidentId,
      projectId: base.projectId,
    },
  })
}

/** The number of an order as a QR code. */
export const qrCodeLink = (orderNum: string) =>
  link('pages/module/workorder/erweima/erweima', { id: { orderNum } })

/**
 * The page receives the order's `incidentId` under the plain name `id`.
 */
export const clockInHistoryLink = ({ incBaseInfo: base }: IncidentDetail) =>
  link('pages/module/workorder/sDetailParams/historyPage/daka', { param: { id: base.incidentId } })

export const signatureHistoryLink = ({ incBaseInfo: base }: IncidentDetail) =>
  link('pages/module/workorder/sDetailParams/historyPage/qianMIn', {
    param: { id: base.incidentId },
  })

/**
 * The phone's position is required, but target and range may be undefined, so the reader must cope
 * with a step that sets none.
 */
export interface ClockInMapRouteParam {
  myLatitude: ServerCode
  myLongitude: ServerCode
  targetLatitude?: ServerCode
  targetLongitude?: ServerCode
  clockInRange?: ServerCode
}

/** The phone's position and the step's clock-in target. */
export function clockInMapLink({ incActivityInfo: activity }: IncidentDetail, mine: Position) {
  return link('pages/module/workorder/sDetailParams/dakaMapPage', {
    param: {
      myLatitude: mine.latitude,
      myLongitude: mine.longitude,
      targetLatitude: activity.latitude,
      targetLongitude: activity.longitude,
      clockInRange: activity.clockInRange,
    },
  })
}

export interface AttachmentRouteParam extends StepIds {
  projectId: string
  incidentCode: string
  stateName?: string
  isGuanDan: ServerCode
}

export function attachmentsLink(detail: IncidentDetail) {
  const { projectId, incidentCode, isBack } = detail.incBaseInfo
  // This is the state of the current step, not of the order, and it may be undefined.
  const stateName = detail.incActivityInfo.activityStateName
  // The step's ids are spread first, so the fields named after them would win if a name occurred
  // twice.
  return link('pages/module/workorder/attachment/attachment', {
    id: { ...stepIdsOf(detail), projectId, incidentCode, stateName, isGuanDan: isBack },
  })
}

/**
 * Before the formal dispatch `dispatched` is false and gives flag 1; afterwards it is true and
 * gives 2.
 */
export const preDispatchLink = ({ incBaseInfo: base }: IncidentDetail, dispatched: boolean) =>
  link('pages/module/workorder/yuPaiDan/yuPaiDanDetail', {
    id: { id: base.incidentId, flag: dispatched ? 2 : 1 },
  })
