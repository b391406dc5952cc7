/*
 * Describes the task centre's requests, from boards, teams and columns to tasks, sub-tasks,
 * messages and assigned tasks. Each endpoint pairs the fields it sends with the type of its
 * answer. Boards, teams, columns, tasks and sub-tasks share `Change` for renaming, deleting and
 * archiving, and tasks and sub-tasks share the message endpoints, told apart by a number from
 * `taskKinds`. The assigned tasks at the end have their own states and record types, and their
 * requests also pass `sign`.
 */
import {
  form,
  get,
  loading,
  sign,
  type Data,
  type NoFields,
  type PageFields,
  type Rows,
} from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { DictEntry } from '../dictionaries/records'
import type { SysFile } from '../files/records'
import type {
  Assignment,
  BoardOption,
  ClassifyRecord,
  KanbanRecord,
  SubTaskRecord,
  SubTaskRow,
  TaskMessageRow,
  TaskRecord,
  TaskRow,
  TaskUserRow,
  TeamRecord,
  WkTaskDetail,
  WkTaskRecord,
} from './records'

/** The `type` of a change to a board, team, column, task or sub-task. */
export const changeTypes = { rename: 0, delete: 1, archive: 2 } as const
/** What a message or a progress value belongs to. */
export const taskKinds = { task: 0, subTask: 1 } as const
/**
 * The name of a kind, not its number: a request needs `taskKinds[kind]`.
 */
export type TaskKind = keyof typeof taskKinds
/**
 * The same numbers recur with other meanings: 1 is a removal here, a deletion in `changeTypes` and
 * a sub-task in `taskKinds`. Fields typed as plain `number` accept any of them, so take the value
 * from the matching constant.
 */
export const memberChanges = { add: 0, remove: 1 } as const
export const newBoardTypes = { person: 1, team: 2 } as const

export interface Change {
  id: string
  /**
   * Derived from the values of `changeTypes`, so a new entry there is at once allowed in every
   * request that takes a `Change`.
   */
  type: (typeof changeTypes)[keyof typeof changeTypes]
  /**
   * Optional because deletions and archiving share this type. The compiler does not ask for it in
   * a rename, so the caller must remember it.
   */
  name?: string
}

/* Boards */

export const getKanbanCount = {
  person: form<NoFields, Data<KanbanRecord[]>>('QW_API_TaskCenter_Board_person'),
  team: form<NoFields, Data<KanbanRecord[]>>('QW_API_TaskCenter_Board_team'),
  other: form<NoFields, Data<KanbanRecord[]>>('QW_API_TaskCenter_Board_other'),
}
export const getAddTaskSelect = form<NoFields, Data<BoardOption[]>>(
  'QW_API_TaskCenter_Board_Add_select',
)
export const addKanban = form<{ name: string; typeId: string; type: number }>(
  'QW_API_TaskCenter_Board_Add',
  loading,
)
export const kanbanUpdate = form<Change>('QW_API_TaskCenter_Board_modify')

/* Teams and users */

export const getMyTeam = form<NoFields, Data<TeamRecord[]>>('QW_API_getMyTeam')
export const getTeamType = form<NoFields, Data<DictEntry[]>>('QW_API_TaskCenter_Board_getTeamType')
export const addTeam = form<{ teamName: string; teamType: ServerCode }>(
  'QW_API_TaskCenter_Board_addteam',
  loading,
)
export const teamUpdate = form<Change>('QW_API_teamUpdate')
export const getTeamMember = form<{ teamId: string }, Data<TaskUserRow[]>>(
  'QW_API_getTeamMember',
  loading,
)
/**
 * Adding and removing share this request; `type` decides which, and `userIds` holds the users in a
 * single string.
 */
export const teamMemberUpdate = form<{ teamId: string; userIds: string; type: number }>(
  'QW_API_teamMemberUpdate',
)

type UserSearch = PageFields & { searchText: string }
/**
 * Without a `teamId` the search is not tied to a team.
 */
export const getTaskUser = form<UserSearch & { teamId?: string }, Rows<TaskUserRow>>(
  'QW_API_TaskCenter_get_person',
)
/**
 * Here the board is required, unlike the team in `getTaskUser`.
 */
export const getTaskTeamUser = form<UserSearch & { kanbanId: string }, Rows<TaskUserRow>>(
  'QW_API_TaskCenter_getTeam_person',
)

/* Columns */

export const getClassIfyBykanbanId = form<
  { kanbanId: string },
  { classifyList: ClassifyRecord[]; maxSort: ServerCode }
>('QW_API_TaskCenter_classify')
/**
 * `sort` must be a number, but `maxSort` arrives as a `ServerCode`, which can be text. Convert it
 * before counting on, since "3" + 1 is "31".
 */
export const addClassify = form<{ kanbanId: string; name: string; sort: number }>(
  'QW_API_TaskCenter_classify_add',
  loading,
)
export const classifyUpdateAndArchived = form<Change>('QW_API_TaskCenter_classify_modify', loading)

/* Tasks */

type TaskFields = Assignment &
  Pick<TaskRecord, 'expansionId' | 'taskType' | 'title' | 'description'>

