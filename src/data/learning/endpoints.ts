/*
 * Declares the server calls for courses, their comments and rewards, and for to-do lists,
 * trainings and broadcasts. A course opens with `getCoverDetail`, whose `recordId` and item list
 * supply the ids that `itemDetails` needs. While an item is studied, `progressReports` and
 * `updateCourseRecord` report on it, and `playOver` reports its end. The calls for items are
 * tables keyed by `CourseKind`, so a caller picks the endpoint by the kind of course.
 */
import type { ApiPathKey } from '@/core/request/apiPaths'
import { form, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { CourseComment, CourseDescription, CourseItemDetail } from './courses'
import type { CourseKind, CourseListRow } from './courses'
import type { AgentLists, ExamRow, TrainPlan } from './toDo'
import type { LiveRow, PlanSummary, TrainPlanDetail } from './trainings'

/**
 * Passed by the votes, the to-do lists and the exam list where other calls pass `userId`.
 */
const username = { user: 'username' }

// ---- Courses ------------------------------------------------------------------------------------

export interface CourseId {
  courseId: string
}

export interface ItemId extends CourseId {
  fileId: string
}

/**
 * `recordId` is the learner's study record from `CourseDescription`, not the id of the course or
 * of the file.
 */
export interface StudyParam extends ItemId {
  recordId: string
}

export const getCourseList = form<PageFields & { courseType: number }, Data<Rows<CourseListRow>>>(
  'QW_API_INC_STUDY',
  sign,
  userId,
)

export const getCoverDetail = form<CourseId, CourseDescription>('kv_api_get_course_coverDetail')

/**
 * Fixes the request and answer types once, so the entries below differ only in their key and in
 * `loading`.
 */
const detail = form<StudyParam, CourseItemDetail>
/**
 * `satisfies` makes a new course kind a compile error until it has an entry here, and in
 * `progressReports` likewise.
 */
export const itemDetails = {
  article: detail('kv_api_article_detail'),
  video: detail('kv_api_video_detail', loading),
  document: detail('kv_api_document_detail', loading),
  series: detail('kv_api_seriesVideo_detail', loading),
} satisfies Record<CourseKind, unknown>

/** `playTime` is the position in a video, and otherwise the seconds since the last report. */
const progress = form<ItemId & { playTime: number }>
/**
 * `updataCourseSatus` picks the entry by kind and cuts the time to whole seconds before it sends
 * it.
 */
export const progressReports = {
  article: progress('kv_api_article_updateProgress'),
  video: progress('kv_api_video_updateProgress'),
  document: progress('kv_api_document_updateProgress'),
  series: progress('kv_api_seriesVideo_updateProgress'),
} satisfies Record<CourseKind, unknown>

/**
 * The field `playOver` is required but typed as empty: the ids alone say which item has ended.
 */
export const playOver = form<ItemId & { playOver: '' }>('kv_api_course_playover')

/** The heartbeat of a study record. */
export const updateCourseRecord = form<CourseId & { recordId: string }>('kv_api_updateCourseRecord')

/** `isShow`: the course is finished. */
export const getCourseStatus = form<CourseId, { isShow: boolean }>('QW_API_get_courseStatus')

export const getTodoExamList = form<CourseId, Data<{ id: string; name: string }[]>>(
  'kv_api_course_getTodoExamList',
)
export const getTodoCourseList = form<CourseId, Data<{ id: string; title: string }[]>>(
  'kv_api_course_getTodoCourseList',
)

// ---- Comments, votes and rewards ----------------------------------------------------------------

export const getCourseMessageList = form<
  PageFields & { trainCourseId: string },
  Rows<CourseComment>
>('QW_API_getCourseMessageList')

/**
 * Serves both new comments and replies, told apart by `replyType`. The reply fields are required
 * in either case, so a plain comment has to fill them too.
 */
export const setCourseMessage = form<{
  trainCourseId: string
  message: string
  replyType: 'comment' | 'reply'
  status: '1'
  replyId: string
  replyName: string
}>('QW_API_setCourseMessage')

/** Toggles a course's favourite mark (type 1) or a comment's like (type 3). */
export const setVoteLog = form<{ topicId: string; type: '1' | '3' }, { totalCount: ServerCode }>(
  'QW_API_setVoteLog',
  username,
)

/** `score` is the learner's own credits. */
export const getMaxGiveScore = form<CourseId, { maxGiveScore: ServerCode; score: ServerCode }>(
  'QW_API_GET_USER_integral',
)
export const saveUserScore = form<CourseId & { score: number; receiveId: string }>(
  'QW_API_GIVEN_integral',
)

// ---- To-do lists, trainings and broadcasts ------------------------------------------------------

/** `type` is an index of `toDoKinds`. */
const toDoList = (key: ApiPathKey) =>
  form<PageFields & { type: number }, Data<AgentLists>>(key, sign, username)
export const getMyAgent = toDoList('QW_API_getMyAgent')
export const getMyProgress = toDoList('QW_API_getMyProgress')
export const getMyCompleted = toDoList('QW_API_getMyCompleted')

export const getMyPlanList = form<NoFields, Data<PlanSummary>>('QW_API_getMyPlanList')

export const getMyTrainPlanList = form<
  { selectDate: string },
  Data<{ trainPlanUserList: Rows<TrainPlan> }>
>('QW_API_getMyTrainPlanListByDate')

/**
 * There is no page number, so `pageSize` has to be large enough for all exams of the date.
 */
export const getMyExamList = form<
  { selectDate: string; pageSize: number },
  Data<{ examUserList: Rows<ExamRow> }>
>('QW_API_getMyExamList', sign, username)

export const getTrainPlanDetail = form<{ id: string }, TrainPlanDetail>('QW_API_getTrainPlanDetail')

/** Has succeeded when `msg` is "1". */
export const trainCheckIn = form<{ id: string }>('QW_API_getTrainPlanCheckIn')

/**
 * The user's id goes into the address through the `:userId` placeholder, so the caller has to pass
 * it.
 */
export const getMyLiveList = form<{ userId: string }, Data<{ liveList: LiveRow[] }>>(
  'QW_API_LIVE_LIST',
  { path: '?userId=:userId' },
)
