import { listOf, type Received } from '@/core/values'
import type { SysFile } from '../files/records'
import type { OrderId } from '../incident/order/incidentDetail'

/* A reviewer rejects fields or files of a step form. */

/** A filled-in field. The server may send more than is listed here; all of it goes back. */
export type RejectableField = Received<{
  id: string
  type: string
  fieldName: string
  fieldValue?: string
  selectValueName?: string
  files?: SysFile[]
}>

/** A step form as it is offered for rejection. */
export type FormRejectTask = Received<{
  /** The header of the task. It is posted back unchanged. */
  formTask: Partial<OrderId>
  activityName: string
  fieldValues: RejectableField[]
}>

export interface RejectionRecord extends Partial<OrderId> {
  formTaskFields: (RejectableField & { checked: boolean; fieldType: string; formId: string })[]
  /** Spelled so by the server. */
  rejectReson: string
  remarks: ''
}

/** What the reviewer has ticked: fields, or the files of a field that has some. */
export type Ticks = readonly string[]

/** Names a field, or one of its files, also across loads of the task. */
export const tickOf = ({ id, fieldName }: RejectableField, file?: SysFile): string =>
  [id, fieldName, file?.id].join(' ')

export function isRejected(field: RejectableField, ticks: Ticks): boolean {
  return [undefined, ...listOf(field.files)].some((file) => ticks.includes(tickOf(field, file)))
}

export function validateRejection(task: FormRejectTask, reason: string): string | undefined {
  if (!reason.trim()) return '请填写驳回原因'
  return listOf(task.fieldValues).length ? undefined : '表单未配置'
}

export function rejectionBody(task: FormRejectTask, ticks: Ticks, reason: string): RejectionRecord {
  return {
    ...(task.formTask || {}),
    formTaskFields: listOf(task.fieldValues).map((field) => ({
      ...field,
      files:
        field.files &&
        field.files.map((file) => ({ ...file, check: ticks.includes(tickOf(field, file)) })),
      checked: isRejected(field, ticks),
      fieldType: field.type,
      formId: field.id,
    })),
    rejectReson: reason,
    remarks: '',
  }
}
