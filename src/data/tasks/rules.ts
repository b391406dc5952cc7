import { dateText, timeText } from '@/core/values/dates'
import { joinIds, listOf, splitIds } from '@/core/values'
import type { SysFile } from '../files/records'
import type { TaskKind } from './endpoints'
import type { Assignment, TaskUserRow, WorkRecord } from './records'

export const isBlank = (text: string): boolean => /^ *$/.test(text)

export type Person = Pick<TaskUserRow, 'id' | 'userNameCn'>

/**
 * Pairs ids and names by position, so an empty name keeps its place. A name may contain a comma:
 * the last person takes the rest, so that a save cuts nothing off.
 */
export function personsOf(ids = '', names = ''): Person[] {
  const nameList = String(names).split(',')
  return String(ids)
    .split(',')
    .map((id, index, { length }) => ({
      id,
      userNameCn: nameList.slice(index, index < length - 1 ? index + 1 : undefined).join(','),
    }))
    .filter(({ id }) => id)
}
export const joinNames = (persons: readonly Person[]): string =>
  persons.map(({ userNameCn }) => userNameCn).join(',')

/** Whether the user is one of a task's co-workers. */
export const synergyStatus = (synergyPerson: string, itCode: string): boolean =>
  splitIds(synergyPerson).includes(String(itCode))

/** The last two characters of a Chinese name, for an avatar; "" for any other name. */
export const shortName = (name = ''): string =>
  /^[\u4e00-\u9fa5]+$/.test(name) ? name.slice(-2) : ''

/** An `Assignment` as a form edits it. */
export interface AssignmentForm {
  planFinishTime: string
  responsible: Person[]
  synergy: Person[]
}

/** What tasks and sub-tasks have in common. */
export interface TaskForm extends AssignmentForm {
  title: string
  description: string
  files: SysFile[]
}

export const kindNames: Record<TaskKind, string> = { task: '任务', subTask: '子任务' }

export const assignmentFormOf = (record: Assignment): AssignmentForm => ({
  planFinishTime: record.planFinishTime ?? '',
  responsible: personsOf(record.responsiblePerson, record.responsiblePersonName),
  synergy: personsOf(record.synergyPerson, record.synergyPersonName),
})

export const assignmentOf = ({
  planFinishTime,
  responsible,
  synergy,
}: AssignmentForm): Assignment => ({
  planFinishTime,
  responsiblePerson: joinIds(responsible),
  responsiblePersonName: joinNames(responsible),
  synergyPerson: joinIds(synergy),
  synergyPersonName: joinNames(synergy),
})

export const taskFormOf = (record: WorkRecord): TaskForm => ({
  ...assignmentFormOf(record),
  title: record.title ?? '',
  description: record.description ?? '',
  files: listOf(record.sysFileList),
})

/** What a save of a task or sub-task sends. */
export const editedFieldsOf = (form: TaskForm) => ({
  title: form.title,
  description: form.description,
  ...assignmentOf(form),
  accessories: joinIds(form.files),
})
export type EditedFields = ReturnType<typeof editedFieldsOf>

/** Why an edited task or sub-task can't be saved. */
export function validateTaskEdit(
  form: Omit<TaskForm, 'files'>,
  kind: TaskKind,
): string | undefined {
  if (!form.planFinishTime) return '请选择结束时间'
  if (!form.responsible.length) return '请选择处理人'
  if (isBlank(form.title)) return `请输入${kindNames[kind]}标题`
  if (isBlank(form.description)) return `请输入${kindNames[kind]}描述`
}

export type NewTaskForm = Omit<TaskForm, 'files'> & { planStartTime: string }

export function validateNewTask(form: NewTaskForm): string | undefined {
  if (isBlank(form.title)) return '请填写标题'
  if (isBlank(form.description)) return '请填写描述'
  if (!form.responsible.length) return '请选择负责人'
  if (!form.planStartTime) return '请选择计划开始时间'
  if (!form.planFinishTime) return '请选择计划结束时间'
}

/** The earliest time of day allowed for an end time. An end without a date counts as today. */
export function earliestEndTime(planFinishTime: string, openedAt: Date): string {
  const isToday = !planFinishTime || planFinishTime.startsWith(dateText(openedAt))
  return isToday ? timeText(openedAt) : '00:00'
}
