/*
 * Sorts one user's courses, trainings and exams in two ways: by stage for the three to-do lists,
 * and by China calendar day for the calendar and the home counts. The day views all go through
 * `daysOf`, which is what keeps a calendar mark equal to the length of the list behind it. Exams
 * that are handed in drop out of the day views, while the stage lists start from all the user's
 * exams.
 */
import { dateFromToday, dateText } from '../../../src/core/values/dates'
import * as api from '../../../src/data/learning/endpoints'
import { handle, page, type Call } from '../../api'
import { chinaDateText, chinaDayStart, chinaTimeText, DAY } from '../../time'
import { examInfoOf, examsOf, resultOf, type Exam } from '../exams/exams'
import { courseRecordOf, courseStatusOf } from './courses'
import { isOver, trainingRowOf, trainingsOf, type Training } from './trainings'

/* The to-do lists, the calendar and the home tab's counts: views of courses, trainings and exams. */

/** Each list's index is the stage of its rows: 0 to do, 1 under way, 2 completed. */
const lists = [api.getMyAgent, api.getMyProgress, api.getMyCompleted]

/**
 * The end of the window decides first, so a training that is over counts as completed even for
 * someone who never signed in. Before that, signing in moves it from 0 to 1.
 */
const trainingStage = (training: Training, username: string) =>
  isOver(training) ? 2 : Number(training.signedIn.has(username))

/**
 * Status 1 maps to stage 0 and status 6 to stage 2; any other status counts as under way. It has
 * to be `??`, since `||` would turn stage 0 into 1.
 */
const examStage = (exam: Exam, username: string) =>
  ({ 1: 0, 6: 2 })[resultOf(exam, username).status] ?? 1

function examRowOf({ user }: Call, exam: Exam) {
  const { attempt, status, isPass } = resultOf(exam, user.username)
  return {
    ...examInfoOf(exam),
    createBy: exam.createBy,
    createDate: chinaTimeText(exam.created),
    examUserStartTimeMillis: attempt ? Math.floor(attempt.started / 1000) : null,
    userExamStatus: status,
    isPass,
  }
}

/** The exams that the user has not handed in. */
const openExams = ({ world, user: { username } }: Call) =>
  examsOf(world, username).filter(({ attempts }) => !attempts.get(username)?.handedIn)

/**
 * Just the window, so that exams and trainings can share the day functions.
 */
type Scheduled = Pick<Exam, 'window'>

/** Every day of the window. Something without a window is listed under today. */
function daysOf({ window }: Scheduled): string[] {
  const first = chinaDayStart(window?.start)
  // Both ends are cut to midnight before subtracting, so the result is a whole number of days.
  // From 23:00 on Monday to 1:00 on Tuesday the midnights lie one day apart, and adding 1 counts
  // both days.
  const length = (chinaDayStart(window?.end) - first) / DAY + 1
  return Array.from({ length }, (_, index) => chinaDateText(first + index * DAY))
}

/**
 * An empty or absent day means today in China.
 */
const onDay = <One extends Scheduled>(all: One[], day = '') =>
  all.filter((one) => daysOf(one).includes(day ? dateText(day) : chinaDateText()))

/**
 * Days on which nothing falls get no entry. With one window over Monday and Tuesday and another on
 * Tuesday, the result is Monday 1 and Tuesday 2.
 */
const countsByDay = (all: Scheduled[]) =>
  [...new Set(all.flatMap(daysOf))].map((day) => ({ day, count: onDay(all, day).length }))

export const todayCountsOf = (call: Call) => ({
  todayExam: onDay(openExams(call)).length,
  todayTrain: onDay(trainingsOf(call)).length,
})

export const toDoRoutes = [
  ...lists.map((endpoint, stage) =>
    handle(endpoint, (call) => {
      const { world, user } = call
      // Assignment matters only for stage 0: a course that the user has started or completed stays
      // listed without it. The rows carry the large picture under the name `picture`.
      const courses = world.learning.courses
        .filter((course) => courseStatusOf(course, user.username) === stage)
        .filter(({ assigned }) => stage > 0 || assigned.includes(user.username))
        .map((course) => courseRecordOf(call, course))
        .map(({ largePicture, ...course }) => ({ ...course, picture: largePicture }))
      const trainings = trainingsOf(call)
        .filter((training) => trainingStage(training, user.username) === stage)
        .map((training) => trainingRowOf(call, training))
      const exams = examsOf(world, user.username)
        .filter((exam) => examStage(exam, user.username) === stage)
        .map((exam) => examRowOf(call, exam))
      // Type 0 asks for all three groups. For another type the groups that do not match are still
      // sent, as pages without rows, so the reply keeps its shape.
      const group = <Row>(type: string, rows: Row[]) =>
        page(call, ['0', type].includes(call.fields.type) ? rows : [])
      return {
        data: {
          courseData: group('1', courses),
          trainData: group('2', trainings),
          examData: group('3', exams),
        },
      }
    }),
  ),

  handle(api.getTodoExamList, (call) => ({
    data: openExams(call)
      .filter(({ courseId }) => courseId === call.fields.courseId)
      .map(({ id, name }) => ({ id, name })),
  })),

  handle(api.getMyPlanList, (call) => {
    const exams = countsByDay(openExams(call))
    const trainings = countsByDay(trainingsOf(call))
    return {
      data: {
        currentDate: chinaDateText(),
        lastYear: dateFromToday(-1, 'year'),
        nextYear: dateFromToday(1, 'year'),
        examUserList: {
          rows: exams.map(({ day, count }) => ({ startTime: day, examCount: count })),
        },
        trainPlanUserList: {
          rows: trainings.map(({ day, count }) => ({ trainDate: day, trainCount: count })),
        },
      },
    }
  }),

  handle(api.getMyTrainPlanList, (call) => {
    // Sent whole with its own total, whereas the exams of a day go through `page`.
    const trainings = onDay(trainingsOf(call), call.fields.selectDate)
    const rows = trainings.map((training) => trainingRowOf(call, training))
    return { data: { trainPlanUserList: { rows, total: rows.length } } }
  }),

  handle(api.getMyExamList, (call) => {
    const rows = onDay(openExams(call), call.fields.selectDate).map((exam) => examRowOf(call, exam))
    return { data: { examUserList: page(call, rows) } }
  }),
]
