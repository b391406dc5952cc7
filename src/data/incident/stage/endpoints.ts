import { form, get, loading, sign, userId, type Data } from '@/core/endpoint'
import type { OrderId } from '../order/incidentDetail'
import type { RefusalRecord, VisitRecord } from './acceptStage'
import type { AppointmentRecord } from './appointmentForm'

// ---- Pre-dispatch -------------------------------------------------------------------------------

export const confirmKeJieDan = form<OrderId>('confirmKeJieDan', loading)

export const newModelRefuse = form<OrderId & { refuseReason: string }>('newModelRefuse')

// ---- Acceptance, appointment and visit ----------------------------------------------------------

export const sureAcceptByEngineer = form<OrderId>('QW_API_INC_POST_sureAcceptByEngineer')

export const refuseIncByEngineer = form<RefusalRecord>('QW_API_INC_POST_refuseIncByEngineer')

export const changeAppointmentForm = form<AppointmentRecord>(
  'QW_API_INC_POST_changeAppointmentForm',
  loading,
)

export const markIncVisitStatus = form<VisitRecord>('QW_API_INC_POST_markIncVisitStatus')

// ---- Grabbing -----------------------------------------------------------------------------------

export const grabInc = get<OrderId>('GET_GRAB_INCLIST', { path: ':incidentId' }, loading)

export const validateGrabState = form<OrderId & { grabId: string }, Data<unknown>>(
  'validateGrabState',
  sign,
  userId,
)
