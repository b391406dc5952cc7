/*
 * Declares the typed requests around rejected step forms: paged lists of tasks, the detail of one
 * task, sending a filled-in form, and a reviewer's rejection.
 */
import { form, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, PageFields, Rows } from '@/core/request/endpoint'
import type { FormTaskDetail, FormTaskLogEntry, FormTaskSubmission, IncFormTask } from './records'
import type { OrderId } from '../incident/order/incidentDetail'
import type { FormRejectTask, RejectionRecord } from './rejectForm'

export const toRejectFormTaskDetail = form<{ id: string }, Data<FormTaskDetail>>(
  'toRejectFormTaskDetail',
)

/**
 * Answers like `toRejectFormTaskDetail` plus the log. `logStepsOf` marks the entry at index 0 as
 * the newest, so the list has to keep the newest entry first.
 */
export const toRejectFormTaskHisDetail = form<
  { id: string },
  Data<FormTaskDetail & { logList: FormTaskLogEntry[] }>
>('toRejectFormTaskHisDetail')

/** Sends a rejected form for review again. */
export const reFillConfirm = json<FormTaskSubmission>('reFillConfirm', loading)

/** Supplies a form that was skipped. */
export const complementSkipFrom = json<FormTaskSubmission>('complementSkipFrom', loading)

export const selectIncFormTaskPage = form<PageFields, Rows<IncFormTask>>(
  'selectIncFormTaskPage',
  sign,
  userId,
)

export const selectIncFormTaskHisPage = form<PageFields, Rows<IncFormTask>>(
  'selectIncFormTaskHisPage',
  sign,
  userId,
)

/**
 * Unlike the two lists above, this one also requires an `incidentCode` beside the page fields.
 */
export const selectIncFormSkipTaskPage = form<
  PageFields & { incidentCode: string },
  Rows<IncFormTask>
>('selectIncFormSkipTaskPage', sign, userId)

// A reviewer rejects a step form from the detail screen.
export const toRejectFormTask = form<OrderId, Data<FormRejectTask>>('toRejectFormTask')
/**
 * `rejectionBody` builds this body from the task that `toRejectFormTask` loads, copying its
 * header, so the load has to come first.
 */
export const saveIncFormTask = json<RejectionRecord>('saveIncFormTask', loading)
