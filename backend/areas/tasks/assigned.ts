/*
 * Lets a user list, read, answer and archive the tasks assigned to them. A task moves from open to
 * replied to archived, and each step refuses any other starting status. Requests for a single task
 * go through findAssigned, which limits them to the receiver and drops a withdrawn task.
 */
import { dateTimeText } from '../../../src/core/values/dates'
import { is, splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/tasks/endpoints'
import { handle, page, Refusal, type Call } from '../../api'
import { sysFileOf } from '../files/files'
import { found, type AssignedTask } from './records'

const { open, replied, archived } = api.wkStatus

export const assignedTo = ({ world, user }: Call) =>
  world.tasks.assigned.filter(({ receiver }) => receiver === user.username)

/**
 * A withdrawn task stays in the list until it is first opened; then it is removed and the request
 * refused. An unknown id removes nothing and gets the same refusal.
 */
function findAssigned(call: Call, id: string): AssignedTask {
  const task = assignedTo(call).find((one) => one.id === id)
  if (task && !task.withdrawn) return task
  call.world.tasks.assigned = call.world.tasks.assigned.filter((other) => other !== task)
  throw new Refusal('该任务已被撤回', api.wkTaskGone)
}

export const assignedRoutes = [
  handle(api.listMyTask, (call) => {
    const { taskStatus, search } = call.fields
    // taskStatus may name several statuses, and the search text is trimmed and matched within the
    // subject. Only an open task can be overdue, so a late one stops being marked once it is
    // answered.
    const rows = assignedTo(call)
      .filter(
        ({ status, subject }) =>
          splitIds(taskStatus).includes(String(status)) && subject.includes(search.trim()),
      )
      .map(({ id, subject, senderName, createDate, content, deadlineTime, status }) => ({
        taskDetailId: id,
        subject,
        userNameCn: senderName,
        createDate,
        content,
        deadlineTime,
        izOverTime: status === open && deadlineTime < dateTimeText() ? '1' : '0',
        taskDetailStatus: status,
      }))
    return page(call, rows)
  }),

  handle(api.getWkTaskDetail, (call) => {
    const { id, taskId, subject, content, exampleIds, status, replyContent, replyFileIds } =
      findAssigned(call, call.fields.taskDetailId)
    return {
      task: { id: taskId, subject, content, sysFileIds: exampleIds.join(',') || null },
      taskDetail: {
        id,
        taskStatus: String(status),
        replyContent: replyContent || null,
        sysFileIds: replyFileIds.join(',') || null,
      },
    }
  }),

  handle(api.getTaskFiles, (call) => {
    const { taskId, izDetail } = call.fields
    // The meaning of taskId depends on izDetail: with 0 it is the id of the task itself and gives
    // the example files, otherwise it is the id of the user's assignment and gives the reply's
    // files.
    const ids = is(izDetail, 0)
      ? found(
          assignedTo(call).find((task) => task.taskId === taskId),
          '任务',
        ).exampleIds
      : findAssigned(call, taskId).replyFileIds
    return { files: ids.map((id) => sysFileOf(call.world.files.find(id), call)) }
  }),

  handle(api.replyTask, (call) => {
    const { id, replyContent, sysFileIds } = call.fields
    const task = findAssigned(call, id)
    if (task.status !== open) throw new Refusal('该任务已回复')
    // Every file is looked up before the task changes, so an unknown id leaves it open and without
    // a reply.
    const replyFileIds = splitIds(sysFileIds).map((fileId) => call.world.files.find(fileId).id)
    Object.assign(task, { status: replied, replyContent, replyFileIds })
  }),

  handle(api.archiveTask, (call) => {
    const task = findAssigned(call, call.fields.id)
    if (task.status !== replied) throw new Refusal('只有已回复的任务可以归档')
    task.status = archived
  }),

  handle(api.delImg, ({ world, fields }) => {
    const file = world.files.find(fields.fileId)
    // Looks through the replies of all receivers, not just the current user's.
    const isSubmitted = world.tasks.assigned.some(({ replyFileIds }) =>
      replyFileIds.includes(file.id),
    )
    // Only a file attached under WK that isn't part of a sent reply may go, so the file ids in
    // replies stay valid.
    if (file.link?.moduleName !== 'WK' || isSubmitted) throw new Refusal('该文件不能删除')
    world.files.list.splice(world.files.list.indexOf(file), 1)
  }),
]
