import type { Outcome } from '@/core/request/write'
import { is, listOf, type Received, type ServerCode } from '@/core/values'
import type { Reason, StepIds } from '../order/incidentDetail'

/** A page of the "more" menu that asks for a choice, a text or both, and posts them. */
export interface ReasonForm {
  /** The page's button. Default: "提交". */
  action?: string
  /** The label of the required choice, if there is one. */
  choiceLabel?: string
  textLabel: string
  textPlaceholder?: string
  /** The toast for an empty text. Without it the text is optional. */
  textRequired?: string
  /** Confirmed before posting. */
  question?: string
  notice: string
  endsHangUp?: boolean
  /** The order stays as it is, so its detail page doesn't reload. */
  keepsOrder?: boolean
  /** 2 also closes the order's detail page. */
  pagesBack: 1 | 2
}

export interface EnteredReason {
  choice?: Reason
  text: string
}

export type PostReason = (ids: StepIds, entered: EnteredReason) => Promise<Outcome>

export const refuseForm: ReasonForm = {
  textLabel: '拒单原因',
  textRequired: '请填写拒单原因',
  question: '请确认是否拒绝当前工单?',
  notice: '当前单据拒绝成功！',
  pagesBack: 2,
}

export const cancelForm: ReasonForm = {
  choiceLabel: '撤单原因',
  textLabel: '撤单描述',
  question: '请确认是否撤销当前工单?',
  notice: '当前单据撤销成功！',
  endsHangUp: true,
  pagesBack: 2,
}

export const reappointmentForm: ReasonForm = {
  textLabel: '重新预约原因',
  textRequired: '请填写原因',
  notice: '当前单据重新预约成功！',
  endsHangUp: true,
  pagesBack: 1,
}

export const noteForm: ReasonForm = {
  action: '保存',
  choiceLabel: '类型',
  textLabel: '内容',
  textRequired: '请输入随手记内容',
  question: '请确认是否提交当前工单随手记?',
  notice: '当前单据随手记成功！',
  keepsOrder: true,
  pagesBack: 1,
}

interface RollbackReason {
  id: string
  text: string
  children?: RollbackReason[]
}

export interface StepBackConfig {
  /** 1: the reason is chosen and the text optional. Otherwise the text is required. */
  showRollbackReason?: ServerCode
  rollbackReasonOption?: RollbackReason
}

export function stepBackFormOf(
  { showRollbackReason }: Received<StepBackConfig>,
  isHasNextStepBtn?: ServerCode,
): ReasonForm {
  return {
    ...(is(showRollbackReason, 1) ? { choiceLabel: '回退原因' } : { textRequired: '请填写原因' }),
    textLabel: '退回描述',
    textPlaceholder: '请输入退回原因',
    notice: '当前单据退回上一步成功！',
    endsHangUp: true,
    pagesBack: is(isHasNextStepBtn, 1) ? 2 : 1,
  }
}

/** Only the first level of the tree is offered. */
export const stepBackReasonsOf = ({ rollbackReasonOption: root }: Received<StepBackConfig>) =>
  listOf(root && root.children).map(({ id, text }): Reason => ({ value: id, name: text }))

/** A text of blanks counts as filled in. */
export function validateReason(form: ReasonForm, { choice, text }: EnteredReason) {
  if (form.choiceLabel && !choice) return `请选择${form.choiceLabel}`
  return text ? undefined : form.textRequired
}
