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
  /** The following go back with the form but never come from the server. */
  activityFieldValueDate?: string
  activityFieldValueTime?: string
  uploadPictureList?: Always<SysFile[]>
}>

/**
 * The user's edit of a field. It holds no copy of the field, so changes from the server still show.
 * `label` is the text of a choice.
 */
export type FieldEdit =
  { value: string; label?: string } | { added: readonly SysFile[]; removed: readonly string[] }

/** Edits by the keys of their fields. */
export type FieldEdits = ReadonlyMap<string, FieldEdit>

/** A key for each field that is stable across reloads: its name, numbered if the name repeats. */
export function fieldKeysOf(form: OrEmpty<ActivityForm>): string[] {
  const seen = new Map<string, number>()
  return fieldsIn(form).map(({ activityFieldName: name }) => {
    const count = (seen.get(name) ?? 0) + 1
    seen.set(name, count)
    return count === 1 ? name : `${name}#${count}`
  })
}

/** The fields as they are shown, checked and posted: the server's list with the edits over it. */
export function fieldsOf(form: OrEmpty<ActivityForm>, edits: FieldEdits): ActivityField[] {
  const keys = fieldKeysOf(form)
  return fieldsIn(form).map((field, index) => fieldOf(field, edits.get(keys[index] ?? '')))
}

/** One field with its edit over it. */
export function fieldOf(field: ActivityField, edit?: FieldEdit): ActivityField {
  if (field.activityFieldType === 'attachment') {
    return attachmentOf(field, edit && 'added' in edit ? edit : undefined)
  }
  const result = { ...field, uploadPictureList: [] }
  if (edit && 'value' in edit) {
    result.activityFieldValue = edit.value
    if (edit.label !== undefined) result.selectValueName = edit.label
  }
  if (field.activityFieldType === 'time' && result.activityFieldValue) {
    result.activityFieldValueDate = result.activityFieldValue.slice(0, 10)
    result.activityFieldValueTime = result.activityFieldValue.slice(11, 16)
  }
  return result
}

function attachmentOf(
  field: ActivityField,
  edit: Extract<FieldEdit, { added: unknown }> | undefined,
): ActivityField {
  const ids = splitIds(field.activityFieldValue)
  const stored = (ids.length && field.sysFileList) || []
  if (!edit) return { ...field, uploadPictureList: [...stored] }
  const known = new Set(stored.map((file) => file.id))
  const files = [...stored, ...edit.added.filter((file) => !known.has(file.id))]
  // An id without its file can't be shown, but it must not get lost either.
  const unlisted = ids.filter((id) => !files.some((file) => file.id === id))
  const kept = (id: string) => !edit.removed.includes(id)
  return {
    ...field,
    activityFieldValue: [...unlisted, ...files.map((file) => file.id)].filter(kept).join(','),
    uploadPictureList: files.filter((file) => kept(file.id)),
  }
}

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
  if (!value) {
    const missing = is(field.activityFieldRequired, 1) && isFieldType(type)
    return missing ? `${missingValuePrompts[type]} ${name}` : undefined
  }
  if (type === 'time' && !field.activityFieldValueDate) return `请完整选择 ${name}日期`
  if (type === 'time' && !field.activityFieldValueTime) return `请完整选择 ${name}时间`
  if (is(field.activityFieldLength, 4) && cusEquSn && value !== cusEquSn) {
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

/** The edit that a choice in the dictionary makes, from its top entry down. */
export function choiceOf(path: readonly DictionaryEntry[]): FieldEdit {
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
    const node = nodes.find((each) => each.id === id)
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
