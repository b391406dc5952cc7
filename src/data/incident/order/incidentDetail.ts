import { is, isOn, listOf, toCount, type Received, type ServerCode } from '@/core/values'

/** One work order as the server sends it. What an order doesn't have is absent or empty. */
export type ReceivedDetail = Received<{
  incBaseInfo?: IncidentBase
  incActivityInfo?: Partial<IncidentActivity>
  incCusInfo?: IncidentCustomer
  /** Who handles the order. */
  handlerInfo?: IncidentPerson
  /** Who created the technical upgrade. */
  upgradeCreaterInfo?: IncidentPerson
  /** The child orders of an upgraded parent. */
  upgradeList?: { upgradeIncCode: string; upgradeIncId: string }[]
  mainButtonInfo?: IncidentButton
  incButtonInfoList?: IncidentButton[]
  /** A second main button that doesn't ask for the required fields of the step form. */
  formSkipButtonInfo?: { buttonName: string }
  formRejectButtonInfo?: { buttonName: string }
  activitySopInfo?: { sopDetailVoList?: SopStep[] }
  appointmentVo?: AppointmentVo
  /** The pre-dispatch: `status` 1 waits for the engineer's answer, 2 is confirmed. */
  incAdvanceAllocationVo?: AdvanceAllocation
  newRegionalCoordination?: boolean | ServerCode
  /** The coordination region; the server writes its phone number under either name. */
  sysRegion?: { responsibleUserMobileb?: ServerCode; responsibleUserMobile?: ServerCode }
  serviceContent?: string
  serviceContentList?: { text: string }[]
  /** The number of confidential devices. */
  bmeqCount?: ServerCode
  orderPerson?: string
  chatShowFlag?: boolean | ServerCode
  incExpInfo?: { fieldName: string; fieldValue?: ServerCode }[]
  grabInfo?: { grabState?: ServerCode }
  allowGrabIncOrder?: ServerCode
}>

/** The order as the screens use it: its three main groups and their ids are always present. */
export interface IncidentDetail extends ReceivedDetail {
  incBaseInfo: IncidentBase
  incActivityInfo: IncidentActivity
  incCusInfo: IncidentCustomer
}

/** Fills in what the server leaves out, such as the step of an order that is in none. */
export function completeDetail(received: ReceivedDetail, incidentId: string): IncidentDetail {
  const { incBaseInfo: base, incActivityInfo: activity, incCusInfo: customer } = received
  return {
    ...received,
    incBaseInfo: { incidentId, incidentCode: '', projectId: '', isBack: '', ...(base || {}) },
    incActivityInfo: { activityId: '', activityRecordId: '', ...(activity || {}) },
    incCusInfo: customer || {},
  }
}

export interface IncidentBase {
  incidentId: string
  incidentCode: string
  projectId: string
  /** 0 while the order is being worked, 1 once it is closed. */
  isBack: ServerCode
  /** The order number of the party that placed the order. */
  partyaNo?: string
  projectName?: string
  projectType?: ServerCode
  stationId?: string
  stationNo?: string
  stationName?: string
  serviceType?: string
  serviceOutline?: string
  serviceScope?: string
  appointmentNotes?: string
  makeVisitTime?: string
  createTime?: string
  orderType?: ServerCode
  basicCommission?: ServerCode
  isMultipleRepairs?: boolean | ServerCode
  appointmentActivityId?: string
  /** The serial number of the reported device. */
  cusEquSn?: string
  dispatchType?: ServerCode
  dynamicAssigneeType?: ServerCode
  engineerType?: ServerCode
  responsibleUser?: string
  engineer?: string
  isComeback?: ServerCode
  isRequiredGps?: ServerCode
  isPartVerify?: ServerCode
  isOpenBmIncBillCompare?: ServerCode
  isShowDeliverySSLInfo?: ServerCode
  isEditDeliveryInfo?: ServerCode
  isOpenBreakdownClassify?: ServerCode
  isElectronicWorkCard?: ServerCode
  isNewKnowledgeBase?: ServerCode
  isOpenSslOrder?: ServerCode
  formTaskStatus?: ServerCode
  /** 1 while the order is hung up and can be resumed. */
  showResume?: ServerCode
  /** 1 for the child of a technical upgrade, 0 for its parent, empty without one. */
  upgradeStatus?: ServerCode
  parentId?: string
  parentIncCode?: string
  hangFlag?: ServerCode
  hangStatus?: string
  /** The file of the customer's signature, and its address in the object store. */
  cusSign?: string
  cusSignOssUrl?: string
  serviceStatement?: string
  clockTime?: string
  clockAddress?: string
  grabEndTime?: string
  /** Spelled so by the server. */
  grabStartTiem?: string
}

