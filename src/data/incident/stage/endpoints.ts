import {
  form,
  get,
  loading,
  sign,
  userId,
  type Data,
  type NoFields,
  type PageFields,
  type Rows,
} from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { EngineerAddress } from '../../profile/records'
import type { OrderId } from '../order/incidentDetail'
import type { RefusalRecord, VisitRecord } from './acceptStage'
import type { AppointmentRecord } from './appointmentForm'
import type { AppointmentLogEntry } from './appointmentLog'
import type { ConfirmationRecord, EntryCertificate } from './preDispatch'
import type { ChangeContractPrefill, RescheduleNode, RescheduleRecord } from './reschedule'

// ---- Pre-dispatch -------------------------------------------------------------------------------

export const getIncEntryCertificate = form<NoFields, Data<EntryCertificate>>(
  'newModelGetIncEntryCertificate',
)

/** `engineer` is a search keyword. */
export const getIncEntryCertificateList = form<
  PageFields & { engineer: string },
  Rows<EntryCertificate>
>('getIncEntryCertificateList', sign, userId)

export const getDefaultPartAddress = form<NoFields, Data<EngineerAddress>>(
  'newModelGetIsDefaultPartEngineerAddress',
)

export const confirmKeJieDan = form<ConfirmationRecord>('confirmKeJieDan', loading)

export const newModelRefuse = form<OrderId & { refuseReason: string }>('newModelRefuse')

// ---- Acceptance, appointment and visit ----------------------------------------------------------

export const sureAcceptByEngineer = form<OrderId>('QW_API_INC_POST_sureAcceptByEngineer')

export const refuseIncByEngineer = form<RefusalRecord>('QW_API_INC_POST_refuseIncByEngineer')

export const changeAppointmentForm = form<AppointmentRecord>(
  'QW_API_INC_POST_changeAppointmentForm',
  loading,
)

export const markIncVisitStatus = form<VisitRecord>('QW_API_INC_POST_markIncVisitStatus')

// ---- Change of appointment ----------------------------------------------------------------------

export const changeContractReasonReview = get<OrderId, ChangeContractPrefill>(
  'QW_API_INC_POST_changeContractReasonReview',
)

export const changeContractReasonList = get<OrderId, Data<RescheduleNode[]>>(
  'QW_API_INC_POST_changeContractReasonList',
)

/** `isFillTime` 1: this reason requires the time of the next visit. */
export const changeContractReasonListByPro = get<
  OrderId & { changeContractReasonId: ServerCode },
  Data<{ isFillTime: ServerCode }>
>('QW_API_INC_POST_changeContractReasonListByPro')

export const changeContract = form<RescheduleRecord>('QW_API_INC_POST_changeContract')

export const queryAppointmentLog = get<
  OrderId & { projectId: string },
  Data<AppointmentLogEntry[]>
>('QW_API_INC_POST_queryAppointmentLog')

// ---- Grabbing -----------------------------------------------------------------------------------

export const grabInc = get<OrderId>('GET_GRAB_INCLIST', { path: ':incidentId' }, loading)

export const validateGrabState = form<OrderId & { grabId: string }, Data<unknown>>(
  'validateGrabState',
  sign,
  userId,
)
