/*
 * Answers the requests for a training's details and for signing in, and supplies the filters and
 * the row format that the to-do lists use as well. Both routes look the training up among those
 * assigned to the caller, so an id assigned only to others is answered like an unknown one.
 * Signing in writes to `signedIn`, which the rows read back.
 */
import * as api from '../../../src/data/learning/endpoints'
import { handle, notFound, Refusal, type Call } from '../../api'
import { chinaTimeText } from '../../time'
import { pictureUrl } from '../exams/papers'
import type { PictureSubject } from '../files/samples'
import { findCourse } from './courses'

export interface Training {
  id: string
  title: string
  picture: PictureSubject
  created: number
  /**
   * Compared with `Date.now()`, so in milliseconds.
   */
  window: { start: number; end: number }
  place?: string
  content: string
  remarks?: string
  /** The user names of those who must attend. */
  assigned: string[]
  /** The names of the other participants. */
  guests: string[]
  /**
   * User names. As a set it is unaffected by signing in twice.
   */
  signedIn: Set<string>
  courseIds: string[]
  /**
   * Refers to an entry in `world.exams`. An id that matches none is treated like having no exam.
   */
  examId?: string
}

export const trainingsOf = ({ world, user }: Call) =>
  world.learning.trainings.filter(({ assigned }) => assigned.includes(user.username))

/**
 * The end itself still belongs to the window.
 */
export const isOver = ({ window }: Training) => Date.now() > window.end

const examOf = ({ world }: Call, { examId }: Training) =>
  world.exams.find(({ id }) => id === examId)

/**
 * The row depends on the caller: `checkIn` and `isExam` describe this user's own sign-in and
 * handed-in attempt.
 */
export function trainingRowOf(call: Call, training: Training) {
  const { username } = call.user
  const { id, title, window } = training
  const exam = examOf(call, training)
  return {
    id,
    title,
    picture: pictureUrl(call, training.picture),
    createBy: '何国强',
    createDate: chinaTimeText(training.created),
    trainDate: chinaTimeText(window.start),
    endDate: chinaTimeText(window.end),
    checkIn: training.signedIn.has(username) ? '1' : '0',
    // 0 without an exam, 1 when its time is over, 2 while it can be taken.
    isExamExist: exam ? (isOver(training) ? 1 : 2) : 0,
    isExam: exam?.attempts.get(username)?.handedIn ? 1 : 0,
  }
}

function trainingOf(call: Call<{ id: string }>): Training {
  return (
    trainingsOf(call).find(({ id }) => id === call.fields.id) ?? notFound('培训不存在或未分配给您')
  )
}

export const trainingRoutes = [
  handle(api.getTrainPlanDetail, (call) => {
    const training = trainingOf(call)
    const { assigned, guests, courseIds } = training
    const row = trainingRowOf(call, training)
    const exam = examOf(call, training)
    // Accounts are turned into names here, while guests are names already and follow them. An
    // account that is not found leaves an empty place between two commas.
    const names = assigned.map((username) => call.world.accounts.find(username)?.name)
    return {
      trainPlan: {
        ...row,
        trainPlace: training.place ?? null,
        trainUserNames: [...names, ...guests].join(','),
        trainContent: training.content,
        remarks: training.remarks ?? null,
        trainCourse: courseIds.join(',') || null,
      },
      trainPlanMy: { checkIn: row.checkIn },
      currentTimeMillis: Date.now(),
      courseList: courseIds.map((id) => ({ id, title: findCourse(call.world, id).title })),
      exam: exam ? { id: exam.id, name: exam.name } : null,
      yesOrNo: !!exam?.assigned.includes(call.user.username),
    }
  }),

  handle(api.trainCheckIn, (call) => {
    const training = trainingOf(call)
    // Signing in is possible from the start to the end of the window, both included.
    if (Date.now() < training.window.start || isOver(training)) throw new Refusal('不在签到时间内')
    training.signedIn.add(call.user.username)
    return { msg: '1' }
  }),
]
