import { is, isOn, listOf, type ServerCode } from '@/core/values'
import type { SysFile } from '../../files/records'
import { validateField, type ActivityField, type FaultClass } from './activityForm'
import { stepIdsOf, type IncidentDetail, type SopStep, type StepIds } from '../order/incidentDetail'
import { previewsSettlement } from '../settlement/billPreview'

/** What the engineer has done on the current step. */
export interface StepWork {
  fields: readonly ActivityField[]
  fault: FaultClass
  /** The service steps with the engineer's switches. */
  sopSteps: readonly SopStep[]
  statementAccepted: boolean
  /** The file of the customer's signature, or "". */
  cusSign: string
  clockedIn: boolean
  /** False in the browsers that can't clock in. */
  canClockIn: boolean
}

export interface Position {
  latitude: ServerCode
  longitude: ServerCode
}

/** A step is posted with empty coordinates if no position is available. */
export const noPosition: Position = { latitude: '', longitude: '' }

// ---- What blocks a step ---------------------------------------------------------------------

/** Why a step is blocked, and where the screen shows it: on a card, or at a field's index. */
export interface StepBlocker {
  text: string
  at: 'ssp' | 'clockIn' | 'signature' | 'faultClass' | number
}

/**
 * The first blocker of a step. `validate` is false for the button that skips the required fields.
 */
export function validateStep(
  detail: IncidentDetail,
  work: StepWork,
  validate: boolean,
): StepBlocker | undefined {
  const { incBaseInfo: base, incActivityInfo: activity } = detail
  const open = (step: SopStep) => is(step.isNotSelect, 1) && !is(step.isSelected, 1)
  if (work.sopSteps.some(open)) return { text: '请先点击确认‘服务步骤（SSP）’', at: 'ssp' }

  if (validate) {
    for (const [index, field] of work.fields.entries()) {
      const text = validateField(field, base.cusEquSn)
      if (text) return { text, at: index }
    }
  }

  if (is(activity.isClockIn, 1) && is(activity.isClockInRange, 1)) {
    if (!work.canClockIn) return { text: 'h5暂时不支持打卡 请到App打卡', at: 'clockIn' }
    if (!work.clockedIn) return { text: '请您去打卡!', at: 'clockIn' }
  }
  if (is(activity.isCusSign, 1) && is(activity.isSignRequired, 1)) {
    if (!work.cusSign) return { text: '请您去点击签名!', at: 'signature' }
    if (is(activity.isEnableStatement, 1) && !work.statementAccepted) {
      return { text: '请您去点击签名,签署协议', at: 'signature' }
    }
  }
  const classed = work.fault.faultId && work.fault.faultName
  if (
    is(base.isOpenBreakdownClassify, 1) &&
    is(activity.isBreakdownClassifyVerify, 1) &&
    is(activity.isBreakdownClassifyRequired, 1) &&
    !classed
  ) {
    return { text: '故障分类确认未选择！', at: 'faultClass' }
  }
  return undefined
}

// ---- What the main button does ---------------------------------------------------------------

export type StepAction = 'accept' | 'nextStep' | 'interForward' | 'closePage'

interface StepCase {
  buttonType: ServerCode
  freePersonEvaluation: boolean
  coordinatorEvaluation: boolean
  settlementPreview: boolean
}

/** The first matching row applies. */
const rules: readonly [StepAction, (step: StepCase) => boolean][] = [
  ['accept', (step) => is(step.buttonType, 1)],
  ['nextStep', (step) => is(step.buttonType, 2) || step.freePersonEvaluation],
  ['interForward', (step) => is(step.buttonType, 3) || step.settlementPreview],
  ['closePage', (step) => is(step.buttonType, 4) || step.coordinatorEvaluation],
]

/** The action of the main button; none for a button of an unknown type. */
export function actionOf(detail: IncidentDetail, username: string): StepAction | undefined {
  const buttonType = buttonTypeOf(detail)
  if (![1, 2, 3, 4].some((type) => is(buttonType, type))) return undefined
  const step: StepCase = {
    buttonType,
    freePersonEvaluation: evaluationOf(detail, username) === 'freePerson',
    coordinatorEvaluation: evaluationOf(detail, username) === 'coordinator',
    settlementPreview: previewsSettlement(detail),
  }
  return rules.find(([, fits]) => fits(step))?.[0]
}

