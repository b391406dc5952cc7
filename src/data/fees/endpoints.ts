/*
 * Declares the requests for special fees and for the review of appointments, each with the type of
 * the fields it sends and, where one is given, of its answer. A fee form has a request that loads
 * its choices and one that sends the application; a refused downstream fee goes round again
 * through resubmit and resubmitSpecialCost. Reviews have waiting lists, detail requests and
 * decision requests. Some answers are typed inside Data and others bare.
 */
import { form, get, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { OrderId } from '../incident/order/incidentDetail'
import type {
  AppointmentReviewRecord,
  BookingAudit,
  ChangeContractClassNode,
  WaitingChangeRow,
} from './appointmentReview'
import type {
  DownstreamApplication,
  FeeFields,
  FeeReceipt,
  RefusedFee,
  SpecialCostDetail,
  SpecialCostFormConfig,
  SpecialCostRecord,
  UpstreamApplication,
  WaitingCloseRow,
  WaitingFeeRow,
} from './records'

interface FeeId {
  specialCostId: string
}
type Search = PageFields & { incidentCode: string }

// ---- Applying for a fee -------------------------------------------------------------------------

export type FeeFormQuery = { groupId?: string; projectId?: string } & OrderId

export const apSpecExPage = form<FeeFormQuery, Data<SpecialCostFormConfig>>(
  'QW_API_INC_PRE_AP_SPEC_CONFIG',
  sign,
)
export const apSpecExUpPage = form<FeeFormQuery, Data<SpecialCostFormConfig>>(
  'getApprovalUserList',
  sign,
)

/** The downstream applications of an order. */
export const specialFeeApplied = form<OrderId, Data<SpecialCostRecord[]>>(
  'QW_API_INC_PRE_specialFeeApplied',
  sign,
)
export const specialFeeUpApplied = form<OrderId, Data<SpecialCostRecord[]>>(
  'specialFeeUpApplied',
  sign,
)

/**
 * The data may be null, unlike that of resubmitSpecialCost, so check it before reading
 * approvalStatus or the ids.
 */
export const apSpecEx = form<DownstreamApplication, Data<FeeReceipt | null>>(
  'QW_API_INC_AP_SPEC_EX',
  sign,
  loading,
)
export const apSpecExUp = form<UpstreamApplication>('apSpecExUp', sign, loading)

/** Loads a refused downstream fee for its resubmission. */
export const resubmit = json<FeeId, RefusedFee>('resubmit')

/**
 * Sends the specialCostId with the FeeFields, but not the button type that a first application
 * carries.
 */
export const resubmitSpecialCost = json<
  FeeId & { projectId?: string } & OrderId & FeeFields,
  Data<FeeReceipt>
>('resubmitSpecialCost', loading)

// ---- Reviewing a fee ----------------------------------------------------------------------------

export const getSpecialCostDetail = form<FeeId, Data<SpecialCostDetail>>(
  'getSpecialCostDetail',
  sign,
  userId,
)

/**
 * Here 2 agrees and 3 refuses, whereas in BookingAudit 1 agrees and 2 refuses; with the constants
 * mixed up, a refusal would be sent as an agreed fee.
 */
export const approvalSpecialCost = form<
  FeeId & { engineerAmount: string; approvalContent: string; approvalStatus: 2 | 3 }
>('approvalSpecialCost', sign, userId, loading)

export const getHistorySpecialCostList = form<OrderId & Partial<FeeId>, Data<SpecialCostRecord[]>>(
  'getHistorySpecialCostList',
  sign,
  userId,
)

export const getWaitSpecialCostIncidentList = form<Search, Rows<WaitingFeeRow>>(
  'QW_API_INC_GET_getWaitSpecialCostIncidentList',
  sign,
  userId,
)

/**
 * Takes no incidentCode, so unlike the list above it cannot be searched by order code.
 */
export const getWaitApprovalSpecialCostListBySSL = form<PageFields, Rows<WaitingFeeRow>>(
  'getWaitApprovalSpecialCostListBySSL',
  sign,
  userId,
)

export const getWaitApprovalIncListBySSL = form<PageFields, Rows<WaitingCloseRow>>(
  'getWaitApprovalIncListBySSL',
  sign,
  userId,
)

// ---- Reviewing an appointment or its change -----------------------------------------------------

interface BookingUnderReview {
  /**
   * Its approvalNum picks the description field in auditOf: 1 the coordination's, any other value
   * party A's.
   */
  incident: AppointmentReviewRecord
  changeContractClassList: ChangeContractClassNode[]
}

export const changeContractReview = form<OrderId, BookingUnderReview>(
  'changeContractReview',
  sign,
  userId,
)
export const appointmentReview = form<OrderId, BookingUnderReview>(
  'appointmentReview',
  sign,
  userId,
)

export const changeContractClassList = get<NoFields, Data<ChangeContractClassNode[]>>(
  'changeContractClassList',
)

/**
 * Takes the verdict on an appointment and on a change alike; auditOf leaves out
 * changeContractClass when isAppointment is 1.
 */
export const appointmentApprovalAudit = form<BookingAudit>('appointmentApprovalAudit', loading)

export const changeContractToConfirmList = form<Search, Rows<WaitingChangeRow>>(
  'changeContractToConfirmList',
  sign,
  userId,
)
