import { is } from '@/core/values'
import type { ActivityForm } from '../step/activityForm'
import type { Reason } from '../order/incidentDetail'

/** The ids of the current step, under the field names of the acceptance requests. */
type FormIds = Pick<ActivityForm, 'activityId' | 'processInstanceId'>

/** Why an engineer refuses an order; `text` is typed for the reason "其他". */
export interface Refusal {
  reason?: Reason
  text: string
}

export const asksRefusalText = ({ reason }: Refusal): boolean => reason?.name === '其他'

export function validateRefusal(refusal: Refusal): string | undefined {
  const complete = refusal.reason && (!asksRefusalText(refusal) || refusal.text.trim())
  return complete ? undefined : '请填写拒单原因'
}

export interface RefusalRecord extends FormIds {
  incidentId: string
  rejectionReasons: string
  rejectionDescription: string
}

export function refusalBody(
  incidentId: string,
  { activityId, processInstanceId }: FormIds,
  { reason, text }: Refusal,
): RefusalRecord {
  return {
    incidentId,
    activityId,
    processInstanceId,
    rejectionReasons: reason?.value ?? '',
    rejectionDescription: is(reason?.value, 8) ? text : '',
  }
}

/** Why a visit can't take place. */
export interface UnableVisit {
  reason?: Reason
  text: string
}

export function validateUnableVisit({ reason }: UnableVisit): string | undefined {
  return reason ? undefined : '请选择无法上门原因'
}

export interface VisitRecord extends Partial<FormIds> {
  incidentId: string
  /** 2: the visit takes place. 3: it can't; only then are the step and the reason sent. */
  visitStatus: 2 | 3
  unableVisitReason?: string
  unableVisitDescription?: string
}

export function unableVisitBody(
  incidentId: string,
  { activityId, processInstanceId }: FormIds,
  { reason, text }: UnableVisit,
): VisitRecord {
  return {
    incidentId,
    visitStatus: 3,
    activityId,
    processInstanceId,
    unableVisitReason: reason?.value ?? '',
    unableVisitDescription: text,
  }
}
