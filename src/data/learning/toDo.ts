import type { Rows } from '@/core/request/endpoint'
import { is, listOf, toCount, type Received, type ServerCode } from '@/core/values'
import type { CoverTitle } from './courses'

interface Published {
  id: string
  createBy?: string
  createDate?: string
}

export interface ToDoCourse extends Published, CoverTitle {
  picture?: string
}

export interface TrainPlan extends Published {
  title: string
  picture?: string
  trainDate?: string
  endDate?: string
  /** 1 once the engineer has signed in, else 0. */
  checkIn?: ServerCode
  isExamExist?: ServerCode
  isExam?: ServerCode
}

export interface ExamRow extends Published {
  name: string
  /** 1: only between `startTime` and `endTime`; 2: at any time. */
  isTimeLimit: ServerCode
  startTime?: string
  endTime?: string
  /** Seconds since 1970, despite the name; so are the next two. */
  startTimeMillis?: ServerCode
  endTimeMillis?: ServerCode
  examUserStartTimeMillis?: ServerCode
  /** Minutes. */
  examTime?: ServerCode
  /** The codes of `ExamUser.status`. */
  userExamStatus?: ServerCode
  isPass?: ServerCode
}

export interface AgentLists {
  courseData: Rows<ToDoCourse>
  trainData: Rows<TrainPlan>
  examData: Rows<ExamRow>
}

/** In the order of the request's `type`. */
export const toDoKinds = ['全部', '课程', '培训', '考试'] as const

export type ToDo =
  ({ kind: '课程' } & ToDoCourse) | ({ kind: '培训' } & TrainPlan) | ({ kind: '考试' } & ExamRow)

/** The page of one kind, or for type 0 the rows of all kinds as a list without further pages. */
export function toDoPageOf(lists: Partial<Received<AgentLists>>, type: number): Rows<ToDo> {
  const tagged = <Kind extends string, Row>(kind: Kind, group?: Partial<Group<Row>> | '') => {
    const { rows, total = '' } = group || {}
    return { rows: listOf(rows).map((row) => ({ ...row, kind })), total }
  }
  const groups: Rows<ToDo>[] = [
    tagged('课程', lists.courseData),
    tagged('培训', lists.trainData),
    tagged('考试', lists.examData),
  ]
  const rows = groups.flatMap((group) => group.rows)
  return groups[type - 1] ?? { rows, total: rows.length }
}

interface Group<Row> {
  rows: Row[] | ''
  total: ServerCode
}

export interface Badge {
  text: string
  tone: 'warning' | 'theme'
}

/** The badges at the top right and at the lower right of a card. */
export interface Badges {
  top?: Badge
  lower?: Badge
}

const attention = (text: string): Badge => ({ text, tone: 'warning' })
const positive = (text: string): Badge => ({ text, tone: 'theme' })

export function trainingBadges({ isExamExist, isExam, checkIn }: Partial<TrainPlan>): Badges {
  const isExamOpen = toCount(isExamExist) !== 0 && toCount(isExam) === 0
  if (isExamOpen && is(isExamExist, 1)) return { top: attention('已过期') }
  return {
    top: { 0: attention('未签入'), 1: positive('已签入') }[String(checkIn)],
    lower: isExamOpen ? positive('待考试') : undefined,
  }
}

/** `marksStarted` adds "已开始" while the exam's window is open. */
export function examBadges(exam: Partial<ExamRow>, now: number, marksStarted: boolean): Badges {
  const status = String(exam.userExamStatus)
  const start = toCount(exam.startTimeMillis) * 1000
  // A window without an end never closes.
  const end = toCount(exam.endTimeMillis) * 1000 || Infinity
  const begun = toCount(exam.examUserStartTimeMillis) * 1000
  const allowed = toCount(exam.examTime) * 60_000
  const isExpired =
    (is(exam.isTimeLimit, 1) && end < now) || (begun > 0 && allowed > 0 && begun + allowed < now)

  const result = { 1: positive('已通过'), 2: attention('未通过') }[String(exam.isPass)]
  const expired = isExpired ? positive('已过期') : undefined
  const isOpen = start > 0 && start <= now && now <= end
  const started = marksStarted && isOpen ? positive('已开始') : undefined
  const byStatus: Record<string, Badges> = {
    1: { top: attention('未考试'), lower: expired },
    2: { top: positive('考试中'), lower: expired },
    3: { lower: positive('已交卷') },
    4: { lower: positive('强制交卷') },
    5: { lower: attention('判卷中') },
    6: { top: result },
  }
  return { top: byStatus[status]?.top, lower: byStatus[status]?.lower ?? started }
}
