import { is, joinIds, listOf } from '@/core/values'
import type { SysFile } from '../files/records'
import { isFieldType, missingValuePrompts } from '../incident/step/activityForm'
import type { EditedField, FormTaskField, FormTaskLogEntry, IncFormTask } from './records'
import type { RejectedFormRouteParam } from './routes'

/** Gives each field its tiles. An attachment field without a value has none, whatever its files. */
export const formatForm = (fields: FormTaskField[]): EditedField[] =>
  fields.map((field, columnIndex) => ({
    ...field,
    uploadPictureList:
      field.fieldType === 'attachment' && field.fieldValue
        ? listOf(field.files).map((file) => ({ ...file, columnIndex }))
        : [],
  }))

/** The change of an attachment field that now shows these tiles. */
export const tilesChange = (tiles: SysFile[]): Partial<EditedField> => ({
  uploadPictureList: tiles,
  fieldValue: joinIds(tiles),
})

/** Asks for the first required value that is missing. */
export function validateFormTask(fields: FormTaskField[]): string | undefined {
  for (const { fieldType, fieldName, fieldValue = '', required } of fields) {
    if (is(required, 1) && fieldValue === '' && isFieldType(fieldType)) {
      return `${missingValuePrompts[fieldType]} ${fieldName}`
    }
  }
  return undefined
}

/** The value of a field on the read-only pages. */
export function shownValueOf({ fieldType, fieldValue, selectValueName }: FormTaskField): string {
  if (fieldType === 'select' || fieldType === 'attachment') return selectValueName ?? ''
  return isFieldType(fieldType) ? (fieldValue ?? '') : ''
}

/** A task that waits for its review opens read-only. */
export const taskRouteOf = ({ id, status }: IncFormTask): RejectedFormRouteParam => ({
  isUpLoad: !is(status, 1),
  urlData: id,
})

export interface LogStep {
  title: string
  tetInfo: string
  /** "normal" is the newest entry, "bohui" a rejection, "finish" a completed step. */
  statusCls: 'normal' | 'bohui' | 'finish' | ''
}

const looks: Partial<Record<string, LogStep['statusCls']>> = { 1: 'bohui', 2: 'finish' }

export const logStepsOf = (log: FormTaskLogEntry[]): LogStep[] =>
  log.map(({ currentUserName, typeName, createDate, type }, index) => ({
    title: `[${currentUserName}] ${typeName}`,
    tetInfo: createDate,
    statusCls: index === 0 ? 'normal' : (looks[type] ?? ''),
  }))