/** Who is rated on this step, if anybody: the free agent, or the agent's cooperation. */
export function evaluationOf(
  { incBaseInfo: base, incActivityInfo: activity }: IncidentDetail,
  username: string,
): 'freePerson' | 'coordinator' | undefined {
  const grabbed =
    is(base.dispatchType, 1) && is(base.dynamicAssigneeType, 4) && is(base.engineerType, 3)
  if (!grabbed) return undefined
  if (is(activity.usedType, 6)) return 'freePerson'
  return is(activity.usedType, 7) && is(base.responsibleUser, username) ? 'coordinator' : undefined
}

const buttonTypeOf = ({ mainButtonInfo: button }: IncidentDetail): ServerCode =>
  (button && button.buttonType) || ''

/**
 * Whether the order's local parts are verified at this point: at the start of the step, or just
 * before the assign page opens.
 */
export function verifiesLocalParts(detail: IncidentDetail, when: 'first' | 'assigning'): boolean {
  const { isPartVerify, isOpenBmIncBillCompare } = detail.incBaseInfo
  const later = is(buttonTypeOf(detail), 3) || is(isOpenBmIncBillCompare, 1)
  return is(isPartVerify, 1) && (when === 'assigning' || !later)
}

/** Whether the back end is asked if the visit may be reported now. */
export function asksVisitTime(detail: IncidentDetail): boolean {
  return is(buttonTypeOf(detail), 2) && is(detail.incActivityInfo.usedType, 2)
}

/** Whether the visit is marked as possible before the step moves on. */
export function marksVisit(detail: IncidentDetail): boolean {
  const { appointmentVo: appointment } = detail
  return (
    isOn(detail.newRegionalCoordination) &&
    Boolean(appointment && isOn(appointment.showVisitBtn)) &&
    is(detail.incActivityInfo.usedType, 2)
  )
}

const stepsWithPosition = ['上门出发', '到达现场', '离开现场']

/** Whether this step requires the location service. */
export function needsLocation({ incBaseInfo: base, mainButtonInfo: button }: IncidentDetail) {
  const name = (button && button.buttonName) || ''
  return is(base.isRequiredGps, 1) && stepsWithPosition.includes(name)
}

/** The question before a step is posted. */
export function stepQuestionOf({ incActivityInfo: activity }: IncidentDetail): string {
  return activity.activityMsgWarnContent || '是否确认操作?'
}

// ---- What is sent ------------------------------------------------------------------------------

/** The body of the next-step request, without the sign key, which the request layer adds. */
export interface NextStepRecord extends StepIds, Position {
  type: ServerCode
  cusSign?: string
  isStatement?: 0 | 1
  breakdownClassifyId?: string
  breakdownClassifyName?: string
  isSkip?: 0 | 1
  isRequiredGps?: ServerCode
  responsibleUser?: string
  engineer?: string
  projectId?: string
  /** Assigning: who gets the order. */
  nextOperator?: string
  /** Closing: the name of the reason, who solved it, the description and the return visit. */
  closeReason?: string
  solvePeople?: string
  describe?: string
  incidentReturn?: ServerCode
  /** 1 once the user has confirmed the settlement preview. */
  isOpenBmIncBillCompare?: 1
}

export function acceptBody(detail: IncidentDetail, position: Position): NextStepRecord {
  return { ...position, type: 1, ...stepIdsOf(detail) }
}

export function stepBody(
  detail: IncidentDetail,
  work: StepWork,
  position: Position,
  validate: boolean,
): NextStepRecord {
  const { incBaseInfo: base } = detail
  return {
    isStatement: work.statementAccepted ? 1 : 0,
    latitude: position.latitude,
    longitude: position.longitude,
    cusSign: work.cusSign,
    type: buttonTypeOf(detail),
    ...stepIdsOf(detail),
    ...classOf(work),
    isRequiredGps: base.isRequiredGps ?? '',
    ...peopleOf(detail),
    isSkip: skipOf(detail, validate),
  }
}

