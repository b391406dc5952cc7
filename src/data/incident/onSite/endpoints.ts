/*
 * Declares the typed server calls for the work on site: clock-ins, signatures, trajectory, service
 * plan, equipment, pre-dispatch and fault repair. In the angle brackets the request type comes
 * first and the answer type second, so callers are checked against both.
 */
import { form, get, json, loading, type Data } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { OrderId, StepIds } from '../order/incidentDetail'
import type { Position } from '../step/stepEngine'
import type { EquipmentDisplayConfig, EquipmentRow } from './equipment'
import type { FaultRepairRequest } from './faultRepair'
import type { ClockInRecord, CusSignRecord, OrderQuery, PreDispatchInfo } from './records'
import type { TrajectoryActivityInfo, TrajectoryPass } from './trajectory'

/** `source` 1 replaces an earlier clock-in. Code 500: too far from the customer. */
export const activityClockIn = form<
  StepIds & Position & { address: ''; source: 0 | 1 },
  { address?: string }
>('QW_API_activityClockIn', loading)

/**
 * The order id fills the ":incidentId" placeholder of the path, so the key in OrderId must keep
 * that name.
 */
export const getIncHistoryClockInfo = get<OrderId, Data<ClockInRecord[]>>(
  'QW_API_getIncHistoryClockInfo',
  { path: '/:incidentId' },
)
export const getIncHistoryCusSignInfo = get<OrderId, Data<CusSignRecord[]>>(
  'QW_API_getIncHistoryCusSignInfo',
  { path: '/:incidentId' },
)

/**
 * Lists the passes with their nodes; what happened at a single node is a separate request.
 */
export const getIncProcessTrajectory = json<
  OrderQuery & { projectId?: string; processId?: string; activityRecordId: string },
  Data<TrajectoryPass[]>
>('getIncProcessTrajectory', loading)
/** `activityRecordId` is the node's `nodeId`, and `nodeFlag` its `type`. */
export const getIncProcessTrajectoryActivityInfo = form<
  OrderQuery & { activityRecordId: string; nodeFlag: ServerCode },
  Data<TrajectoryActivityInfo>
>('getIncProcessTrajectoryActivityInfo')

export const getIncServicePlan = json<OrderQuery, { servicePlan?: string }>('getIncServicePlan')

/**
 * Both parts of the answer are optional. The flags in `config` decide what equipmentCardOf shows
 * of a row.
 */
export const getEquipment = json<
  OrderQuery & { projectId: string },
  { list?: EquipmentRow[]; config?: EquipmentDisplayConfig }
>('getEquipment', loading)

export const getAppIncAdvanceAllocationByIncidentId = form<OrderId, Data<PreDispatchInfo>>(
  'getAppIncAdvanceAllocationByIncidentId',
)

/**
 * Takes the body that repairBody builds, not the form itself.
 */
export const troubleRepair = form<FaultRepairRequest>('troubleRepair', loading)
