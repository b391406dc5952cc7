import { randomUUID } from 'node:crypto'
import { Refusal } from '../../api'
import type { World } from '../../world'
import { currentOf, removeException } from '../incident/records'
import type { Incident, OrderException, StepRecord } from '../incident/records'

/** A step form that the engineer has to fill in again, or has skipped. */
export interface FormTask {
  id: string
  incident: Incident
  kind: 'rejected' | 'skipped'
  /** The activity record that holds the form's values. */
  record: StepRecord
  engineer: string
  /** 0 to be submitted, 1 waiting for review, 2 approved. */
  status: 0 | 1 | 2
  /** The latest rejection. */
  rejection?: Rejection & { time: Date }
  /** Oldest first. */
  log: { user: string; action: string; time: Date; isRejection?: boolean }[]
}

export interface Rejection {
  reviewer: string
  reason: string
  /** The names of the rejected fields. */
  fieldNames: string[]
  fileIds: string[]
}

/** The latest step form of an order that has been filled in; the one that a reviewer can reject. */
export const filledFormOf = (incident: Incident): StepRecord | undefined =>
  incident.records.findLast(({ step, values }) => step.fields && values.size)

/** The rejected form of an order that the engineer has not sent again yet. */
export const openRejectionOf = (world: World, incident: Incident): FormTask | undefined =>
  world.formTasks.find(
    (task) => task.incident === incident && task.kind === 'rejected' && task.status === 0,
  )

/** Rejects a step form: the order appears among the engineer's exceptions. */
export function rejectForm(
  world: World,
  incident: Incident,
  rejection: Rejection,
  { record = filledFormOf(incident), id = randomUUID() }: { record?: StepRecord; id?: string } = {},
): FormTask {
  if (!record) throw new Refusal('表单未配置')
  if (openRejectionOf(world, incident)) throw new Refusal('表单已经驳回')
  // A form that waits for its review is rejected again within the same task.
  const task =
    world.formTasks.find(
      (one) => one.record === record && one.kind === 'rejected' && one.status === 1,
    ) ?? addTask(world, { id, incident, kind: 'rejected', record })
  const time = new Date()
  task.status = 0
  task.rejection = { ...rejection, time }
  task.log.push({ user: rejection.reviewer, action: '驳回', time, isRejection: true })
  addException(task, '附件不合格', rejection.reason)
  return task
}

/** Notes that the form of a step was skipped and is still to be supplied. */
export function skipForm(
  world: World,
  incident: Incident,
  { record = currentOf(incident), id = randomUUID() }: { record?: StepRecord; id?: string } = {},
): FormTask {
  const task = addTask(world, { id, incident, kind: 'skipped', record })
  addException(task, '表单不合格', `“${record.step.name}”的表单尚未填写`)
  return task
}

/** Hands a task to its reviewer. */
export function submitTask(task: FormTask): void {
  task.status = 1
  task.log.push({ user: task.engineer, action: '重新提交', time: new Date() })
  removeException(task.incident, task.id)
}

function addException(task: FormTask, kind: OrderException['kind'], cause: string): void {
  task.incident.exceptions.push({ kind, cause, task: task.id, owner: task.engineer })
}

function addTask(world: World, given: Pick<FormTask, 'id' | 'incident' | 'kind' | 'record'>) {
  const task: FormTask = { ...given, engineer: given.incident.engineer, status: 0, log: [] }
  world.formTasks.push(task)
  return task
}
