import {
  is,
  joinIds,
  listOf,
  splitIds,
  type Always,
  type OrEmpty,
  type Received,
  type ServerCode,
} from '@/core/values'
import type { SysFile } from '../../files/records'
import type { FaultNode } from '../order/incidentDetail'

/** The form that a step asks the engineer to fill. */
export type ActivityForm = Received<{
  activityId: string
  processInstanceId: string
  activityFieldInfoList?: ActivityField[]
}>

export type FieldType = 'remarks' | 'text' | 'number' | 'date' | 'time' | 'select' | 'attachment'

/** A field of a step form. The server may send more than is listed here; all of it goes back. */
export type ActivityField = Received<{
  activityFieldName: string
  /** One of `FieldType`, or a type that this version doesn't know. */
  activityFieldType: string
  /** By type: the text, yyyy-MM-dd, yyyy-MM-dd HH:mm:ss, or values or file ids joined by ",". */
  activityFieldValue?: string
  activityFieldRequired?: ServerCode
  /** 4 marks the serial number, which must be that of the reported device. */
  activityFieldLength?: ServerCode
  /** 1: a text can be scanned, a time has no seconds. */
  activityFieldSignType?: ServerCode
  activityFieldIsVideo?: ServerCode
  /** The template of an attachment, with its extension and its address. */
  fileId?: string
  tempFileType?: string
  ossUrl?: string
  /** Help, as HTML. */
  definde?: string
  sysFileList?: SysFile[]
  selectValueName?: string
  /** The following fields are posted with the form but never come from the server. */
  activityFieldValueDate?: string
  activityFieldValueTime?: string
  uploadPictureList?: Always<SysFile[]>
}>

/** A field's text; for a choice also the `label` that is shown. */
export interface FieldText {
  value: string
  label?: string
}

/** What a field holds: a text, or the files of an attachment. */
export type FieldValue = FieldText | SysFile[]

/** By the keys of their fields. */
export type FieldValues = Record<string, FieldValue>

/** A key for each field that is stable across reloads: its name, numbered if the name repeats. */
export function fieldKeysOf(form: OrEmpty<ActivityForm>): string[] {
  const seen = new Map<string, number>()
  return fieldsIn(form).map(({ activityFieldName: name }) => {
    const count = (seen.get(name) ?? 0) + 1
    seen.set(name, count)
    return count === 1 ? name : `${name}#${count}`
  })
}

/** The values that the server has stored. */
export function valuesOf(form: OrEmpty<ActivityForm>): FieldValues {
  const keys = fieldKeysOf(form)
  return Object.fromEntries(
    fieldsIn(form).map((field, index) => [keys[index] ?? '', valueOf(field)]),
  )
}

function valueOf(field: ActivityField): FieldValue {
  const value = String(field.activityFieldValue ?? '')
  if (field.activityFieldType === 'attachment') return value ? listOf(field.sysFileList) : []
  return field.activityFieldType === 'select' ? { value, label: field.selectValueName } : { value }
}

/** The fields as they are shown, checked and posted: the server's list with the given values. */
export function fieldsOf(form: OrEmpty<ActivityForm>, values: FieldValues): ActivityField[] {
  const keys = fieldKeysOf(form)
  return fieldsIn(form).map((field, index) => fieldOf(field, values[keys[index] ?? '']))
}

/** One field with the given value; by default the stored one. */
export function fieldOf(field: ActivityField, given = valueOf(field)): ActivityField {
  if (Array.isArray(given)) return attachmentOf(field, given)
  const result: ActivityField = { ...field, uploadPictureList: [] }
  if (!isFieldType(field.activityFieldType)) return result
  const { value, label } = given
  result.activityFieldValue = value
  if (label !== undefined) result.selectValueName = label
  if (field.activityFieldType === 'time' && value) {
    result.activityFieldValueDate = value.slice(0, 10)
    result.activityFieldValueTime = value.slice(11, 16)
  }
  return result
}

