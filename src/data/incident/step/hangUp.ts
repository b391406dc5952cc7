import { is, joinIds, listOf, type OrEmpty, type Received, type ServerCode } from '@/core/values'
import type { SysFile } from '../../files/records'
import type { IncidentDetail } from '../order/incidentDetail'

export interface HangUpQuery {
  project?: string
  processId?: string
  activityId: string
  incidentId: string
}

/** Names the step whose hang-up definition is asked for. */
export const hangUpQueryOf = ({
  incBaseInfo: base,
  incActivityInfo: activity,
}: IncidentDetail): HangUpQuery => ({
  project: activity.projectId,
  processId: activity.processDefinitionId,
  activityId: activity.activityId,
  incidentId: base.incidentId,
})

/** The hang-up definition of a step, as the server sends it. */
export type ProcessException = Received<{
  exception?: { name?: string; label?: string; state?: ServerCode }
  stateList?: { detailState?: string; detailId?: ServerCode }[]
}>

export interface HangUpReason {
  value: string
  act: ServerCode
}

/** What a step offers: the button that hangs the order up, and the reasons to choose from. */
export interface HangUpOffer {
  offered: boolean
  name: string
  /** The label of the reason field. */
  label: string
  reasons: HangUpReason[]
}

export function hangUpOfferOf(definition: OrEmpty<ProcessException>): HangUpOffer {
  const { exception, stateList } = definition || {}
  const { name, label, state } = exception || {}
  return {
    offered: is(state, 1),
    name: name ?? '',
    label: label || '原因',
    reasons: listOf(stateList).flatMap(({ detailState, detailId }) =>
      detailState ? { value: detailState, act: detailId ?? '' } : [],
    ),
  }
}

export interface HangUpDraft {
  /** The chosen reason, or none. */
  reason: HangUpReason[]
  /** YYYY-MM-DD HH:mm */
  resumeTime: string
  files: SysFile[]
  remarks: string
}

export function validateHangUp({ reason, resumeTime }: HangUpDraft): string | undefined {
  if (!reason.length) return '请选择原因'
  return resumeTime ? undefined : '请选择计划解挂时间'
}

export interface HangUpRecord {
  planHangdownTime: string
  incidentId: string
  hangupState: string
  activityName: string
  hangupFile: string
  remarks: string
  hangupStateId: ServerCode
  activityId: string
  activityRecordId: string
}

export function hangUpBody(detail: IncidentDetail, draft: HangUpDraft): HangUpRecord {
  const { incBaseInfo: base, incActivityInfo: activity } = detail
  return {
    planHangdownTime: `${draft.resumeTime}:00`,
    incidentId: base.incidentId,
    hangupState: draft.reason[0]?.value ?? '',
    activityName: activity.activityName ?? '',
    hangupFile: joinIds(draft.files),
    remarks: draft.remarks,
    hangupStateId: draft.reason[0]?.act || 0,
    activityId: activity.activityId,
    activityRecordId: activity.activityRecordId,
  }
}
