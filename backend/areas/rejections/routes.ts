/*
 * Lets engineers list, open and submit form tasks, which are of kind `rejected` or `skipped`. The
 * lists select by kind, status and engineer, while the detail calls find a task by id and pair the
 * fields of its step with the recorded values. A submission is checked first, then replaces the
 * recorded values and goes on to `submitTask`.
 */
import type { PageFields } from '@/core/request/endpoint'
import * as api from '@/data/rejections/endpoints'
import type { FormTaskField, FormTaskSubmission, IncFormTask } from '@/data/rejections/records'
import { handle, notFound, page, Refusal, type AsText, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import { sysFileOf } from '../files/files'
import { nameOf } from '../incident/people'
import { placeOf, stationOf } from '../incident/stations'
import { submitTask, type FormTask } from './tasks'

export const rejectionRoutes = [
  handle(api.toRejectFormTaskDetail, (call) => ({ data: detailOf(taskOf(call), call) })),

  handle(api.toRejectFormTaskHisDetail, (call) => {
    const task = taskOf(call)
    // `toReversed` makes a copy, so the stored log keeps its order while the reply shows the last
    // entry first.
    const logList = task.log.toReversed().map(({ user, action, time, isRejection }) => ({
      currentUserName: nameOf(call, user),
      typeName: action,
      createDate: timeText(time),
      type: isRejection ? 1 : '2',
    }))
    return { data: { ...detailOf(task, call), logList } }
  }),

  handle(api.reFillConfirm, (call) => submit(call, 'rejected')),
  handle(api.complementSkipFrom, (call) => submit(call, 'skipped')),

  handle(api.selectIncFormTaskPage, (call) => listOf(call, 'rejected', [0, 1])),
  handle(api.selectIncFormTaskHisPage, (call) => listOf(call, 'rejected', [1, 2])),
  handle(api.selectIncFormSkipTaskPage, (call) => listOf(call, 'skipped', [0])),
]

function taskOf({ world, fields }: Call<{ id: string }>): FormTask {
  return world.formTasks.find(({ id }) => id === fields.id) ?? notFound('驳回任务不存在')
}

function listOf(call: Call<AsText<PageFields>>, kind: FormTask['kind'], statuses: number[]) {
  const tasks = call.world.formTasks.filter(
    (task) =>
      task.kind === kind && statuses.includes(task.status) && task.engineer === call.user.username,
  )
  // Tasks at the end of the stored list come first.
  return page(call, tasks.toReversed().map(headerOf))
}

function submit(call: Call<FormTaskSubmission>, kind: FormTask['kind']): void {
  const task = taskOf(call)
  // Each call finishes one kind of task only, so a rejected form can't be completed through the
  // call for skipped ones.
  if (task.kind !== kind) throw new Refusal('任务类型不正确')
  if (task.engineer !== call.user.username) throw new Refusal('当前任务不由您处理')
  // Only status 0 accepts a submission, which stops a second one from overwriting the values.
  if (task.status !== 0) throw new Refusal('表单已提交，请勿重复提交')
  // Goes by the fields of the step, not by those sent, so names the step doesn't know are dropped.
  const entries = (task.record.step.fields ?? []).map((field) => {
    const name = field.activityFieldName
    const sent = call.fields.formTaskFields.find(({ fieldName }) => fieldName === name)
    // Throws while the entries are still being built, so a missing or empty required value leaves
    // the recorded values untouched.
    if (field.activityFieldRequired === '1' && !sent?.fieldValue) throw new Refusal(`请填写${name}`)
    return [name, { value: sent?.fieldValue ?? '', label: sent?.selectValueName }] as const
  })
  // Replaces the whole map: an optional field that wasn't sent becomes empty and doesn't keep its
  // former value. This must come before `submitTask`, which receives the task with the new values.
  task.record.values = new Map(entries)
  submitTask(task)
}

const headerOf = ({ id, status, incident, rejection }: FormTask): Sent<IncFormTask> => ({
  id,
  status,
  incidentId: incident.id,
  incidentCode: incident.code,
  projectName: incident.project.name,
  cusUserName: incident.customer.contact,
  serviceStationName: stationOf(incident).name,
  veltraCode: stationOf(incident).code,
  serviceStationAddress: placeOf(incident).city?.text ?? null,
  rejectReson: rejection?.reason ?? null,
  rejectDate: timeText(rejection?.time),
})

function detailOf(task: FormTask, call: Call) {
  const { record, rejection, incident } = task
  const fieldValues = (record.step.fields ?? []).map((field): Sent<FormTaskField> => {
    const { activityFieldName: fieldName, activityFieldType: fieldType } = field
    // A field without a recorded value shows null for both value and label.
    const { value = null, label = null } = record.values.get(fieldName) ?? {}
    // An attachment's value is a list of file ids joined by commas: "a,b" gives the ids a and b.
    const ids = fieldType === 'attachment' ? (value ?? '').split(',') : []
    // Filters the stored files, so they appear in storage order and ids without a file are left
    // out.
    const files = call.world.files.list
      .filter(({ id }) => ids.includes(id))
      .map((file) => {
        // Marks the files named in the rejection; a task without one has none marked.
        const check = rejection?.fileIds.includes(file.id) ?? false
        return { ...sysFileOf(file, call), check, checked: check }
      })
    return {
      fieldName,
      fieldType,
      fieldValue: value,
      selectValueName: label,
      required: Number(field.activityFieldRequired),
      checked: rejection?.fieldNames.includes(fieldName) ?? false,
      projectId: incident.project.id,
      files: files.length ? files : null,
    }
  })
  return { incFormTask: headerOf(task), fieldValues }
}