/**
 * In this request `taskType` selects the column whose tasks are listed, one page at a time.
 */
export const getTaskByClassifyId = form<PageFields & { taskType: string }, Rows<TaskRow>>(
  'QW_API_TaskCenter_subTask',
)
export const getTaskDetail = form<{ taskId: string }, Data<TaskRecord>>(
  'QW_API_TaskCenter_taskDetail',
)
/**
 * Reporter and planned start are sent only on creation; `taskEdit` has no field for them. Files go
 * the other way: a new task takes none, and `accessories` comes with an edit.
 */
export const addTask = form<
  TaskFields & { reportPerson: string; reportPersonName: string; planStartTime: string }
>('QW_API_TaskCenter_taskAdd', loading)
/** Replaces every field. `accessories` are the file ids, joined by ",". */
export const taskEdit = form<TaskFields & { id: string; accessories: string }>(
  'QW_API_TaskCenter_taskDetail_modify',
  loading,
)
export const taskUpdateDelAndArchived = form<Change>('QW_API_TaskCenter_taskDetail_delete', loading)
/** Here `taskType` is one of `taskKinds`, not a column. `updateType` 1 is the progress. */
export const updateField = form<{ taskType: number; updateType: 1; id: string; value: number }>(
  'QW_API_TaskCenter_taskStatus',
  loading,
)

/** An empty `expansionId` lists the archived tasks of all boards. */
export const getArchiveTask = form<
  PageFields & { title: string; expansionId: string },
  Rows<TaskRow>
>('QW_API_TaskCenter_classify_history')
/**
 * Archived tasks have their own detail request, but the answer has the same type as that of
 * `getTaskDetail`, so one view can show both.
 */
export const getArchiveTaskDetail = form<{ taskId: string }, Data<TaskRecord>>(
  'QW_API_TaskCenter_Archive_taskDetail',
)

/* Sub-tasks */

type SubTaskFields = Assignment & { masterTaskId: string; name: string }

export const getZTaskByTaskId = form<{ masterTaskId: string }, Data<SubTaskRow[]>>(
  'QW_API_TaskCenter_taskItem',
)
export const getZTaskDetail = form<{ zTaskId: string }, Data<SubTaskRecord>>(
  'QW_API_TaskCenter_taskItem_detail',
)
/**
 * A new sub-task has neither content nor files. Both are sent with `zTaskEdit`, which needs the id
 * of the sub-task besides that of its task.
 */
export const addZTask = form<SubTaskFields>('QW_API_TaskCenter_taskItem_add', loading)
export const zTaskEdit = form<SubTaskFields & { id: string; content: string; accessories: string }>(
  'QW_API_TaskCenter_taskItem_detail_modify',
  loading,
)
export const zTaskUpdate = form<Change>('QW_API_TaskCenter_taskItem_modify', loading)

/* Messages */

interface MessageOwner {
  /** Id of the task or sub-task. */
  masterTaskId: string
  /** One of `taskKinds`. */
  taskClassification: number
}

/**
 * The id alone does not say whether its owner is a task or a sub-task, so `taskClassification`
 * must go with it, both here and in `addMessage`.
 */
export const getMessageByTaskId = form<PageFields & MessageOwner, Rows<TaskMessageRow>>(
  'QW_API_TaskCenter_taskMsg',
)
export const addMessage = form<MessageOwner & { messagePerson: string; content: string }>(
  'QW_API_TaskCenter_add_taskMsg',
  loading,
)

/* Assigned tasks */

export const wkStatus = { open: 0, replied: 1, archived: 2 } as const
/** The answer code for an assigned task that is no longer available. */
export const wkTaskGone = 5002

/** `taskStatus` lists the wanted states, joined by ",". */
export const listMyTask = get<
  PageFields & { taskStatus: string; search?: string },
  Rows<WkTaskRecord>
>('QW_API_TaskCenter_Mymessage', sign, loading)
/**
 * The detail is the answer itself and not wrapped in `Data`, unlike that of `getTaskDetail`.
 */
export const getWkTaskDetail = get<{ taskDetailId: string }, WkTaskDetail>(
  'QW_API_TaskCenter_MymessageDetail',
  sign,
  loading,
)
/** `izDetail` 0 asks for a task's examples; for a reply's files it is the state of the reply. */
export const getTaskFiles = get<{ taskId: string; izDetail: ServerCode }, { files: SysFile[] }>(
  'QW_API_TaskCenter_showImg',
  sign,
  loading,
)
export const replyTask = form<{ id: string; replyContent: string; sysFileIds: string }>(
  'QW_API_TaskCenter_ReplyTask',
  sign,
  loading,
)
/**
 * Assigned tasks are archived by id alone, not through a `Change`, so they have no rename or
 * deletion here.
 */
export const archiveTask = form<{ id: string }>('QW_API_TaskCenter_archiveTask', sign, loading)
/**
 * Takes a single file id, whereas `replyTask` sends its files together in one string.
 */
export const delImg = form<{ fileId: string }>('QW_API_TaskCenter_deleteImg', sign, loading)
