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
  /** Who reviews a change: 1 the coordination, 2 the first party, -1 nobody. */
  approvalNum: ServerCode
}>

export interface RescheduleDraft {
  /** From the top down. A stored reason or class is one node, named by its whole path. */
  reason: RescheduleNode[]
  changeClass: RescheduleNode[]
  /** The name of the top node of the class. */
  changeContractStatisticsType: string
  isFillTime: ServerCode
  appointmentDate: string
  remarks: string
}

/** The fields that are cleared when the stored reason is replaced. */
export const blankDetails = () => ({
  changeClass: [],
  changeContractStatisticsType: '',
  appointmentDate: '',
  remarks: '',
})

export const blankReschedule = (): RescheduleDraft => ({
  reason: [],
  isFillTime: '',
  ...blankDetails(),
})

/** The draft of an order that has a stored change. */
export function storedDraftOf({
  contract,
  isFillTime,
}: ChangeContractPrefill): RescheduleDraft | undefined {
  if (!contract || !contract.changeAppointmentReason) return undefined
  const { changeContractClass: value = '', changeContractClassName: name = '' } = contract
  return {
    reason: [
      { id: contract.changeAppointmentReason, name: contract.changeAppointmentReasonName ?? '' },
    ],
    changeClass: value === '' ? [] : [{ value, name }],
    changeContractStatisticsType: contract.changeContractStatisticsType ?? '',
    isFillTime,
    appointmentDate: contract.appointmentDate ?? '',
    remarks: contract.remarks ?? '',
  }
}

export function replacesStoredReason(stored: OrEmpty<StoredChange>, id: ServerCode): boolean {
  const storedId = stored && stored.changeAppointmentReason
  return Boolean(storedId) && !is(storedId, id)
}

export function validateReschedule(draft: RescheduleDraft, asksClass: boolean): string | undefined {
  if (!draft.reason.length) return '请选择改约原因'
  if (asksClass && !draft.changeClass.length) return '请选择改约分类'
  if (is(draft.isFillTime, 1) && !draft.appointmentDate) return '请选择下次上门时间'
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
    changeContractStatisticsType: draft.changeContractStatisticsType,
    changeContractClass: draft.changeClass.at(-1)?.value ?? '',
    changeContractClassName: draft.changeClass.map(({ name }) => name).join('/'),
    processActivityId,
  }
}
