import { readChinaTime } from '@/core/values/readDates'
import { is, listOf, toCount, type Received, type ServerCode } from '@/core/values'
import type { CalendarMark } from '../schedule/calendar'
import type { TrainPlan } from './toDo'

export interface PlanSummary {
  currentDate: string
  /** The first and the last day that the calendar offers. */
  lastYear: string
  nextYear: string
  examUserList: { rows: { startTime: string; examCount: ServerCode }[] }
  trainPlanUserList: { rows: { trainDate: string; trainCount: ServerCode }[] }
}

export interface Training extends TrainPlan {
  trainPlace?: string
  /** Joined by ",". */
  trainUserNames?: string
  trainContent?: string
  remarks?: string
  /** Empty for a training without a linked course. */
  trainCourse?: string
}

export interface TrainPlanDetail {
  trainPlan: Training
  trainPlanMy: { checkIn: ServerCode }
  /** The server's clock, in milliseconds. */
  currentTimeMillis: ServerCode
  courseList: { id: string; title: string }[]
  exam?: { id: string; name?: string }
  /** Whether the exam is to be taken. */
  yesOrNo: boolean | ''
}

export interface LiveRow {
  webinar_id: string
  subject?: string
  image?: string
  /** The host's name. */
  belong_by?: string
  start_time?: string
  live_url: string
}

/** One calendar mark for each day that has exams or trainings. */
export function calcDailyPlan(plan: Partial<Received<PlanSummary>>): CalendarMark[] {
  const exams = listOf((plan.examUserList || undefined)?.rows)
  const trainings = listOf((plan.trainPlanUserList || undefined)?.rows)
  const examMarks = exams
    .filter(({ startTime }) => !trainings.some(({ trainDate }) => trainDate === startTime))
    .map(({ startTime, examCount }) => ({
      date: startTime,
      text: '考试',
      pointText: toCount(examCount),
    }))
  const trainingMarks = trainings.map(({ trainDate, trainCount }) => {
    const exam = exams.findLast(({ startTime }) => startTime === trainDate)
    const pointText = toCount(trainCount) + toCount(exam?.examCount)
    return { date: trainDate, text: exam ? '培+考' : '培训', pointText }
  })
  return [...examMarks, ...trainingMarks]
}

type TrainingTimes = Pick<Training, 'trainDate' | 'endDate' | 'trainCourse'>

/** Whether `now` is before, during or after the training. An unreadable time gives `undefined`. */
export function phaseOf({ trainDate, endDate }: TrainingTimes, now: number) {
  const start = readChinaTime(trainDate) ?? NaN
  const end = readChinaTime(endDate) ?? NaN
  if (now < start) return 'early'
  if (now > end) return 'over'
  return now > start && now < end ? 'open' : undefined
}

/** The text of the sign-in button, if there is one. Only "签到" can be tapped. */
export function signInTextOf(training: TrainingTimes, checkIn: ServerCode, now: number) {
  if (is(checkIn, 1)) return '已签到'
  const phase = phaseOf(training, now)
  if (!phase || !is(checkIn, 0)) return undefined
  const missed = training.trainCourse ? undefined : '未签到-已过期'
  return { early: '未开始', open: '签到', over: missed }[phase]
}

export function participantsText(trainUserNames = ''): string {
  const names = trainUserNames.split(',')
  return names.length > 10 ? `${names.slice(0, 10).join(',')},......` : trainUserNames
}
