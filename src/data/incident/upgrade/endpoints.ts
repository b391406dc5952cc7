/*
 * Declares the server calls with which an order is upgraded and then transferred. The form info
 * comes first, the SLA query needs a process from it, and `upgradeBody` builds the record for
 * `incUpgradeCreate` only once an SLA text and a handler are there.
 */
import { form, json, loading, sign, userId, type Data } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { OrderId, StepIds } from '../order/incidentDetail'
import type { ServiceDir, UpgradeForm, UpgradeHandler, UpgradeRecord, UpgradeSla } from './upgrade'

type OrderOfProject = OrderId & { projectId: string }

export const getUpgradeFormInfo = form<OrderOfProject, UpgradeForm>(
  'QW_API_INC_DEL_getUpgradeFormInfo',
  sign,
  userId,
)

export const getUpgradeSlaInfo = form<
  OrderOfProject & {
    processId: string
    priorityId: ServerCode
    serviceType: string
    serviceDirId: string
  },
  Data<UpgradeSla>
>('QW_API_INC_DEL_getUpgradeSlaInfo', sign, userId)

/**
 * Handlers depend on the mode, so a handler picked under one mode must not be kept for another.
 * The form info already brings those of the first mode.
 */
export const getUpgradeHandler = form<
  OrderId & { upgradeMode: ServerCode },
  Data<UpgradeHandler[]>
>('QW_API_INC_DEL_getUpgradeHandler', sign, userId)

export const incUpgradeCreate = json<UpgradeRecord>(
  'QW_API_INC_DEL_incUpgradeCreate',
  sign,
  userId,
  loading,
)

/** The service categories below `parentId`; "0" gives the top level. */
export const getUpgradeServiceDir = form<
  { parentId: string; projectId: string },
  Data<ServiceDir[]>
>('QW_API_INC_DEL_getUpgradeServiceDir', sign, userId)

// ---- Transfer of an upgraded order --------------------------------------------------------------

export const interForward = form<StepIds & { type: '6'; newReceivePerson: string }>(
  'QW_API_INC_INTER_FORWARD',
  sign,
  loading,
)
