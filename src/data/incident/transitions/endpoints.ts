import { form, get, json, loading, sign, userId, type Data } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { OrderId, Reason, StepIds } from '../order/incidentDetail'
import type { UpgradeHandler, UpgradeMode } from '../upgrade/upgrade'
import type { EvaluationRecord } from './evaluation'
import type { StepBackConfig } from './reasonForms'
import type { OrderActionRouteParam } from './routes'
import type { TransferPageInfo, TransferQuery, TransferRecord } from './transfer'

export const refuseInc = form<StepIds & { type: ServerCode; describe: string }>(
  'QW_API_INC_REFUSE',
  sign,
  loading,
)

export const cancelIncCause = form<OrderId, Data<{ cancelIncCause: Reason[] | null } | null>>(
  'QW_API_INC_CANCEL_CAUSE',
  sign,
)

/** `cause` is the name of the reason, not its value. */
export const cancelInc = form<StepIds & { cause: string; describe: string }>(
  'QW_API_INC_CANCEL',
  sign,
  loading,
)

export const returnToSoc = form<OrderActionRouteParam>('QW_API_INC_RETURN_TO_SOC', sign, loading)

/** `activityId` is the `currentActivityId` of the order. */
export const returnActivityConfig = get<{ activityId: string }, StepBackConfig>(
  'QW_API_INC_POST_returnActivityConfig',
)

export const prevStep = form<StepIds & { rollbackReason: string; returnReasonSelected: string }>(
  'QW_API_INC_PRE_STEP',
  sign,
  loading,
)

export const againAppointment = form<StepIds & { changeAppointmentReason: string }>(
  'QW_API_INC_AGAIN_APPOINTMENT',
  sign,
  loading,
)

/** The two lists beside `data` are sent for an upgraded order. */
export const interForwardPage = form<
  TransferQuery,
  Data<TransferPageInfo> & { upgradeMode?: UpgradeMode[]; userList?: UpgradeHandler[] }
>('QW_API_INC_INTER_FORWARD_PAGE')

/** The same request, signed, as the transfer dialog of an upgraded order sends it. */
export const upgradeForwardPage: typeof interForwardPage = { ...interForwardPage, ...sign }

export const forwardIncTask2 = json<TransferRecord>('forwardIncTask2', loading)

/** The types of quick notes. */
export const serviceLogPage = form<
  { groupId: string; projectId: string } & OrderId,
  Data<{ types: { id: string; proDicName: string }[] | null } | null>
>('QW_API_INC_PRE_SERVICE_LOG_CONFIG', sign)

export const serviceLog = form<StepIds & { projectId: string; typeId: string; content: string }>(
  'QW_API_INC_SERVICE_LOG',
  sign,
  loading,
)

export const doEvaluate = form<EvaluationRecord>('doEvaluate', sign, userId, loading)
