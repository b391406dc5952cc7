import dayjs from 'dayjs'
import { readDate, timeText } from '@/core/values/dates'
import { is, type OrEmpty, type ServerCode } from '@/core/values'
import type { ActivityForm } from '../step/activityForm'
import type { AppointmentVo, IncidentDetail, Reason } from '../order/incidentDetail'

/** The result of contacting the customer: 1 not reached, 2 no appointment, 3 appointment made. */
export type Outcome = 1 | 2 | 3

export const outcomes: readonly { type: Outcome; name: string }[] = [
  { type: 3, name: '已联系已预约' },
  { type: 2, name: '已联系未预约' },
  { type: 1, name: '联系失败' },
]

/** What the engineer has entered, for each outcome; only the chosen one is sent. */
export interface AppointmentDraft {
  appointmentStatus?: Outcome
  appointmentDate: string
  remarks: string
  noAppointmentReason: string
  noAppointmentExplain: string
  failReason: string
  failExplain: string
}

/** The initial draft, from the order's stored appointment. */
export function appointmentDraftOf(appointment: OrEmpty<AppointmentVo>): AppointmentDraft {
  const stored = (appointment && appointment.incAppointmentForm) || {}
  return {
    appointmentStatus: outcomes.find(({ type }) => is(stored.appointmentStatus, type))?.type,
    appointmentDate: stored.appointmentDate ?? '',
    remarks: stored.remarks ?? '',
    noAppointmentReason: stored.noAppointmentReason ?? '',
    noAppointmentExplain: stored.noAppointmentExplain ?? '',
    failReason: stored.failReason ?? '',
    failExplain: stored.failExplain ?? '',
  }
}

/** A stored appointment can be changed while it is a draft or after it was refused. */
export function canEditAppointment(appointment: OrEmpty<AppointmentVo>): boolean {
  const stored = appointment && appointment.incAppointmentForm
  return !stored || is(stored.approvalStatus, -1) || is(stored.approvalStatus, 2)
}

/** The reasons to choose from when no appointment was made; one that is stored stays among them. */
export function reasonsOf(appointment: OrEmpty<AppointmentVo>, outcome?: Outcome): Reason[] {
  if (!appointment || !outcome || outcome === 3) return []
  const stored = appointment.incAppointmentForm || {}
  const [list, value, name] =
    outcome === 2
      ? [
          appointment.notAppointmentReasonList,
          stored.noAppointmentReason,
          stored.noAppointmentReasonName,
        ]
      : [appointment.appointmentFailedReasonList, stored.failReason, stored.failReasonName]
  const reasons = list || []
  const isGone = name && value && !reasons.some((reason) => is(reason.value, value))
  return isGone ? [...reasons, { name, value }] : reasons
}

export function validateAppointment(draft: AppointmentDraft): string | undefined {
  switch (draft.appointmentStatus) {
    case undefined:
      return '请选择预约状态'
    case 3:
      return draft.appointmentDate ? undefined : '请选择预约时间'
    case 2:
      return draft.noAppointmentReason ? undefined : '请选择未预约原因'
    case 1:
      return draft.failReason ? undefined : '请选择失败原因'
  }
}

/** Why a visit can't be at `time`: it would begin before the order was created. */
export function validateVisitTime(time: string, createTime = ''): string | undefined {
  const created = readDate(createTime)
  const visit = readDate(time)
  if (!created || !visit || visit >= created) return undefined
  return `请选择大于${createTime.replaceAll('-', '/')}的时间段`
}

export const visitSlotOf = (
  draft: AppointmentDraft,
  appointment?: OrEmpty<AppointmentVo>,
): string => slotText(draft.appointmentDate, appointment && appointment.incAppointmentForm)

/** The hour that ends at `date`. If that is the stored appointment, its stored start is used. */
export function slotText(
  date: string,
  record: OrEmpty<{ appointmentDate?: string; startTime?: string }>,
): string {
  const end = readDate(date)
  if (!end) return ''
  const stored = record || {}
  const start = stored.appointmentDate === date ? readDate(stored.startTime ?? '') : undefined
  const from = start ?? dayjs(end).subtract(1, 'hour')
  return `${timeText(from)}~${timeText(end)}`
}

export interface AppointmentRecord {
  id: string
  /** 0 saves the form, 1 submits it. */
  status: 0 | 1
  incidentId: string
  processActivityId: string
  appointmentStatus: ServerCode
  appointmentDate?: string
  remarks?: string
  noAppointmentReason?: string
  noAppointmentExplain?: string
  failReason?: string
  failExplain?: string
}

export function appointmentBody(
  detail: IncidentDetail,
  form: ActivityForm,
  draft: AppointmentDraft,
  status: 0 | 1,
): AppointmentRecord {
  const record = {
    id: (detail.appointmentVo && detail.appointmentVo.id) || '',
    status,
    incidentId: detail.incBaseInfo.incidentId,
    processActivityId: form.activityId,
    appointmentStatus: draft.appointmentStatus ?? '',
  }
  switch (draft.appointmentStatus) {
    case 3:
      return { ...record, appointmentDate: draft.appointmentDate, remarks: draft.remarks }
    case 2:
      return {
        ...record,
        noAppointmentReason: draft.noAppointmentReason,
        noAppointmentExplain: draft.noAppointmentExplain,
      }
    case 1:
      return { ...record, failReason: draft.failReason, failExplain: draft.failExplain }
    case undefined:
      return record
  }
}
