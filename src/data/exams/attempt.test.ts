/*
 * Checks the state and the time texts of an assigned exam against a fixed clock. The cases
 * override a few fields of a default exam, place the attempt relative to that clock, and compare
 * the resulting tags, buttons or time spans with the expected texts.
 */
import { expect, test } from 'vitest'
import { dateTimeText } from '@/core/values/dates'
import { actualTimeText, examStateOf, requiredTimeText, usedTimeText } from './attempt'
import type { ExamDetail, ExamInfo, ExamUser } from './records'

/**
 * Months count from 0, so this is 7 March 2025 at 10:00 local time. The end times in the last test
 * are written out to fit it.
 */
const now = new Date(2025, 2, 7, 10).getTime()
const ago = (minutes: number) => dateTimeText(now - minutes * 60_000)
/** A window, in seconds from now. */
const open = (from: number, to: number) => ({
  isTimeLimit: '1',
  startTimeMillis: now / 1000 + from,
  endTimeMillis: now / 1000 + to,
})
/**
 * By default there is no window and a limit of 30 minutes, so an attempt begun 10 minutes ago can
 * go on, and one begun 30 minutes ago has just run out.
 */
const detailOf = (exam: Partial<ExamInfo>, examUser: ExamUser | '' = ''): ExamDetail => ({
  currentTimeMillis: now,
  exam: { id: '1', name: '', isTimeLimit: '2', examTime: 30, passScore: 60, ...exam },
  examUser,
})

// The two limits treat their last moment differently: a window that ends exactly now is still
// open, but an attempt whose minutes are used up exactly now is over.
test.each<[Partial<ExamInfo>, ExamUser | '', string, string]>([
  [{}, '', '未考试', '开始考试'],
  [{}, { status: '2', startTime: ago(10) }, '考试中', '继续考试'],
  [{}, { status: 2, startTime: ago(30) }, '考试中', '查看试卷'],
  [{}, { status: '1', startTime: ago(40) }, '未考试 考试限时超期', '查看试卷'],
  [{ examTime: '' }, { status: '2', startTime: ago(4000) }, '考试中', '继续考试'],
  [open(1, 60), '', '未考试', '未开始'],
  [{ ...open(1, 60), isTimeLimit: '2' }, '', '未考试', '未开始 开始考试'],
  [open(-60, 0), { status: '' }, '未考试', '开始考试'],
  [open(-60, -1), { status: '1' }, '未考试 已过期', '查看试卷'],
  [{ ...open(-60, 0), endTimeMillis: '' }, '', '未考试', '开始考试'],
  [{}, { status: '4' }, '强制交卷', '查看试卷'],
  [{}, { status: '6', isPass: '1' }, '已通过', '查看试卷'],
  [{}, { status: '7', isPass: 2 }, '未通过', '查看试卷'],
])('exam %j with attempt %j: %s, %s', (exam, attempt, tags, buttons) => {
  const state = examStateOf(detailOf(exam, attempt), now)
  const shown = [
    state.isEarly && '未开始',
    state.canStart && state.startText,
    state.canView && '查看试卷',
  ]
  expect(state.tags.map(({ text }) => text).join(' ')).toBe(tags)
  expect(shown.filter(Boolean).join(' ')).toBe(buttons)
})

test('a missing start or end of a time span is shown as a placeholder', () => {
  const startTime = ago(0)
  expect(requiredTimeText(detailOf({ isTimeLimit: '1', startTime }))).toBe(`${startTime} ~ 不限时`)
  expect(requiredTimeText(detailOf({ startTime }))).toBe('不限时')
  expect(actualTimeText({ startTime })).toBe(`${startTime} ~ 未结束`)
  expect(actualTimeText({})).toBe('未开始')
})

// 11:02:03 is 3723 seconds after 10:00, which gives 1 hour, 62 % 60 = 2 minutes and 3 seconds. An
// empty end counts as 0 seconds.
test.each([
  ['2025-03-07 11:02:03', '1:2:3'],
  ['2025-03-08 11:00:59', '25:0:59'],
  ['', '0:0:0'],
])('an attempt from 10:00 until "%s" took %s', (endTime, expected) => {
  expect(usedTimeText({ startTime: ago(0), endTime })).toBe(expected)
})
