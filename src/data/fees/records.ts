import type { Received, ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'
import type { StepIds } from '../incident/order/incidentDetail'

/** `approvalStatus` of a decided fee. */
export const feeDecisions = { agree: 2, refuse: 3 } as const

/** One special-fee application. Each endpoint sends the fields that its pages show. */
export interface SpecialCostRecord {
  specialCostId: string
  incidentId: string
  /** The step at which the fee was applied for; in the review detail, the order's current step. */
  activityName: string
  applyType: ServerCode
  applyTypeName: string
  applyAmount: ServerCode
  reason: string
  /** File ids, joined by ",". */
  applyFile: string
  /** Picture addresses, joined by ",". */
  applyFileUrl: string
  approvalPerson: string
  approvalPersonName: string
  applyUser: string
  applyUserName: string
  applyDate: string
  createDate: string
  approvalStatus: ServerCode
  /** "审批通过", "待审批", or any name of a refusal. */
  approvalStatusName: string
  approvalContent: string
}

export interface SpecialCostType {
  value: ServerCode
  name: string
  /** The explanation. */
  remarks: string
}

export interface Approver {
  id: string
  userNameCn: string
}

export type SpecialCostFormConfig = Received<{
  types?: SpecialCostType[]
  approvalPerson?: Approver[]
  isAreaApproval?: ServerCode
  defaultApproverId?: string
  defaultApproverName?: string
  /** These two are sent back unchanged with an upstream application. */
  isBack?: ServerCode
  whetherUpstreamSpecialApproval?: ServerCode
}>

/** What all three fee forms send. */
export interface FeeFields {
  applyType: ServerCode
  applyAmount: number
  reason: string
  approvePerson: string
  /** File ids, joined by ",". */
  applyFile: string
}

export interface FeeApplication extends StepIds, FeeFields {
  /** The button type that led to the form: 8 downstream, 11 upstream. */
  type: ServerCode
}

export interface DownstreamApplication extends FeeApplication {
  approvePersonText: string
  applyTypeText: string
  shuoMingTest: string
}

export interface UpstreamApplication extends FeeApplication {
  isBack: ServerCode
  whetherUpstreamSpecialApproval: ServerCode
}

export interface FeeReceipt {
  /** 2: approved at once. */
  approvalStatus?: ServerCode
  specialCostId?: string
  projectId?: string
  groupId?: string
}

/** A refused application with the choices for its resubmission. */
export type RefusedFee = Received<{
  warnMsg?: string
  historySpecialCostApply?: Pick<
    SpecialCostRecord,
    'applyType' | 'applyAmount' | 'reason' | 'approvalPerson'
  >
  applyTypeList?: (SpecialCostType & { applyTypeName: string; type: 'subsidy_type' })[]
  userList?: Approver[]
  fileList?: SysFile[]
}>

/** An application with its order, service station and customer. */
export type SpecialCostDetail = Received<
  Pick<
    SpecialCostRecord,
    'activityName' | 'applyTypeName' | 'applyDate' | 'applyUserName' | 'applyAmount'
  > & {
    projectShortname: string
    incidentCode: string
    partyaNo: string
    serviceStationName: string
    veltraCode: string
    serviceStationArea: string
    cusUserName: string
    cusUserArea: string
    cusUserAddress: string
    applyExplain: string
    applyReason: string
    /** `ossUpload` 1: in the object store; 0: kept by the server. */
    fileList?: { id: string; ossUpload: ServerCode; ossUrl: string }[]
  }
>

/** An order in a list of reviews. */
export interface ReviewedOrder {
  /** The order's id. */
  id: string
  orderNum: string
  cusUserName: string
  projectShortname: string
  isDai?: ServerCode
  serviceStationName: string
  dynamicAssigneeTypeName: string
}

export type WaitingFeeRow = ReviewedOrder &
  Pick<
    SpecialCostRecord,
    | 'specialCostId'
    | 'applyUser'
    | 'applyUserName'
    | 'applyDate'
    | 'approvalPersonName'
    | 'applyAmount'
  >

export interface WaitingCloseRow extends ReviewedOrder {
  borrowStateName: string
  incidentCreateDate: string
  /** The reviewer. */
  currentUserName: string
}
