import { readChinaTime } from '@/core/values/readDates'
import { is, toCount } from '@/core/values'
import type { ExamDetail, ExamUser } from './records'

/* The state of an assigned exam. Every `now` is in milliseconds by the server's clock. */

export interface ExamTag {
  text: string
  tone: 'theme' | 'info' | 'warning' | 'danger'
}

export const attemptOf = ({ examUser }: ExamDetail): ExamUser => examUser || {}

/** Before the first attempt there is no record of one. */
export const attemptStatusOf = (detail: ExamDetail) => String(attemptOf(detail).status || 1)

export const isHandedIn = (detail: ExamDetail) => !['1', '2'].includes(attemptStatusOf(detail))

/** When an attempt that began at `start` ends; 0 without a start or a limit. */
export function attemptEndOf({ exam }: ExamDetail, start?: number): number {
  const minutes = toCount(exam && exam.examTime)
  return start && minutes ? start + minutes * 60_000 : 0
}

const statusTags: Record<string, ExamTag> = {
  1: { text: '未考试', tone: 'warning' },
  2: { text: '考试中', tone: 'info' },
  3: { text: '已交卷', tone: 'theme' },
  4: { text: '强制交卷', tone: 'warning' },
  5: { text: '判卷中', tone: 'info' },
}
const resultTags: Record<string, ExamTag> = {
  1: { text: '已通过', tone: 'theme' },
  2: { text: '未通过', tone: 'danger' },
}

export function examStateOf(detail: ExamDetail, now: number) {
  const { isTimeLimit, startTimeMillis, endTimeMillis } = detail.exam || {}
  const attempt = attemptOf(detail)
  const status = attemptStatusOf(detail)
  const start = readChinaTime(attempt.startTime)
  const end = attemptEndOf(detail, start)

  const isFinished = status === '6' || status === '7'
  const isTimeOver = end !== 0 && now >= end
  const isEarly = toCount(startTimeMillis) * 1000 > now
  // A window without an end is shown as "不限时", and never closes.
  const isWindowOver = is(isTimeLimit, 1) && (toCount(endTimeMillis) || Infinity) * 1000 < now
  const canView = isHandedIn(detail) || isWindowOver || isTimeOver

  const tags = [isFinished ? resultTags[attempt.isPass ?? ''] : statusTags[status]]
  if (isWindowOver) tags.push({ text: '已过期', tone: 'danger' })
  if (is(isTimeLimit, 2) && isTimeOver && status === '1') {
    tags.push({ text: '考试限时超期', tone: 'danger' })
  }

  return {
    tags: tags.filter((tag) => tag !== undefined),
    isFinished,
    isEarly,
    canView,
    canStart: !canView && (is(isTimeLimit, 2) || !isEarly),
    startText: start && !isTimeOver ? '继续考试' : '开始考试',
  }
}

export function requiredTimeText({ exam }: ExamDetail): string {
  const { isTimeLimit, startTime, endTime } = exam || {}
  if (!is(isTimeLimit, 1) || !(startTime || endTime)) return '不限时'
  return `${startTime || '不限时'} ~ ${endTime || '不限时'}`
}

export const actualTimeText = ({ startTime, endTime }: ExamUser) =>
  startTime || endTime ? `${startTime || '未开始'} ~ ${endTime || '未结束'}` : '未开始'

/** Hours, minutes and seconds, as "1:2:3". Whole days count as hours. */
export function usedTimeText({ startTime, endTime }: ExamUser): string {
  const [start, end] = [readChinaTime(startTime), readChinaTime(endTime)]
  const seconds = start && end ? (end - start) / 1000 : 0
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(Math.floor).join(':')
}
