/*
 * Lists, adds, renames, archives and deletes boards and their columns, working directly on the
 * arrays in `world.tasks`. Requests that name a board or column go through `findBoard` or
 * `findColumn`, so they reach only what the caller sees. Columns point to their board by
 * `boardId`, tasks by `expansionId`, and nothing cascades by itself, so the delete branches remove
 * the dependants too.
 */
import { is } from '../../../src/core/values'
import * as api from '../../../src/data/tasks/endpoints'
import { handle } from '../../api'
import {
  checkCreator,
  findBoard,
  findColumn,
  findTeam,
  groupOf,
  newId,
  required,
  teamsOf,
} from './records'

/**
 * Makes one route per key of `api.getKanbanCount`. `groupOf` gives a board a single group for the
 * user, so a board shows up under one key at most, and under none if the user doesn't see it.
 */
export const boardRoutes = [
  ...Object.entries(api.getKanbanCount).map(([group, endpoint]) =>
    handle(endpoint, (call) => {
      const { boards, tasks, teams } = call.world.tasks
      // Archived tasks don't count. `tname` is null for a personal board, because its `teamId` ""
      // matches no team.
      const data = boards
        .filter((board) => groupOf(call, board) === group)
        .map(({ id, name, teamId }) => ({
          id,
          name,
          taskCount: tasks.filter((task) => task.expansionId === id && !task.archived).length,
          tname: teams.find((team) => team.id === teamId)?.teamName ?? null,
        }))
      return { data }
    }),
  ),

  handle(api.getAddTaskSelect, (call) => ({
    data: [
      { id: call.user.username, teamName: '个人看板' },
      ...teamsOf(call).map(({ id, teamName }) => ({ id, teamName })),
    ],
  })),

  handle(api.addKanban, (call) => {
    // `typeId` matters only for a team board, and `findTeam` then refuses a team the user isn't a
    // member of.
    const { name, type, typeId } = call.fields
    call.world.tasks.boards.push({
      id: newId(call),
      name: required(name, '看板名称'),
      createUser: call.user.username,
      teamId: is(type, api.newBoardTypes.team) ? findTeam(call, typeId).id : '',
    })
  }),

  handle(api.kanbanUpdate, (call) => {
    // `all` is the live `world.tasks` object. The delete below replaces its arrays, which works
    // only by assigning to its properties, not to destructured copies.
    const {
      world: { tasks: all },
      fields,
    } = call
    const board = findBoard(call, fields.id)
    // Renaming returns before the creator check, so it takes only that the user sees the board.
    if (is(fields.type, api.changeTypes.rename)) {
      board.name = required(fields.name, '看板名称')
      return
    }
    // Any type other than rename deletes. The check comes first, so a refusal leaves board,
    // columns and tasks in place.
    checkCreator(call, board, '看板')
    all.boards = all.boards.filter((other) => other !== board)
    all.columns = all.columns.filter(({ boardId }) => boardId !== board.id)
    // Sub-tasks and messages live inside their task and go with it.
    all.tasks = all.tasks.filter(({ expansionId }) => expansionId !== board.id)
  }),

  handle(api.getClassIfyBykanbanId, (call) => {
    const board = findBoard(call, call.fields.kanbanId)
    // `filter` returns a new array, so the sort leaves the stored order alone. With sorts 1, 2 and
    // 3 `maxSort` is "3"; a board with no columns gives null.
    const classifyList = call.world.tasks.columns
      .filter(({ boardId }) => boardId === board.id)
      .sort((one, other) => one.sort - other.sort)
    return { classifyList, maxSort: classifyList.at(-1)?.sort.toString() ?? null }
  }),

  handle(api.addClassify, (call) => {
    const { kanbanId, name, sort } = call.fields
    call.world.tasks.columns.push({
      id: newId(call),
      boardId: findBoard(call, kanbanId).id,
      name: required(name, '分类名称'),
      sort: Number(sort),
      createUser: call.user.username,
    })
  }),

  handle(api.classifyUpdateAndArchived, (call) => {
    const {
      world: { tasks: all },
      fields,
    } = call
    const column = findColumn(call, fields.id)
    if (is(fields.type, api.changeTypes.rename)) {
      column.name = required(fields.name, '分类名称')
    } else if (is(fields.type, api.changeTypes.archive)) {
      // `||=` leaves tasks archived earlier as they are, whatever their column.
      for (const task of all.tasks) task.archived ||= task.taskType === column.id
    } else {
      // Archived tasks of the column are deleted as well. The archive list looks up the column of
      // each row with `findColumn`, which would fail for one left behind.
      checkCreator(call, column, '分类')
      all.columns = all.columns.filter((other) => other !== column)
      all.tasks = all.tasks.filter(({ taskType }) => taskType !== column.id)
    }
  }),
]
