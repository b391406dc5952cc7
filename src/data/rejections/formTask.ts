import { is, joinIds, listOf } from '@/core/values'
import { invalid, type Invalid } from '@/core/values/invalid'
import type { SysFile } from '../files/records'
import { isFieldType, missingValuePrompts } from '../incident/step/activityForm'
import type { EditedField, FormTaskField, FormTaskLogEntry, IncFormTask } from './records'
import type { RejectedFormRouteParam } from './routes'

/** The editable part of a field: the tiles of an attachment field, or else its value. */
export type FieldInput = SysFile[] | Pick<FormTaskField, 'fieldValue' | 'selectValueName'>

/** Names a field in the draft. Two fields may have the same label. */
export const inputKeyOf = ({ fieldType, fieldName }: FormTaskField, index: number): string =>
  `${fieldType} ${index} ${fieldName}`

export const holdsFiles = (inputKey: string): boolean => inputKey.startsWith('attachment ')

/** An attachment field without a value has no tiles, whatever its files. */
const tilesOf = ({ fieldValue, files }: FormTaskField, columnIndex: number): SysFile[] =>
  fieldValue ? listOf(files).map((file) => ({ ...file, columnIndex })) : []

/** What the form starts with, by `inputKeyOf`. */
export const inputsOf = (fields: FormTaskField[]): Record<string, FieldInput> =>
  Object.fromEntries(
    fields.map((field, index) => [
      inputKeyOf(field, index),
      field.fieldType === 'attachment'
        ? tilesOf(field, index)
        : { fieldValue: field.fieldValue, selectValueName: field.selectValueName },
    ]),
  )

/** The fields with the user's input. An attachment field keeps its value until its tiles change. */
export const formatForm = (fields: FormTaskField[], inputs = inputsOf(fields)): EditedField[] =>
  fields.map((field, index) => {
    const input = inputs[inputKeyOf(field, index)]
    if (!Array.isArray(input)) return { ...field, ...input, uploadPictureList: [] }
    const isChanged = joinIds(input) !== joinIds(tilesOf(field, index))
    return { ...field, ...(isChanged && { fieldValue: joinIds(input) }), uploadPictureList: input }
  })

/** Asks for the first required value that is missing. The field is named by its index. */
export function validateFormTask(fields: FormTaskField[]): Invalid | undefined {
  for (const [index, { fieldType, fieldName, fieldValue = '', required }] of fields.entries()) {
    if (is(required, 1) && fieldValue === '' && isFieldType(fieldType)) {
      return invalid(String(index), `${missingValuePrompts[fieldType]} ${fieldName}`)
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
  log.map(({ currentUserName = '', typeName = '', createDate, type }, index) => ({
    title: `[${currentUserName}] ${typeName}`,
    tetInfo: createDate,
    statusCls: index === 0 ? 'normal' : (looks[type] ?? ''),
  }))
