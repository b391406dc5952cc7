/*
 * Serves assigned exams from the first view to the make-up. Fetching the questions starts an
 * attempt, answers are saved into it, and the hand-in closes it and may assign a make-up exam.
 * Status and score are not stored: `resultOf` derives them from the attempt and the clock on each
 * call, so a result can change when the exam window closes.
 */
import * as api from '../../../src/data/exams/endpoints'
import type { ExamInfo } from '../../../src/data/exams/records'
import { handle, notFound, outsideRoute, Refusal, type Call, type Sent } from '../../api'
import { chinaTimeText } from '../../time'
import type { World } from '../../world'
import { keepUpload } from '../files/files'
import { fileReply } from '../files/objectStore'
import { coursewareOf } from './courses'
import { answerTo, downloadPath, endOf, isRight, needsMarker, newAttempt } from './papers'
import { POINTS, questionListsOf, saveAnswer, totalScoreOf } from './papers'
import type { Attempt, Paper } from './papers'

export interface Exam extends Paper {
  id: string
  name: string
  category: string
  remarks?: string
  createBy: string
  created: number
  /** When it can be taken; none means at any time. */
  window?: { start: number; end: number }
  /** The course that must be finished first. */
  courseId?: string
  /** The make-up exam, assigned to users who fail. */
  makeupId?: string
  /** Papers are marked only when the window has closed. */
  marksAtClose?: true
  /** The review shows neither scores nor solutions. */
  confidential?: true
  /** The user names of those who must take it. */
  assigned: string[]
  /** By user name. */
  attempts: Map<string, Attempt>
}

/** The exams that are assigned to a user. */
export const examsOf = (world: World, username: string) =>
  world.exams.filter(({ assigned }) => assigned.includes(username))

/** A user's status and result in an exam, in the codes of `ExamUser`. */
export function resultOf(exam: Exam, username: string) {
  // The checks run from the earliest stage to the last, and the first that applies decides. Until
  // status 6 there is no score, and `isPass` is null rather than a fail.
  const attempt = exam.attempts.get(username)
  const unmarked = (status: string) => ({ attempt, status, score: null, isPass: null })
  if (!attempt) return unmarked('1')
  if (!attempt.handedIn) return unmarked('2')
  // Needs both the flag and a window; once the window has closed, the paper goes on to be scored
  // below.
  if (exam.marksAtClose && exam.window && Date.now() <= exam.window.end) {
    // '4' marks a hand-in after the attempt's own end time, '3' one within it.
    return unmarked(attempt.handedIn > endOf(exam, attempt) ? '4' : '3')
  }
  // Only an answered question of this kind holds the paper at '5'; one left blank does not delay
  // the score.
  if (exam.questions.some((one) => needsMarker(one) && answerTo(one, attempt))) return unmarked('5')
  const score = exam.questions.filter((one) => isRight(one, attempt)).length * POINTS
  // `isPass` is '1' for a pass and '2' for a fail, and a score equal to the pass score passes.
  return { attempt, status: '6', score, isPass: score >= exam.passScore ? '1' : '2' }
}

export function examInfoOf(exam: Exam) {
  const { id, name, window, passScore } = exam
  return {
    id,
    name,
    examClass: { name: exam.category },
    examTime: exam.minutes ?? null,
    isTimeLimit: window ? '1' : '2',
    startTime: timeOf(window?.start),
    endTime: timeOf(window?.end),
    startTimeMillis: window ? Math.floor(window.start / 1000) : null,
    endTimeMillis: window ? Math.floor(window.end / 1000) : null,
    passScore,
    examPaperId: { totalScore: totalScoreOf(exam) },
    remarks: exam.remarks ?? null,
    isShowAnalysis: reviewFlagOf(exam),
  } satisfies Sent<ExamInfo>
}

/**
 * A missing moment becomes null, as for an exam without a window or an attempt not yet handed in.
 */
const timeOf = (moment?: number) => (moment ? chinaTimeText(moment) : null)
/**
 * One flag answers for analysis, solutions and scores alike: '1' for a confidential exam, else
 * '2'.
 */
const reviewFlagOf = ({ confidential }: Exam) => (confidential ? '1' : '2')

type ExamCall = Call<{ examId: string }>

/**
 * Searches only the user's assigned exams, so an unassigned exam looks the same as one that does
 * not exist.
 */
function examOf({ world, user, fields }: ExamCall): Exam {
  return (
    examsOf(world, user.username).find(({ id }) => id === fields.examId) ??
    notFound('考试不存在或未分配给您')
  )
}

/**
 * Saving and handing in need an attempt that the question list has already started; they never
 * start one.
 */
function attemptOf({ user }: Call, exam: Exam): Attempt {
  return exam.attempts.get(user.username) ?? notFound('考试尚未开始')
}

