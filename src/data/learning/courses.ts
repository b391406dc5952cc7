import { is, toCount, type OrEmpty, type Received, type ServerCode } from '@/core/values'

export const courseTypes = { article: 1, video: 2, document: 3, series: 4 } as const
export type CourseKind = keyof typeof courseTypes

export const kindOfCourse = ({ courseType }: { courseType?: ServerCode }) =>
  (Object.keys(courseTypes) as CourseKind[]).find((kind) => is(courseType, courseTypes[kind]))

/** How a title is laid over a cover. */
export interface CoverTitle {
  title?: string
  /** 2 shows it. */
  titleShow?: ServerCode
  /** 1 and 2 at the left, 3 centred, 4 at the right. */
  titlePosition?: ServerCode
}

export interface CourseRecord extends CoverTitle {
  id: string
  courseType: ServerCode
  largePicture?: string
  productLineName?: string
  channelName?: string
  /** The total time, as a text to show. */
  courseTime?: string
  hits?: ServerCode
  /** The number of learners who have it as a favourite. */
  likeNum?: ServerCode
  isLike?: ServerCode
  createBy?: string
  createDate?: string
  /** HTML. */
  about?: string
  isComment?: ServerCode
  lecturerId?: string
}

/** The learner's state of an item. */
export interface StudyItem {
  /** 0 not studied, 1 studying, 2 finished. */
  status: ServerCode
  /** Seconds. */
  studyTime: ServerCode
}

export interface CourseItem extends StudyItem {
  id: string
  fileId: string
  fileName?: string
  fileOldName?: string
  /** The seconds of study that the item requires. */
  courseTime: ServerCode
}

export interface CourseDescription {
  course: CourseRecord
  /** The id of the learner's study record of the course. */
  recordId: string
  itemList: CourseItem[]
}

export interface CourseItemDetail {
  studyItem: StudyItem
  sysFile: { servicePath: string }
  itemList: CourseItem[]
  /** Sent for documents only. */
  course?: CourseRecord
}

/** A row of the course lists, with the course's main file. */
export type CourseListRow = CourseRecord &
  Received<{ sysFile?: { videoDuration?: ServerCode; studyItem?: StudyItem } }>

export interface CommentReply {
  id: string
  /** The author, despite the name. */
  beReplyName?: string
  /** The person who is answered. */
  replyName?: string
  /** HTML. */
  content: string
  time?: string
  giveLike?: boolean | ''
  likeNum?: ServerCode
}

export type CourseComment = CommentReply & Received<{ img?: string; replyBody?: CommentReply[] }>

/** A whole percentage of at most 100. An item without a required time stays at 0. */
export function percentOf(studied: ServerCode, required: ServerCode): number {
  const seconds = toCount(required)
  return seconds > 0 ? Math.min(100, Math.round((toCount(studied) * 100) / seconds)) : 0
}

export function itemStatusText({ status, studyTime, courseTime }: CourseItem): string {
  if (is(status, 1)) return `已学${percentOf(studyTime, courseTime)}%`
  return is(status, 2) ? '已完成' : is(status, 0) ? '暂未学习' : ''
}

/** The seconds by which a learner may move in an unfinished video. */
const JUMP_LIMIT = 2

export const isJump = (position: number, accepted: number): boolean =>
  Number(Math.abs(position - accepted).toFixed(3)) > JUMP_LIMIT

export const isAtEnd = (position: number, duration: number): boolean =>
  duration - position < JUMP_LIMIT

/** The progress on a course card: the bar's fraction, the label's percentage and the status text. */
export function cardProgressOf(sysFile: OrEmpty<CourseListRow['sysFile']>) {
  const { videoDuration, studyItem } = sysFile || {}
  const { status, studyTime } = studyItem || {}
  if (is(status, 2)) return { proWidth: 1, proPersent: '100', word: '已学习' } as const
  const word = is(status, 1) ? '学习中' : '未学习'
  const duration = toCount(videoDuration)
  if (!is(status, 1) || !duration || is(studyTime, '')) {
    return { proWidth: 0, proPersent: '0', word } as const
  }
  const scaled = (factor: number) => Math.round((toCount(studyTime) * factor) / duration) / 100
  return { proWidth: scaled(100), proPersent: scaled(10_000).toFixed(2), word } as const
}

/** The title as it is written on the small cover of a course card. */
export function shortTitle(title = ''): string {
  const characters = [...title]
  return characters.length > 11 ? `${characters.slice(0, 11).join('')}...` : title
}
