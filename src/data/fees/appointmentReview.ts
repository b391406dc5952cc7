import { is, type ServerCode } from '@/core/values'
import { invalid, type Invalid } from '@/core/values/invalid'

/** `approvalStatus` of a decided booking. */
export const bookingDecisions = { agree: 1, refuse: 2 } as const
export type BookingDecision = 1 | 2

/** An appointment, or a change of one, that waits for its review. */
export interface AppointmentReviewRecord {
  approvalId: string
  /** Who reviews: 1 the coordination, 2 party A, -1 nobody. */
  approvalNum: ServerCode
  projectName: string
  incidentCode: string
  partyaNo: string
  stationName: string
  veltraCode: string
  approvalTypeName: string
  cusUserName: string
  applicationTime: string
  applicant: string
  area: string
  visitAddress: string
  appointmentTime: string
  startTime: string
  endTime: string
  changeAppointmentReason: string
  appointmentRemarks: string
}

/** A node of the classification of appointment changes, which is three levels deep. */
export interface ChangeContractClassNode {
  name: string
  value: string
  children?: ChangeContractClassNode[] | ''
}

export interface WaitingChangeRow {
  /** The order's id. */
  id: string
  orderNum: string
  title: string
  projectShortname: string
  statusText: string
  type: string
  changeContractApplyTime?: string
  approvalPersonName: string
}

export interface BookingAudit {
  id: string
  changeContractStatisticsType: string
  changeContractClass?: string
  changeContractClassName: string
  approvalStatus: BookingDecision
  coordinationApprovalDescription?: string
  firstPartyApprovalDescription?: string
}

/** What the reviewer enters. */
export interface BookingVerdict {
  /** The chosen class, from the top level down. */
  classPath: ChangeContractClassNode[]
  opinion: string
}

/** 0 and an empty value both stand for a change of appointment. */
export const isChange = (isAppointment: ServerCode = ''): boolean => Number(isAppointment) === 0

/** "09:00~11:30", or "" when either end is missing. */
export const slotOf = ({ startTime, endTime }: { startTime: string; endTime: string }): string =>
  startTime && endTime ? `${startTime.slice(11, 16)}~${endTime.slice(11, 16)}` : ''

export function validateVerdict(
  { classPath, opinion }: BookingVerdict,
  decision: BookingDecision,
  isAppointment?: ServerCode,
): Invalid | undefined {
  const needsClass = isChange(isAppointment) && decision === bookingDecisions.agree
  if (needsClass && !classPath.length) return invalid('classPath', '请选择改约分类')
  return opinion.trim() ? undefined : invalid('opinion', '请输入审核意见')
}

export function auditOf(
  { approvalId, approvalNum }: Pick<AppointmentReviewRecord, 'approvalId' | 'approvalNum'>,
  { classPath, opinion }: BookingVerdict,
  decision: BookingDecision,
  isAppointment?: ServerCode,
): BookingAudit {
  return {
    id: approvalId,
    changeContractStatisticsType: classPath[0]?.name ?? '',
    ...(!is(isAppointment, 1) && { changeContractClass: classPath.at(-1)?.value ?? '' }),
    changeContractClassName: classPath.map(({ name }) => name).join('/'),
    approvalStatus: decision,
    [is(approvalNum, 1) ? 'coordinationApprovalDescription' : 'firstPartyApprovalDescription']:
      opinion,
  }
}