/** The linked course, while the user has not finished it. */
function missingCourse(call: Call, { courseId }: Exam) {
  const course = courseId ? coursewareOf(call, courseId) : undefined
  // Undefined means that nothing stands in the way: no course is linked, or it is finished.
  return course?.studyStatus === 1 ? undefined : course
}

function startAttempt(call: Call, exam: Exam): Attempt {
  // Without a window the defaults admit any time. Both ends of a window are included.
  const { start = 0, end = Infinity } = exam.window ?? {}
  if (Date.now() < start || Date.now() > end) throw new Refusal('不在考试时间内')
  if (missingCourse(call, exam)) throw new Refusal('请先完成关联课程的学习')
  // Created after both checks, so a refused start leaves no attempt and no running time.
  const attempt = newAttempt()
  exam.attempts.set(call.user.username, attempt)
  return attempt
}

function makeupOf({ world, user }: Call, exam: Exam): Exam | undefined {
  // Only a marked fail counts. While a paper is unmarked `isPass` is null, so there is no make-up
  // yet.
  const hasFailed = resultOf(exam, user.username).isPass === '2'
  return world.exams.find(({ id }) => hasFailed && id === exam.makeupId)
}

export const examRoutes = [
  handle(api.getMyExamDetail, (call) => {
    const exam = examOf(call)
    // Takes the attempt out of the result, so that its stored answers are not sent along with the
    // status.
    const { attempt, ...result } = resultOf(exam, call.user.username)
    const course = missingCourse(call, exam)
    return {
      currentTimeMillis: Date.now(),
      exam: examInfoOf(exam),
      examUser: attempt
        ? { ...result, startTime: timeOf(attempt.started), endTime: timeOf(attempt.handedIn) }
        : null,
      examUserNoSubmitCount: exam.assigned.filter((one) => !exam.attempts.get(one)?.handedIn)
        .length,
      isShowScore: reviewFlagOf(exam),
      isStartExam: !course,
      trainPlan: course?.title ?? null,
    }
  }),

  handle(api.getMyExamSubjectList, (call) => {
    const exam = examOf(call)
    // The window and course are checked only when an attempt starts. Fetching the list again
    // returns the same attempt with its original start time.
    const attempt = exam.attempts.get(call.user.username) ?? startAttempt(call, exam)
    return {
      exam: examInfoOf(exam),
      ...questionListsOf(call, exam, attempt),
      systemTime: chinaTimeText(),
      isShowRight: reviewFlagOf(exam),
      isShowAnswer: reviewFlagOf(exam),
      isShowScore: reviewFlagOf(exam),
    }
  }),

  handle(api.setMyExamSubjectAnswer, (call) => {
    const exam = examOf(call)
    const attempt = attemptOf(call, exam)
    const { examSubjectId, id, answer } = call.fields
    // The client must name the stored answer record it is changing, or none if the question has no
    // record yet. A mismatch is refused before anything is saved.
    if ((id ?? '') !== (attempt.answers.get(examSubjectId)?.id ?? '')) {
      throw new Refusal('答题记录与试题不符')
    }
    saveAnswer(call, exam, attempt, examSubjectId, answer)
    return { code: 1 }
  }),

  // A repeated hand-in gives the same result, since the first answer may have been lost.
  handle(api.setMyExam, (call) => {
    const exam = examOf(call)
    const { username } = call.user
    // Must come before `makeupOf` and `resultOf`, which give no result until the attempt is handed
    // in.
    attemptOf(call, exam).handedIn ??= Date.now()
    const makeup = makeupOf(call, exam)
    // Assigning the make-up lets `examsOf` find it for this user. The check keeps a repeated
    // hand-in from listing the name twice.
    if (makeup && !makeup.assigned.includes(username)) makeup.assigned.push(username)
    const { score } = resultOf(exam, username)
    return { isMakeup: !!makeup, userScore: score, examIdId: makeup?.id ?? null }
  }),

  handle(api.getMakeupExam, (call) => {
    // Derived again from the failed exam, so the client asks with that exam's id, not the
    // make-up's.
    const makeup = makeupOf(call, examOf(call))
    if (!makeup) throw new Refusal('没有补考计划')
    const { name, startTime, endTime, passScore } = examInfoOf(makeup)
    return { name, startTime, endTime, passScore }
  }),

  // Also serves `fileUpload`, which has the same path and reads the file at the top level.
  handle(api.uploadVideo, (call) => {
    const file = { id: keepUpload(call).id }
    return { file, data: { file } }
  }),

  outsideRoute<'id'>('examFile', 'get', `${downloadPath}:id`, ({ world, fields }) => {
    const { bytes, extension } = world.files.find(fields.id)
    return fileReply(bytes, `file${extension}`)
  }),
]