/** The step that the order is in. */
export type IncidentActivity = Received<{
  /** The step in the process. */
  activityId: string
  /** This order's record of the step, new each time the order enters it. */
  activityRecordId: string
  activityName?: string
  activityStateName?: string
  processDefinitionId?: string
  processDefinitionName?: string
  projectId?: string
  /** 2 a visit, 6 the rating of a free agent, 7 the rating by the coordinator. */
  usedType?: ServerCode
  activityTips?: string
  activityMsgWarnContent?: string
  breakdownClassifyList?: FaultNode[]
  isBreakdownClassifyVerify?: ServerCode
  isBreakdownClassifyRequired?: ServerCode
  isClockIn?: ServerCode
  /** 1: the clock-in counts only near the target. */
  isClockInRange?: ServerCode
  clockInRange?: ServerCode
  latitude?: ServerCode
  longitude?: ServerCode
  isHistoryClockInRecord?: ServerCode
  isCusSign?: ServerCode
  isSignRequired?: ServerCode
  isEnableStatement?: ServerCode
  serviceStatement?: string
}>

export interface IncidentCustomer {
  cusUserName?: string
  mobile?: ServerCode
  address?: string
  theirCus?: string
  userLevel?: ServerCode
  incidentRemarks?: string
  latitude?: ServerCode
  longitude?: ServerCode
  cusCompanyId?: string
}

export interface IncidentPerson {
  userId: string
  userNameCn: string
  itCode?: string
  mobile?: string
}

export interface IncidentButton {
  buttonType: ServerCode
  buttonName?: string
}

/** A service step that the engineer may have to confirm. */
export interface SopStep {
  id: string
  incSopId: string
  sopId?: string
  tagContent: string
  isSelected?: ServerCode
  /** 1: the engineer must confirm it. */
  isNotSelect?: ServerCode
}

/** A node of the fault classification. */
export type FaultNode = Received<{
  id: string
  name: string
  children?: FaultNode[]
}>

export interface Reason {
  name: string
  value: string
}

export type AppointmentVo = Received<{
  id: string
  showAppointmentForm?: boolean | ServerCode
  showAppointmentLogBtn?: boolean | ServerCode
  showChangeContractBtn?: boolean | ServerCode
  showVisitBtn?: boolean | ServerCode
  makeVisitTime?: string
  /** Below 6 the order is pre-dispatched, at 6 it waits for its acceptance. */
  incDetailedStatus?: ServerCode
  isEngineer?: ServerCode
  isCoordinator?: ServerCode
  notAppointmentReasonList?: Reason[]
  appointmentFailedReasonList?: Reason[]
  incAppointmentForm?: IncAppointmentForm
}>

export interface IncAppointmentForm {
  appointmentStatus?: ServerCode
  /** With -1 or 2 the form stays editable. */
  approvalStatus?: ServerCode
  appointmentDate?: string
  startTime?: string
  remarks?: string
  noAppointmentReason?: string
  noAppointmentReasonName?: string
  noAppointmentExplain?: string
  failReason?: string
  failReasonName?: string
  failExplain?: string
}

export interface AdvanceAllocation {
  status?: ServerCode
  providePartsState?: ServerCode
  provideProveState?: ServerCode
}

/** The record that opens a detail page. */
export interface IncidentRouteParam {
  id: string
  isMapJump?: boolean
  shengjiZi?: boolean
  slaType?: number
}

/** What the detail screens show and offer of an order. */
export interface Conditions {
  live: boolean
  /** The order runs under the new regional coordination and has its appointment record. */
  newCoordination: boolean
  /** The user is the order's engineer or coordinator. */
  ours: boolean
  formMode: boolean
  appointmentMode: boolean
  preDispatch: boolean
  acceptStage: boolean
  hungUp: boolean
  appointmentBar: boolean
  visitBar: boolean
  footBar: boolean
  faultClass: boolean
  deliveryCard: boolean
  upgradeButton: boolean
  /** `open`: the current step requires it. `done`: it was given in an earlier step. */
  signature: 'open' | 'done' | 'none'
  clockIn: 'open' | 'done' | 'none'
}

