import { is, type OrEmpty, type Received, type ServerCode } from '@/core/values'

/** A node of the tree of reasons, which have an `id`, or of classes, which have a `value`. */
export type RescheduleNode = Received<{
  name: string
  id?: ServerCode
  value?: ServerCode
  children?: RescheduleNode[]
}>

/** The change of appointment that an order already has. The names are paths, joined by "/". */
export interface StoredChange {
  changeAppointmentReason?: ServerCode
  changeAppointmentReasonName?: string
  appointmentDate?: string
  startTime?: string
  remarks?: string
  changeContractClass?: ServerCode
  changeContractClassName?: string
  changeContractStatisticsType?: string
}

export type ChangeContractPrefill = Received<{
  contract: StoredChange
  /** 1: the stored reason requires the time of the next visit. */
  isFillTime: ServerCode
  /** Who reviews a change: 1 the coordination, 2 party A, -1 nobody. */
  approvalNum: ServerCode
}>

export interface RescheduleDraft {
  /** From the top down. A stored reason or class is one node, named by its whole path. */
  reason: RescheduleNode[]
  /** `statisticsType` is the name of the top node. */
  changeClass: { path: RescheduleNode[]; statisticsType: string }
  appointmentDate: string
  remarks: string
}

/** The stored change of an order as a draft; without one the draft is blank. */
export function rescheduleDraftOf(contract: OrEmpty<StoredChange>): RescheduleDraft {
  const stored = contract && contract.changeAppointmentReason ? contract : {}
  const { changeAppointmentReason: id, changeContractClass: value = '' } = stored
  return {
    reason: id ? [{ id, name: stored.changeAppointmentReasonName ?? '' }] : [],
    changeClass: {
      path: value === '' ? [] : [{ value, name: stored.changeContractClassName ?? '' }],
      statisticsType: stored.changeContractStatisticsType ?? '',
    },
    appointmentDate: stored.appointmentDate ?? '',
    remarks: stored.remarks ?? '',
  }
}

export function replacesStoredReason(stored: OrEmpty<StoredChange>, id: ServerCode): boolean {
  const storedId = stored && stored.changeAppointmentReason
  return Boolean(storedId) && !is(storedId, id)
}

export function validateReschedule(
  draft: RescheduleDraft,
  asks: { changeClass: boolean; time: boolean },
): string | undefined {
  if (!draft.reason.length) return '请选择改约原因'
  if (asks.changeClass && !draft.changeClass.path.length) return '请选择改约分类'
  if (asks.time && !draft.appointmentDate) return '请选择下次上门时间'
  return draft.remarks.trim() ? undefined : '请填写备注'
}

export interface RescheduleRecord {
  incidentId: string
  changeAppointmentReason: ServerCode
  appointmentDate: string
  remarks: string
  changeContractStatisticsType: string
  changeContractClass: ServerCode
  changeContractClassName: string
  processActivityId: string
}

export function rescheduleBody(
  incidentId: string,
  processActivityId: string,
  draft: RescheduleDraft,
): RescheduleRecord {
  return {
    incidentId,
    changeAppointmentReason: draft.reason.at(-1)?.id ?? '',
    appointmentDate: draft.appointmentDate,
    remarks: draft.remarks,
    changeContractStatisticsType: draft.changeClass.statisticsType,
    changeContractClass: draft.changeClass.path.at(-1)?.value ?? '',
    changeContractClassName: draft.changeClass.path.map(({ name }) => name).join('/'),
    processActivityId,
  }
}
