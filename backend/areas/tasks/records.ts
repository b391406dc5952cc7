/*
 * Defines the stored shapes of teams, boards, columns and tasks, and the rules on who sees them.
 * Visibility starts at `teamsOf` and `groupOf`; `boardsOf`, `tasksOf` and the finders build on
 * these, so a change there reaches nearly every task route. The finders hand out the stored
 * objects themselves, which the routes then change in place.
 */
import { splitIds } from '../../../src/core/values'
import type { Assignment, TaskMessageRow } from '../../../src/data/tasks/records'
import { notFound, Refusal, type Call } from '../../api'

export interface Team {
  id: string
  teamName: string
  teamType: string
  createUser: string
  members: string[]
}

export interface Board {
  id: string
  name: string
  createUser: string
  /** "" for a personal board. */
  teamId: string
}

export interface Column {
  id: string
  boardId: string
  name: string
  sort: number
  createUser: string
}

/**
 * What tasks and sub-tasks share, so that progress, files and messages can be handled alike for
 * both.
 */
export interface Work extends Assignment {
  id: string
  progress: number
  fileIds: string[]
  /** Newest first. */
  messages: TaskMessageRow[]
}

export interface SubTask extends Work {
  name: string
  content: string
}

export interface Task extends Work {
  /**
   * The id of the board. It must be the board of the column named by `taskType`.
   */
  expansionId: string
  taskType: string
  title: string
  description: string
  planStartTime: string
  reportPerson: string
  /**
   * Kept on the task alone: a sub-task counts as archived when its task is.
   */
  archived: boolean
  subTasks: SubTask[]
}

/** An assigned task. `id` is that of the receiver's copy. */
export interface AssignedTask {
  id: string
  taskId: string
  receiver: string
  senderName: string
  subject: string
  content: string
  createDate: string
  deadlineTime: string
  exampleIds: string[]
  status: number
  replyContent: string
  replyFileIds: string[]
  /** The sender has withdrawn it. It stays listed until the receiver has been told. */
  withdrawn?: boolean
}

export interface TaskWorld {
  teams: Team[]
  boards: Board[]
  columns: Column[]
  tasks: Task[]
  assigned: AssignedTask[]
  /**
   * The last number given out. Teams, boards, columns, tasks and sub-tasks draw on the same
   * counter, so their new ids never coincide.
   */
  lastId: number
}

/**
 * Counts up before reading: a `lastId` of 1000 gives "1001".
 */
export const newId = ({ world }: Call) => String(++world.tasks.lastId)

export const found = <Item>(item: Item | undefined, name: string): Item =>
  item ?? notFound(`${name}不存在或已被删除`)

/**
 * Text of nothing but spaces is refused, but accepted text is returned untrimmed.
 */
export function required(text: string, name: string): string {
  if (!text.trim()) throw new Refusal(`${name}不能为空`)
  return text
}

export function checkCreator({ user }: Call, { createUser }: { createUser: string }, name: string) {
  if (createUser !== user.username) throw new Refusal(`只有创建人可以删除${name}`)
}

/**
 * Compares whole usernames after splitting, so one username that is part of another doesn't match.
 */
export const worksOn = ({ user }: Call, work: Assignment) =>
  [work.responsiblePerson, ...splitIds(work.synergyPerson)].includes(user.username)

export const teamsOf = ({ world, user }: Call) =>
  world.tasks.teams.filter(({ members }) => members.includes(user.username))

/**
 * The group in which the user sees a board, if any. "other" is somebody else's board on which the
 * user has a task.
 */
export function groupOf(call: Call, board: Board) {
  // The order decides. The user's own personal board stays "person" even if they have tasks on it,
  // and a team's board is "team" for its members, whoever created it. In the seed data, "engineer"
  // gets board 11 as "person", 12 and 13 as "team", and 14 as "other" through task 105.
  if (!board.teamId && board.createUser === call.user.username) return 'person'
  if (teamsOf(call).some(({ id }) => id === board.teamId)) return 'team'
  // Archived tasks and sub-tasks count here too, so a single sub-task is enough to make the whole
  // board visible.
  const tasks = call.world.tasks.tasks.filter(({ expansionId }) => expansionId === board.id)
  if (tasks.some((task) => [task, ...task.subTasks].some((work) => worksOn(call, work))))
    return 'other'
}

/**
 * `groupOf` returns undefined for a board the user has no link to, which drops it here.
 */
const boardsOf = (call: Call) => call.world.tasks.boards.filter((board) => groupOf(call, board))
const seesBoard = (call: Call, boardId: string) => boardsOf(call).some(({ id }) => id === boardId)

/** All tasks on the user's boards, archived ones included. */
export const tasksOf = (call: Call) =>
  call.world.tasks.tasks.filter(({ expansionId }) => seesBoard(call, expansionId))

/**
 * A team the user doesn't belong to gives the same answer as one that doesn't exist.
 */
export const findTeam = (call: Call, id: string) =>
  found(
    teamsOf(call).find((team) => team.id === id),
    '团队',
  )
export const findBoard = (call: Call, id: string) =>
  found(
    boardsOf(call).find((board) => board.id === id),
    '看板',
  )
export const findColumn = (call: Call, id: string) =>
  found(
    call.world.tasks.columns.find((column) => column.id === id && seesBoard(call, column.boardId)),
    '分类',
  )
export const findTask = (call: Call, id: string) =>
  found(
    tasksOf(call).find((task) => task.id === id),
    '任务',
  )

/**
 * Returns the task along with the sub-task, because callers need it to test `archived` and to
 * remove the sub-task from its array.
 */
export function findSubTask(call: Call, id: string) {
  const all = tasksOf(call).flatMap((task) => task.subTasks.map((subTask) => ({ task, subTask })))
  return found(
    all.find(({ subTask }) => subTask.id === id),
    '子任务',
  )
}

/**
 * Returns the task, so that it can wrap a lookup in front of a change.
 */
export function unarchived(task: Task): Task {
  if (task.archived) throw new Refusal('任务已归档')
  return task
}