export function conditionsOf(detail: IncidentDetail): Conditions {
  const { incBaseInfo: base, incActivityInfo: activity, incButtonInfoList: more } = detail
  const coordinated = isOn(detail.newRegionalCoordination)
  const appointment = (coordinated && detail.appointmentVo) || undefined
  const live = is(base.isBack, 0)
  const newCoordination = appointment !== undefined
  const appointmentMode = isOn(appointment?.showAppointmentForm)
  const formMode = !coordinated || (newCoordination && !appointmentMode)
  const ours = is(appointment?.isEngineer, 1) || is(appointment?.isCoordinator, 1)
  const stage = toCount(appointment?.incDetailedStatus)
  const acceptStage = live && ours && stage === 6
  const card = (asked: unknown, done: unknown) => {
    if (!formMode || !live) return 'none'
    if (is(asked, 1)) return 'open'
    return done ? 'done' : 'none'
  }
  return {
    live,
    newCoordination,
    ours,
    formMode,
    appointmentMode,
    preDispatch: live && ours && stage < 6 && Boolean(detail.incAdvanceAllocationVo),
    acceptStage,
    hungUp: is(base.showResume, 1),
    appointmentBar: isOn(appointment?.showAppointmentLogBtn),
    visitBar: live && isOn(appointment?.showVisitBtn),
    footBar: live && !acceptStage && Boolean(detail.mainButtonInfo && more && more.length),
    faultClass: is(base.isOpenBreakdownClassify, 1) && is(activity.isBreakdownClassifyVerify, 1),
    deliveryCard: is(base.isShowDeliverySSLInfo, 1),
    upgradeButton: live && listOf(more).some(({ buttonType }) => is(buttonType, 10)),
    signature: card(activity.isCusSign, base.cusSign),
    clockIn: card(activity.isClockIn, base.clockAddress),
  }
}

export interface OrderId {
  incidentId: string
}

/** Names an order in the requests that also need to know whether it is closed. */
export interface OrderRef extends OrderId {
  isBack: ServerCode
}

export const orderRefOf = ({ isBack, incidentId }: IncidentBase): OrderRef => ({
  isBack,
  incidentId,
})

export interface StepIds extends OrderId {
  currentActivityId: string
  activityId: string
}

/** The ids of the current step under the names that every request gives them. */
export function stepIdsOf({ incBaseInfo, incActivityInfo }: IncidentDetail): StepIds {
  return {
    incidentId: incBaseInfo.incidentId,
    currentActivityId: incActivityInfo.activityId,
    activityId: incActivityInfo.activityRecordId,
  }
}

/** Identifies one step of one order, also if the step has no record id. Empty without an order. */
export const stepKeyOf = (detail: IncidentDetail | undefined): string =>
  detail ? Object.values(stepIdsOf(detail)).join(' ') : ''

/** The statement that the customer signs on a step; empty if there is none. */
export const statementOf = ({
  isEnableStatement,
  serviceStatement = '',
}: Pick<IncidentActivity, 'isEnableStatement' | 'serviceStatement'>): string =>
  is(isEnableStatement, 1) ? serviceStatement : ''

/** The lines of the service content; empty if the order has none. */
export function serviceLinesOf(
  order: Pick<IncidentDetail, 'serviceContent' | 'serviceContentList'>,
): string[] {
  if (order.serviceContent) return [order.serviceContent]
  return listOf(order.serviceContentList).map((line) => line.text)
}

/** The number of the order's coordinator, or "" when none is known. */
export function coordinatorMobileOf({ sysRegion }: IncidentDetail): ServerCode {
  return (sysRegion && (sysRegion.responsibleUserMobileb || sysRegion.responsibleUserMobile)) || ''
}

/** The expected income of a paid order, in yuan. */
export function incomeOf({ basicCommission }: IncidentBase): string {
  const amount = toCount(basicCommission)
  return amount ? amount.toFixed(2) : '0'
}

export interface RelatedIncident {
  kind: 'parent' | 'child'
  id: string
  code: string
}

/** The other orders of a technical upgrade. */
export function upgradesOf({ incBaseInfo: base, upgradeList }: IncidentDetail): RelatedIncident[] {
  if (is(base.upgradeStatus, 1)) {
    return [{ kind: 'parent', id: base.parentId ?? '', code: base.parentIncCode ?? '' }]
  }
  if (!is(base.upgradeStatus, 0)) return []
  return listOf(upgradeList).map(({ upgradeIncId, upgradeIncCode }) => ({
    kind: 'child',
    id: upgradeIncId,
    code: upgradeIncCode,
  }))
}

/** The creator of this upgrade order, unless that person also handles it. */
export function upgradeCreatorOf(detail: IncidentDetail): IncidentPerson | undefined {
  const { upgradeCreaterInfo: creator, handlerInfo: handler } = detail
  const isChild = is(detail.incBaseInfo.upgradeStatus, 1)
  return isChild && creator && handler && !is(creator.userId, handler.userId) ? creator : undefined
}

/** A time of the server as the screens show it: 2024-05-06 14:30:00 becomes 2024/05/06 14:30. */
export function shortTime(time = ''): string {
  return time.slice(0, 16).replaceAll('-', '/')
}