export interface TempSaveRecord extends StepIds, Partial<Position> {
  formData: string
}

/** Each posted file names the position of its field, and has an address even without `ossUrl`. */
export function tempSaveBody(
  detail: IncidentDetail,
  fields: readonly ActivityField[],
  fileUrl: (file: SysFile) => string,
): TempSaveRecord {
  const posted = fields.map((field, columnIndex) => ({
    ...field,
    uploadPictureList: field.uploadPictureList?.map((file) => ({
      ...file,
      ossUrl: fileUrl(file),
      columnIndex,
    })),
  }))
  return { ...stepIdsOf(detail), formData: JSON.stringify(posted) }
}

export interface SopRecord {
  incidentId: string
  processActivityId: string
  sopList: { isSelected: 0 | 1; sopId: string; incSopId: string }[]
}

export function sopBody(detail: IncidentDetail, steps: readonly SopStep[]): SopRecord {
  return {
    incidentId: detail.incBaseInfo.incidentId,
    processActivityId: detail.incActivityInfo.activityId,
    sopList: steps.map((step) => ({
      isSelected: is(step.isSelected, 1) ? 1 : 0,
      sopId: step.id,
      incSopId: step.incSopId,
    })),
  }
}

const storedSopSteps = (detail: IncidentDetail | undefined): SopStep[] =>
  listOf((detail?.activitySopInfo || undefined)?.sopDetailVoList)

/** The ids of the service steps that the server has as confirmed. */
export const confirmedSopIds = (detail: IncidentDetail | undefined): string[] =>
  storedSopSteps(detail).flatMap(({ id, isSelected }) => (is(isSelected, 1) ? String(id) : []))

/** The service steps of the order, with exactly those in `confirmed` selected. */
export function sopStepsOf(
  detail: IncidentDetail | undefined,
  confirmed: readonly string[],
): SopStep[] {
  return storedSopSteps(detail).map((step) => ({
    ...step,
    isSelected: confirmed.includes(String(step.id)) ? 1 : 0,
  }))
}

// ---- What the pages get that complete a step -----------------------------------------------------

export interface ResignRouteParam extends StepIds {
  groupId: ''
  type: ServerCode
  breakdownClassifyId: string
  breakdownClassifyName: string
  isSkip: 0 | 1
  isRequiredGps?: ServerCode
}

export function resignRouteParam(
  detail: IncidentDetail,
  work: StepWork,
  validate: boolean,
): ResignRouteParam {
  return {
    groupId: '',
    type: buttonTypeOf(detail),
    ...stepIdsOf(detail),
    ...classOf(work),
    isSkip: skipOf(detail, validate),
  }
}

export interface CloseRouteParam extends StepIds {
  groupId: ''
  type: ServerCode
  /** Empty or 0: the order doesn't offer a return visit. */
  isComeBack?: ServerCode
  breakdownClassifyId: string
  breakdownClassifyName: string
  responsibleUser: string
  engineer: string
  projectId: string
}

export function closeRouteParam(detail: IncidentDetail, work: StepWork): CloseRouteParam {
  return {
    groupId: '',
    type: buttonTypeOf(detail),
    ...stepIdsOf(detail),
    isComeBack: detail.incBaseInfo.isComeback,
    ...classOf(work),
    ...peopleOf(detail),
  }
}

const classOf = ({ fault }: StepWork) => ({
  breakdownClassifyId: fault.faultId,
  breakdownClassifyName: fault.faultName,
})

const peopleOf = ({ incBaseInfo: base }: IncidentDetail) => ({
  responsibleUser: base.responsibleUser ?? '',
  engineer: base.engineer ?? '',
  projectId: base.projectId,
})

const skipOf = ({ formSkipButtonInfo: skip }: IncidentDetail, validate: boolean): 0 | 1 =>
  !validate && skip ? 1 : 0
