import { is, type ServerCode } from '@/core/values'

/** One outcome of contacting the customer, or one change of the appointment, with its review. */
export interface AppointmentLogEntry {
  createDate: string
  createUserName?: string
  /** 1 contact failed, 2 no appointment, 3 appointed, 4 changed. */
  appointmentStatus: ServerCode
  appointmentStatusName?: string
  appointmentTimeStr?: string
  appointmentTimePeriod?: string
  changeContractClass?: string
  changeAppointmentReason?: string
  remarks?: string
  reason?: string
  /** 1 and 2 are decided reviews. */
  approvalStatus?: ServerCode
  approvalStatusName?: string
  /** Who reviews: 1 the coordination, 2 party A, -1 nobody. */
  approvalNum?: ServerCode
  reviewer?: string
  coordinationApprovalDescription?: string
  coordinationApprovalTime?: string
  firstPartyApprovalDescription?: string
  firstPartyApprovalTime?: string
}

/** Appointments and changes have a review, which makes their entries long enough to collapse. */
export const isReviewed = ({ appointmentStatus: status }: AppointmentLogEntry): boolean =>
  is(status, 3) || is(status, 4)

function reviewOf(entry: AppointmentLogEntry): [opinion?: string, time?: string] {
  const { approvalStatus, approvalNum } = entry
  if (is(approvalStatus, 1) || is(approvalStatus, 2)) {
    if (is(approvalNum, 1)) {
      return [entry.coordinationApprovalDescription, entry.coordinationApprovalTime]
    }
    if (is(approvalNum, 2)) {
      return [entry.firstPartyApprovalDescription, entry.firstPartyApprovalTime]
    }
    if (is(approvalNum, -1)) return ['未开启审核，自动通过', entry.createDate]
  }
  return [entry.reason, '无']
}

/** The labelled rows of an entry. */
export function logRowsOf(
  entry: AppointmentLogEntry,
): [label: string, value: string | undefined][] {
  const [opinion, time] = reviewOf(entry)
  const has = (status: number) => is(entry.appointmentStatus, status)
  const reviewed = isReviewed(entry)
  const rows: [shown: boolean, label: string, value?: string][] = [
    [!has(4), '预约状态', entry.appointmentStatusName],
    [has(1), '失败原因', opinion],
    [has(2), '未预约原因', opinion],
    [has(3), '预约时间', entry.appointmentTimeStr],
    [has(4), '改约分类', entry.changeContractClass],
    [has(4), '改约原因', entry.changeAppointmentReason],
    [has(4), '改约时间', entry.appointmentTimeStr],
    [reviewed, '时间段', entry.appointmentTimePeriod],
    [reviewed, '审核状态', entry.approvalStatusName],
    [reviewed, '审核意见', opinion],
    [reviewed, '审核人', entry.reviewer],
    [reviewed, '审核时间', time],
    [true, '备注', entry.remarks],
  ]
  return rows.filter(([shown]) => shown).map(([, label, value]) => [`【${label}】`, value])
}
