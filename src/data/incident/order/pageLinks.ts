import { is, toCount, type ServerCode } from '@/core/values'
import { conditionsOf, stepIdsOf, type IncidentDetail, type StepIds } from './incidentDetail'
import type { Position } from '../step/stepEngine'

/** A page that an order leads to, with its query; a record in it travels as JSON. */
export interface PageLink {
  path: string
  query: Record<string, string | object>
}

const folder = 'pages/module/workorder'

// ---- Cards and tiles -------------------------------------------------------------------------

export function trajectoryLink({ incBaseInfo: base, incActivityInfo: activity }: IncidentDetail) {
  return link(`${folder}/sDetailParams/zhiXingJInDu/zhiXingJInDu`, 'param', {
    orderId: base.incidentId,
    isGuanDan: base.isBack,
    appointmentActivityId: base.appointmentActivityId,
    projectId: activity.projectId,
    processId: activity.processDefinitionId,
    activityRecordId: activity.activityRecordId,
  })
}

export function servicePlanLink({ incBaseInfo: base }: IncidentDetail) {
  return link(`${folder}/sDetailParams/zhiXingJInDu/fuWuFangAn`, 'param', {
    orderId: base.incidentId,
    isGuanDan: base.isBack,
  })
}

export function equipmentLink({ incBaseInfo: base }: IncidentDetail) {
  return link(`${folder}/equipmentDetail/equipmentDetail`, 'param', {
    isGuanDan: base.isBack,
    incidentId: base.incidentId,
    projectId: base.projectId,
  })
}

/** The other order of a technical upgrade. */
export const upgradeLink = (id: string) =>
  link(`${folder}/shdengJiDetail`, 'id', { id, shengjiZi: true, slaType: 2 })

/** The order that the other party knows under its own number. */
export const partyaLink = (id: string) => link(`${folder}/project-detail`, 'id', { id, slaType: 2 })

/** The number of an order as a QR code. No screen offers it yet. */
export const qrCodeLink = (orderNum: string) =>
  link(`${folder}/erweima/erweima`, 'id', { orderNum })

/** An urge of the customer to hurry. */
export interface ReminderRecord {
  id: string
  reason: string
  content: string
  sendUserName: string
  operationDate: string
  /** 3 and 4: the order is over, nobody answers any more. */
  incidentStatus?: ServerCode
  /** The replies, oldest first. */
  incReminderList?: ReminderReply[] | ''
  incidentCode?: string
  cusUserName?: string
  cusUserAddress?: string
  incidentCreateDate?: string
}

export interface ReminderReply {
  receivedByUserName: string
  receivedContent: string
  /** yyyy-MM-dd HH:mm:ss */
  receivedDate: string
}

export const canReply = ({ incidentStatus }: ReminderRecord): boolean =>
  !is(incidentStatus, 3) && !is(incidentStatus, 4)

export function remindersLink(detail: IncidentDetail) {
  const { incidentId } = detail.incBaseInfo
  const record = { ...serviceContentOf(detail), incidentId }
  return link(`${folder}/sDetailParams/cuiDan/cuiDanRecord`, 'params', record)
}

export function reminderReplyLink(detail: IncidentDetail, reminder: ReminderRecord) {
  const record = { ...reminder, ...serviceContentOf(detail) }
  return link(`${folder}/sDetailParams/cuiDan/cuiDanReply`, 'params', record)
}

const serviceContentOf = ({ serviceContent, serviceContentList }: IncidentDetail) => ({
  serviceContent,
  serviceContentList,
})

// ---- Signature and clock-in --------------------------------------------------------------------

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
  return link(`${folder}/sDetailParams/qainMInPage/qainMInPage`, 'param', record)
}

export const clockInHistoryLink = ({ incBaseInfo: base }: IncidentDetail) =>
  link(`${folder}/sDetailParams/historyPage/daka`, 'param', { id: base.incidentId })

/** The phone's position beside the place where the step wants the clock-in. */
export function clockInMapLink({ incActivityInfo: activity }: IncidentDetail, mine: Position) {
  return link(`${folder}/sDetailParams/dakaMapPage`, 'param', {
    myLatitude: mine.latitude,
    myLongitude: mine.longitude,
    targetLatitude: activity.latitude,
    targetLongitude: activity.longitude,
    clockInRange: activity.clockInRange,
  })
}

// ---- The list at the foot ------------------------------------------------------------------------

/** An entry of the list at the foot: it opens a page, or says why it doesn't. */
export interface FootEntry {
  label: string
  link?: PageLink
  refusal?: string
}

/** The entries for this order; `readOnly` is true where the user only looks on. */
export function footEntriesOf(detail: IncidentDetail, readOnly: boolean): FootEntry[] {
  const { incBaseInfo: base, incActivityInfo: activity } = detail
  const { incidentId, projectId, incidentCode } = base
  const addresses = addressEntryOf(detail)
  return [
    ...(addresses ? [addresses] : []),
    partsEntryOf(detail, readOnly),
    {
      label: '附件信息',
      link: link(`${folder}/attachment/attachment`, 'id', {
        ...stepIdsOf(detail),
        projectId,
        incidentCode,
        stateName: activity.activityStateName,
        isGuanDan: base.isBack,
      }),
    },
    {
      label: '处理日志',
      link: link(`${folder}/logs/logs`, 'id', {
        ...stepIdsOf(detail),
        detailType: true,
        groupId: '',
        projectId,
        activityStateName: activity.activityStateName,
        projectType: base.projectType,
        stationId: base.stationId,
        type: 8,
      }),
    },
    {
      label: '客户签名',
      link: link(`${folder}/sDetailParams/historyPage/qianMIn`, 'param', { id: incidentId }),
    },
  ]
}

/** Where the engineer is expected, and where the parts go; known once the dispatch is confirmed. */
function addressEntryOf(detail: IncidentDetail): FootEntry | undefined {
  const allocation = allocationOf(detail)
  if (!allocation || !is(allocation.status, 2)) return undefined
  const flag = allocation.dispatched ? 2 : 1
  return {
    label: allocation.dispatched ? '上门及收货地址' : '预派单信息',
    link: link(`${folder}/yuPaiDan/yuPaiDanDetail`, 'id', {
      id: detail.incBaseInfo.incidentId,
      flag,
    }),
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

export function partsEntryOf(detail: IncidentDetail, readOnly: boolean): FootEntry {
  const { incBaseInfo: base } = detail
  const allocation = allocationOf(detail)
  if (allocation && !allocation.dispatched && toCount(allocation.status) <= 2) {
    return { label: '备件信息', refusal: '正式派单前不能申请备件' }
  }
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
  return { label: '备件信息', link: link(`${folder}/partDetail/${page}`, 'id', record) }
}

/** The pre-dispatch of a live order of ours. */
function allocationOf(detail: IncidentDetail) {
  const { appointmentVo: appointment, incAdvanceAllocationVo: allocation } = detail
  const { newCoordination, ours, live } = conditionsOf(detail)
  if (!newCoordination || !ours || !live || !appointment || !allocation) return undefined
  return { status: allocation.status, dispatched: toCount(appointment.incDetailedStatus) >= 6 }
}

export const link = (path: string, key: string, record: object): PageLink => ({
  path,
  query: { [key]: record },
})