function attachmentOf(field: ActivityField, files: SysFile[]): ActivityField {
  const known = splitIds(joinIds([...listOf(field.sysFileList), ...files]))
  // An id whose file is missing can't be shown, but must still be posted back.
  const unlisted = splitIds(field.activityFieldValue).filter((id) => !known.includes(id))
  return {
    ...field,
    activityFieldValue: [...unlisted, ...files.map(({ id }) => id)].join(','),
    uploadPictureList: [...files],
  }
}

/** Whether a loaded form holds the values of these fields. */
export const holdsValues = (
  form: OrEmpty<ActivityForm>,
  fields: readonly ActivityField[],
): boolean =>
  fields.every(({ activityFieldValue: value = '' }, index) =>
    is(fieldsIn(form)[index]?.activityFieldValue, value),
  )

/** What a number field keeps of typed or pasted text: a sign, digits and one decimal point. */
export const numberText = (typed: string): string =>
  /^-?\d*\.?\d*/.exec(typed.replace(/[^-\d.]/g, ''))?.[0] ?? ''

function fieldsIn(form: OrEmpty<ActivityForm>): ActivityField[] {
  return (form && form.activityFieldInfoList) || []
}

/** The start of the message for a missing value, by field type. */
export const missingValuePrompts: Record<FieldType, string> = {
  remarks: '请输入',
  text: '请输入',
  number: '请输入',
  select: '请选择',
  time: '请选择',
  date: '请选择',
  attachment: '请上传',
}

export function isFieldType(type: string): type is FieldType {
  return Object.hasOwn(missingValuePrompts, type)
}

/** The validation message of a field. `cusEquSn` is the serial number of the reported device. */
export function validateField(field: ActivityField, cusEquSn = ''): string | undefined {
  const { activityFieldName: name, activityFieldType: type, activityFieldValue: value } = field
  if (type === 'number' && value && !/\d/.test(value)) return `请输入 ${name}`
  if (!value) {
    const missing = is(field.activityFieldRequired, 1) && isFieldType(type)
    return missing ? `${missingValuePrompts[type]} ${name}` : undefined
  }
  if (type === 'time' && !field.activityFieldValueDate) return `请完整选择 ${name}日期`
  if (type === 'time' && !field.activityFieldValueTime) return `请完整选择 ${name}时间`
  if (is(field.activityFieldLength, 4) && cusEquSn && !is(value, cusEquSn)) {
    return '与报修设备不一致，请取消此工单并重新提交新的报修单，谢谢。'
  }
  return undefined
}

/** An entry of the dictionary of a select field. */
export type DictionaryEntry = Received<{
  label: string
  value: string
  children?: DictionaryEntry[]
}>

/** The value of a choice in the dictionary, from its top entry down. */
export function choiceOf(path: readonly DictionaryEntry[]): FieldText {
  return {
    value: path.map((entry) => entry.value).join(','),
    label: path.map((entry) => entry.label).join('/'),
  }
}

export interface FaultClass {
  faultId: string
  faultName: string
}

/** The nodes of the fault classification that a path of ids names, as far as it leads. */
export function faultPathOf(tree: readonly FaultNode[], ids: readonly string[]): FaultNode[] {
  const path: FaultNode[] = []
  let nodes = tree
  for (const id of ids) {
    const node = nodes.find((each) => is(each.id, id))
    if (!node) break
    path.push(node)
    nodes = listOf(node.children)
  }
  return path
}

/** The lists to choose from along a path: the top nodes, then the children of each chosen one. */
export function faultColumnsOf(
  tree: readonly FaultNode[],
  ids: readonly string[],
): (readonly FaultNode[])[] {
  const below = faultPathOf(tree, ids).map((node) => listOf(node.children))
  return [tree, ...below.filter((nodes) => nodes.length)]
}

export function faultClassOf(path: readonly FaultNode[]): FaultClass {
  return {
    faultId: joinIds(path),
    faultName: path.map((node) => node.name).join('/'),
  }
}
