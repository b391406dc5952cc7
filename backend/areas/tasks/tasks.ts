/*
 * Serves tasks, their sub-tasks, messages, progress and the archive. A request is resolved by a
 * finder that applies the visibility rules, then passed through `unarchived` if it changes
 * something, and only then written to the stored object. Archived tasks can still be read through
 * the archive routes, but they are closed to edits, messages and progress. New values are built
 * and checked before they are assigned, so a refused request leaves the record as it was.
 */
import { dateTimeText } from '../../../src/core/values/dates'
import { is, splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/tasks/endpoints'
import type { Assignment } from '../../../src/data/tasks/records'
import { handle, page, Refusal, type Call } from '../../api'
import { sysFileOf } from '../files/files'
import {
  findColumn,
  findSubTask,
  findTask,
  found,
  newId,
  required,
  tasksOf,
  unarchived,
  type Task,
  type Work,
} from './records'

/**
 * Names the fields one by one, because the result is spread or assigned into stored records.
 * Passing on `fields` whole would let a request overwrite things such as `id`.
 */
const assignmentIn = ({ fields }: Call<Assignment>): Assignment => ({
  planFinishTime: fields.planFinishTime,
  responsiblePerson: fields.responsiblePerson,
  responsiblePersonName: fields.responsiblePersonName,
  synergyPerson: fields.synergyPerson,
  synergyPersonName: fields.synergyPersonName,
})

const newWork = (call: Call<Assignment>): Work => ({
  ...assignmentIn(call),
  id: newId(call),
  progress: 0,
  fileIds: [],
  messages: [],
})

/**
 * The file list is replaced, not extended, so an edit has to name the files to keep as well as the
 * new ones.
 */
const editedWork = (call: Call<Assignment & { accessories: string }>) => ({
  ...assignmentIn(call),
  fileIds: splitIds(call.fields.accessories).map((id) => call.world.files.find(id).id),
})

function taskFieldsIn(
  call: Call<Pick<Task, 'expansionId' | 'taskType' | 'title' | 'description'>>,
) {
  const { expansionId, taskType, title, description } = call.fields
  // Column and board arrive separately and must agree: column 23 sent with board 11 is refused, as
  // the column belongs to board 12. `findColumn` also makes sure that the user sees the column.
  if (findColumn(call, taskType).boardId !== expansionId) throw new Refusal('分类不属于该看板')
  return { expansionId, taskType, title: required(title, '任务标题'), description }
}

/**
 * Takes out the arrays and sends their lengths in place of sub-tasks and messages. Files are added
 * only for a detail view, by `detailOf`.
 */
const rowOf = ({ subTasks, messages, fileIds, archived, ...task }: Task) => ({
  ...task,
  count: subTasks.length,
  messageCount: messages.length,
})

const filesOf = (call: Call, { fileIds }: Work) =>
  fileIds.map((id) => sysFileOf(call.world.files.find(id), call))
const detailOf = (call: Call, task: Task) => ({
  data: { ...rowOf(task), sysFileList: filesOf(call, task) },
})

/** The task or sub-task that a message or a progress value belongs to, and its task. */
function findWork(call: Call, kind: string, id: string): { task: Task; work: Work } {
  // Any other kind is taken as a main task, for which `work` and `task` are the same object.
  if (is(kind, api.taskKinds.subTask)) {
    const { task, subTask } = findSubTask(call, id)
    return { task, work: subTask }
  }
  const task = findTask(call, id)
  return { task, work: task }
}

export const taskRoutes = [
  handle(api.getTaskByClassifyId, (call) => {
    // Looked up first, so that a column the user can't see fails instead of giving an empty page.
    const column = findColumn(call, call.fields.taskType)
    return page(
      call,
      tasksOf(call)
        .filter((task) => task.taskType === column.id && !task.archived)
        .map(rowOf),
    )
  }),

  handle(api.getTaskDetail, (call) =>
    detailOf(call, unarchived(findTask(call, call.fields.taskId))),
  ),

  handle(api.addTask, (call) => {
    const { planStartTime, reportPerson } = call.fields
    // Puts the newest task first. The argument is complete before `unshift` runs, so a refused
    // title or column stores nothing.
    call.world.tasks.tasks.unshift({
      ...newWork(call),
      ...taskFieldsIn(call),
      planStartTime,
      reportPerson,
      archived: false,
      subTasks: [],
    })
  }),

  handle(api.taskEdit, (call) => {
    // All arguments are evaluated before anything is assigned. Progress, messages, sub-tasks,
    // reporter and start time aren't among the assigned fields and keep their values.
    Object.assign(unarchived(findTask(call, call.fields.id)), taskFieldsIn(call), editedWork(call))
  }),

  handle(api.taskUpdateDelAndArchived, (call) => {
    const { tasks } = call.world.tasks
    // The finder filters into a new array but returns the stored object itself, which is why
    // `indexOf` finds it in `tasks` below.
    const task = unarchived(findTask(call, call.fields.id))
    if (is(call.fields.type, api.changeTypes.archive)) task.archived = true
    else tasks.splice(tasks.indexOf(task), 1)
  }),

  handle(api.updateField, (call) => {
    const { task, work } = findWork(call, call.fields.taskType, call.fields.id)
    const progress = Number(call.fields.value)
    // The test is on the main task even when a sub-task is updated, since only that carries
    // `archived`.
    unarchived(task)
    // Written as a negation so that NaN is refused too: "abc" becomes NaN, which fails both
    // comparisons. Fractions such as 35.5 pass.
    if (!(progress >= 0 && progress <= 100)) throw new Refusal('进度须在0到100之间')
    work.progress = progress
  }),

  handle(api.getArchiveTask, (call) => {
    const { title, expansionId } = call.fields
    // An empty title matches every task, and without `expansionId` the tasks of all visible boards
    // are searched.
    const rows = tasksOf(call)
      .filter((task) => task.archived && task.title.includes(title.trim()))
      .filter((task) => !expansionId || task.expansionId === expansionId)
      .map((task) => ({ ...rowOf(task), classifyName: findColumn(call, task.taskType).name }))
    return page(call, rows)
  }),

  handle(api.getArchiveTaskDetail, (call) => {
    // The counterpart of `getTaskDetail`: that one refuses archived tasks, this one finds nothing
    // else.
    const task = tasksOf(call).find(({ id, archived }) => archived && id === call.fields.taskId)
    return detailOf(call, found(task, '归档任务'))
  }),

  handle(api.getZTaskByTaskId, (call) => ({
    data: findTask(call, call.fields.masterTaskId).subTasks.map(({ id, name, progress }) => ({
      id,
      name,
      progress,
    })),
  })),

  handle(api.getZTaskDetail, (call) => {
    const { subTask } = findSubTask(call, call.fields.zTaskId)
    // Messages are held back here because `getMessageByTaskId` serves them by the page.
    const { messages, fileIds, ...fields } = subTask
    return { data: { ...fields, sysFileList: filesOf(call, subTask) } }
  }),

  handle(api.addZTask, (call) => {
    const { subTasks } = unarchived(findTask(call, call.fields.masterTaskId))
    // Sub-tasks are appended, so they stay in the order of their creation. The content starts
    // empty and is filled in by `zTaskEdit`.
    subTasks.push({ ...newWork(call), name: required(call.fields.name, '子任务标题'), content: '' })
  }),

  handle(api.zTaskEdit, (call) => {
    const { masterTaskId, id, name, content } = call.fields
    // Searches only the named main task, so a sub-task id paired with the wrong task is not found.
    const subTask = unarchived(findTask(call, masterTaskId)).subTasks.find((one) => one.id === id)
    Object.assign(found(subTask, '子任务'), editedWork(call), {
      name: required(name, '子任务标题'),
      content,
    })
  }),

  handle(api.zTaskUpdate, (call) => {
    const { task, subTask } = findSubTask(call, call.fields.id)
    // The array of the stored task, so the `splice` below takes effect there. Any type but rename
    // removes the sub-task.
    const { subTasks } = unarchived(task)
    if (is(call.fields.type, api.changeTypes.rename))
      subTask.name = required(call.fields.name, '子任务标题')
    else subTasks.splice(subTasks.indexOf(subTask), 1)
  }),

  handle(api.getMessageByTaskId, (call) =>
    page(
      call,
      findWork(call, call.fields.taskClassification, call.fields.masterTaskId).work.messages,
    ),
  ),

  handle(api.addMessage, (call) => {
    const { user, fields } = call
    const { task, work } = findWork(call, fields.taskClassification, fields.masterTaskId)
    unarchived(task)
    // Added at the front to keep `messages` newest first.
    work.messages.unshift({
      messagePerson: user.username,
      messagePersonName: user.name,
      createDate: dateTimeText(),
      content: required(fields.content, '留言'),
    })
  }),
]
