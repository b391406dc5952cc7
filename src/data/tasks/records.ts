import type { OrEmpty, ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'

export interface TaskCounts {
  /** The user's own tasks. */
  myCount: ServerCode
  /** Tasks assigned to the user. */
  myWkCount: ServerCode
  /** Tasks that the user has published. */
  fbCount: ServerCode
}

/** The group in which the task centre lists a board. */
export type BoardType = 'person' | 'team' | 'other'

export interface KanbanRecord {
  id: string
  name: string
  taskCount: ServerCode
  /** Name of the team that owns the board. */
  tname: string
}

export interface TeamRecord {
  id: string
  teamName: string
  /** Number of members. */
  teamAmount: ServerCode
  /** The creator's `itCode`. */
  createUser: string
}

/** The first option stands for a personal board, each further one for a team. */
export type BoardOption = Pick<TeamRecord, 'id' | 'teamName'>

/** A column of a board. */
export interface ClassifyRecord {
  id: string
  name: string
  createUser: string
}

export interface TaskUserRow {
  /** The user's `itCode`. */
  id: string
  userNameCn: string
  email: string
  mobile: string
}

/** Who does a task or sub-task, and by when. */
export interface Assignment {
  planFinishTime: string
  responsiblePerson: string
  responsiblePersonName: string
  /** The co-workers' ids, joined by ",". */
  synergyPerson: string
  /** Their names, in the same order. */
  synergyPersonName: string
}

interface Work extends Assignment {
  id: string
  /** Per cent, possibly with decimals. */
  progress: ServerCode
  sysFileList?: OrEmpty<SysFile[]>
}

/** A task, or a sub-task with its `name` and `content` under a task's field names. */
export interface WorkRecord extends Work {
  title: string
  description: string
}

export interface TaskRecord extends WorkRecord {
  /** Id of the board. */
  expansionId: string
  /** Id of the column. */
  taskType: string
}

/** A task in a column or in the archive. */
export interface TaskRow extends Omit<TaskRecord, 'sysFileList'> {
  /** Number of sub-tasks. */
  count: ServerCode
  /** In a column only. */
  messageCount?: ServerCode
  /** In the archive only. */
  classifyName?: string
}

export interface SubTaskRecord extends Work {
  name: string
  content: string
}

export type SubTaskRow = Pick<SubTaskRecord, 'id' | 'name' | 'progress'>

export interface TaskMessageRow {
  messagePerson: string
  messagePersonName: string
  createDate: string
  content: string
}

/** An assigned task in a list. */
export interface WkTaskRecord {
  /** Id of the user's own copy of the task. */
  taskDetailId: string
  subject: string
  /** The sender. */
  userNameCn: string
  createDate: string
  content: string
  deadlineTime: string
  /** 1: the deadline has passed. */
  izOverTime: ServerCode
  taskDetailStatus: ServerCode
}

export interface WkTaskDetail {
  /** `sysFileIds` are the example files. */
  task: { id: string; subject: string; content: string; sysFileIds: string }
  /** The user's own copy, with the reply. */
  taskDetail: { id: string; taskStatus: ServerCode; replyContent: string; sysFileIds: string }
}
