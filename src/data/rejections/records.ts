import type { ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'

/** A rejected or skipped step form. Fields that are not listed go back with the submission too. */
export interface IncFormTask {
  id: string
  /** 0 to be submitted, 1 waiting for review, 2 approved. */
  status: ServerCode
  incidentId: string
  incidentCode: string
  projectName: string
  cusUserName: string
  serviceStationName: string
  veltraCode: string
  serviceStationAddress: string
  rejectReson: string
  rejectDate?: string
}

export interface FormTaskFile extends SysFile {
  /** Shown as a corner mark on the read-only page. */
  checked?: boolean | ServerCode
}

export interface FormTaskField {
  fieldName: string
  /** One of `FieldType`, or a type that this version doesn't know. */
  fieldType: string
  /** By type: the text, yyyy-MM-dd, yyyy-MM-dd HH:mm, or values or file ids joined by ",". */
  fieldValue?: string
  /** The labels of a select value, joined by "/". */
  selectValueName?: string
  required?: ServerCode
  /** The reviewer rejected the field. */
  checked?: boolean | ServerCode
  projectId: string
  files?: FormTaskFile[] | ''
}

/** A field on the form and in the submission. */
export interface EditedField extends FormTaskField {
  /** The tiles of an attachment field. */
  uploadPictureList: (SysFile & { columnIndex?: number })[]
}

export interface FormTaskLogEntry {
  currentUserName: string
  typeName: string
  createDate: string
  /** 1 a rejection, 2 a completed step. */
  type: ServerCode
}

export interface FormTaskDetail {
  incFormTask: IncFormTask
  fieldValues: FormTaskField[]
}

export interface FormTaskSubmission extends IncFormTask {
  formTaskFields: EditedField[]
}
