/*
 * Keeps track of courses and of how far each user has studied them. A course consists of items,
 * and each item maps user names to studied seconds; every status is worked out from these seconds
 * and never stored. Opening a course gives its record id, which the detail call of an item must
 * send back. Progress reports then write the seconds that lists, statuses and the courses still to
 * do are read from.
 */
import { dateTimeText } from '../../../src/core/values/dates'
import type { CourseKind } from '../../../src/data/learning/courses'
import * as api from '../../../src/data/learning/endpoints'
import { handle, notFound, page, Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { fileUrl, pictureUrl } from '../exams/papers'
import type { StoredFile } from '../files/files'
import type { PictureSubject } from '../files/samples'
import type { Comment } from './comments'

/**
 * The numbers are used in answers and to filter the course list. The keys also decide for which
 * kinds item routes are made.
 */
const courseTypes: Record<CourseKind, number> = { article: 1, video: 2, document: 3, series: 4 }

export interface Course {
  id: string
  title: string
  kind: CourseKind
  cover: PictureSubject
  /** Lays the title over the cover. */
  titlePosition?: 1 | 2 | 3 | 4
  productLine?: string
  about: string
  /** The user name of the lecturer, who has published it. */
  lecturer: string
  created: number
  hits: number
  items: Item[]
  /** The courses to study after it. */
  nextIds: string[]
  /** The user names of those who must study it. */
  assigned: string[]
  /**
   * User names.
   */
  favourites: Set<string>
  /** Newest first. A course without the list is closed to comments. */
  comments?: Comment[]
}

export interface Item {
  file: StoredFile
  /** The required study time. */
  seconds: number
  /** The seconds studied, by user name. */
  studied: Map<string, number>
}

/**
 * The shared way to a course by id, also used for comments and favourites.
 */
export function findCourse(world: World, courseId: string): Course {
  return world.learning.courses.find(({ id }) => id === courseId) ?? notFound('课程不存在')
}

/**
 * For 60 required seconds, 0 studied gives status 0, 30 gives 1, and 60 or more gives 2. An item
 * that requires 0 seconds counts as finished from the start.
 */
function studyItemOf({ seconds, studied }: Item, username: string) {
  const studyTime = studied.get(username) ?? 0
  return { status: studyTime >= seconds ? 2 : studyTime ? 1 : 0, studyTime }
}

/** 0 not begun, 1 studying, 2 finished. */
export function courseStatusOf({ items }: Course, username: string): number {
  const states = items.map((item) => studyItemOf(item, username).status)
  // Also covers a course without items, which would otherwise count as finished, because `every`
  // is true for an empty list.
  if (!states.some(Boolean)) return 0
  // One finished item next to an untouched one still means studying.
  return states.every((status) => status === 2) ? 2 : 1
}

export function courseRecordOf(call: Call, course: Course) {
  const { id, title, about, hits, favourites, lecturer } = course
  // Shown as text below: 59 seconds stay '59秒', from 60 on the minutes are rounded, so 90 seconds
  // become '2分钟'.
  const seconds = course.items.reduce((sum, item) => sum + item.seconds, 0)
  return {
    id,
    title,
    about,
    hits,
    courseType: courseTypes[course.kind],
    largePicture: pictureUrl(call, course.cover),
    titleShow: course.titlePosition ? 2 : 1,
    titlePosition: course.titlePosition ?? null,
    productLineName: course.productLine ?? null,
    channelName: '技能学堂',
    courseTime: seconds < 60 ? `${seconds}秒` : `${Math.round(seconds / 60)}分钟`,
    likeNum: favourites.size,
    isLike: Number(favourites.has(call.user.username)),
    createBy: call.world.accounts.find(lecturer)?.name ?? null,
    createDate: dateTimeText(course.created),
    isComment: course.comments ? '1' : '0',
    lecturerId: lecturer,
  }
}

const itemListOf = ({ user }: Call, { items }: Course) =>
  items.map((item) => ({
    id: `item-${item.file.id}`,
    fileId: item.file.id,
    fileName: item.file.name,
    fileOldName: item.file.name + item.file.extension,
    courseTime: item.seconds,
    ...studyItemOf(item, user.username),
  }))

/**
 * Derived from course and user, so no record has to be stored and the check can build the same id
 * again.
 */
const recordIdOf = ({ user }: Call, { id }: Course) => `record-${id}-${user.username}`

function checkRecord(call: Call<{ recordId: string }>, course: Course): void {
  // Refuses the record id of another course as well as that of another user.
  if (call.fields.recordId !== recordIdOf(call, course)) throw new Refusal('学习记录不存在')
}

/**
 * Finds an item by the id of its file. The course must be of one of the given kinds, so an article
 * can't be opened through the route for videos.
 */
function itemOf({ world, fields }: Call<api.ItemId>, ...kinds: CourseKind[]) {
  const course = findCourse(world, fields.courseId)
  const item = course.items.find(({ file }) => file.id === fields.fileId)
  if (!item || !kinds.includes(course.kind)) throw new Refusal('课件不存在')
  return { course, item }
}

/**
 * Each kind has its own two endpoints with the same behaviour, so they are made here from one
 * pattern.
 */
const routesOfKind = (kind: CourseKind) => [
  handle(api.itemDetails[kind], (call) => {
    const { course, item } = itemOf(call, kind)
    // Only the details ask for the record id; progress reports do without it.
    checkRecord(call, course)
    return {
      studyItem: studyItemOf(item, call.user.username),
      sysFile: { servicePath: fileUrl(call, item.file.id) },
      itemList: itemListOf(call, course),
      ...(kind === 'document' && { course: courseRecordOf(call, course) }),
    }
  }),

  // A video reports its playback position, a text the seconds since its last report. A finished
  // item stays finished.
  handle(api.progressReports[kind], (call) => {
    const { item } = itemOf(call, kind)
    const { status, studyTime } = studyItemOf(item, call.user.username)
    // A position replaces the old value, a text's seconds are added to it. After 40 seconds, a
    // report of 15 gives 15 for a video but 55 for an article.
    const before = kind === 'video' || kind === 'series' ? 0 : studyTime
    // Without the status check, playing a finished video again from the beginning would set it
    // back to studying.
    if (status !== 2) item.studied.set(call.user.username, before + Number(call.fields.playTime))
  }),
]

export const courseRoutes = [
  ...(Object.keys(courseTypes) as CourseKind[]).flatMap(routesOfKind),

  handle(api.getCourseList, (call) => {
    const rows = call.world.learning.courses
      .filter(({ kind }) => courseTypes[kind] === Number(call.fields.courseType))
      .map((course) => {
        // The first item stands for the course in the list. A course without items gets `sysFile`
        // null.
        const [item] = course.items
        const sysFile = item && {
          videoDuration: item.seconds,
          studyItem: studyItemOf(item, call.user.username),
        }
        return { ...courseRecordOf(call, course), sysFile: sysFile ?? null }
      })
    return { data: page(call, rows) }
  }),

  handle(api.getCoverDetail, (call) => {
    const course = findCourse(call.world, call.fields.courseId)
    // Raised before the record is built, so the number shown includes this visit.
    course.hits += 1
    return {
      course: courseRecordOf(call, course),
      recordId: recordIdOf(call, course),
      itemList: itemListOf(call, course),
    }
  }),

  handle(api.playOver, (call) => {
    const { item } = itemOf(call, 'video', 'series')
    // Sets the full required time, so the item is finished even if the last reported position was
    // short of it.
    item.studied.set(call.user.username, item.seconds)
  }),

  handle(api.updateCourseRecord, (call) =>
    checkRecord(call, findCourse(call.world, call.fields.courseId)),
  ),

  handle(api.getCourseStatus, ({ world, user, fields }) => ({
    isShow: courseStatusOf(findCourse(world, fields.courseId), user.username) === 2,
  })),

  handle(api.getTodoCourseList, ({ world, user, fields }) => ({
    data: findCourse(world, fields.courseId)
      .nextIds.map((id) => findCourse(world, id))
      .filter((course) => courseStatusOf(course, user.username) !== 2)
      .map(({ id, title }) => ({ id, title })),
  })),
]
