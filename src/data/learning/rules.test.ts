/*
 * Pins the learning rules at their limits: study percentages, jumps in a video, card texts,
 * badges, the daily plan and the sign-in button. The expected values often sit just on or beside a
 * limit, and codes come both as numbers and as strings.
 */
import { expect, test } from 'vitest'
import { cardProgressOf, isAtEnd, isJump, percentOf, shortTitle } from './courses'
import { examBadges, trainingBadges, type Badges } from './toDo'
import { calcDailyPlan, participantsText, signInTextOf } from './trainings'

// 1 of 8 seconds is 12.5 percent and rounds to 13; 90 of 60 is capped at 100. A required time of 0
// or an empty one gives 0 instead of a division by zero.
test.each([
  [45, 60, 75],
  ['1', '8', 13],
  [90, 60, 100],
  [10, 0, 0],
  [0, '', 0],
])('%s of %s seconds are %s percent', (studied, required, percent) => {
  expect(percentOf(studied, required)).toBe(percent)
})

test('two seconds are the limit of a jump and of the end of a video', () => {
  // The distances from 2.1 are 2, 2.001, 2 and 2.05. Rounding to three decimals keeps
  // floating-point noise from deciding the cases of exactly 2.
  const jumps = [4.1, 4.101, 0.1, 0.05].map((position) => isJump(position, 2.1))
  expect(jumps).toEqual([false, true, false, true])
  expect([18.5, 18].map((position) => isAtEnd(position, 20))).toEqual([true, false])
})

// 60 of 180 seconds give a bar of 0.33 and a label of 33.33. Unlike `percentOf`, the card has no
// cap, so 200 of 100 gives 2 and 200.00.
test.each([
  [0, 30, 180, 0, '0', '未学习'],
  ['1', 60, 180, 0.33, '33.33', '学习中'],
  [1, 200, 100, 2, '200.00', '学习中'],
  [1, 60, 0, 0, '0', '学习中'],
  ['2', 0, 180, 1, '100', '已学习'],
])(
  'the progress of a course card with status %s and %s of %s seconds',
  (status, studyTime, videoDuration, ...shown) => {
    const progress = cardProgressOf({ videoDuration, studyItem: { status, studyTime } })
    expect([progress.proWidth, progress.proPersent, progress.word]).toEqual(shown)
  },
)

test('a cover title is cut after 11 characters, the participants after 10 names', () => {
  expect(shortTitle('一二三四五六七八九十甲')).toBe('一二三四五六七八九十甲')
  expect(shortTitle('一二三四五六七八九十甲乙')).toBe('一二三四五六七八九十甲...')
  expect(participantsText('a,b,c,d,e,f,g,h,i,j')).toBe('a,b,c,d,e,f,g,h,i,j')
  expect(participantsText('a,b,c,d,e,f,g,h,i,j,k')).toBe('a,b,c,d,e,f,g,h,i,j,......')
})

const texts = ({ top, lower }: Badges) => `${top?.text ?? ''}|${lower?.text ?? ''}`

// An open exam with `isExamExist` 1 hides the sign-in badge, while 2 leaves it and adds a lower
// one.
test.each([
  [{ isExamExist: 1, isExam: '', checkIn: '1' }, '已过期|'],
  [{ isExamExist: 1, isExam: 1, checkIn: '1' }, '已签入|'],
  [{ isExamExist: 2, isExam: '0', checkIn: 0 }, '未签入|待考试'],
  [{ isExamExist: '0', checkIn: '' }, '|'],
])('the badges of the training %o', (training, expected) => {
  expect(texts(trainingBadges(training))).toBe(expected)
})

/**
 * The test's clock stands at 10,000 seconds, inside this window of 9000 to 11,000.
 */
const open = { isTimeLimit: '1', startTimeMillis: 9000, endTimeMillis: 11_000 }
/**
 * Started at 9000 seconds: 10 minutes end at 9600, which is past, and 30 minutes at 10,800. An
 * empty `examTime` sets no limit.
 */
const begun = { isTimeLimit: '2', userExamStatus: '2', examUserStartTimeMillis: 9000 }
test.each([
  [{ ...open, userExamStatus: 1 }, true, '未考试|已开始'],
  [{ ...open, userExamStatus: 1 }, false, '未考试|'],
  [{ ...open, userExamStatus: 1, startTimeMillis: 10_001 }, true, '未考试|'],
  [{ ...open, userExamStatus: '1', endTimeMillis: 9999 }, true, '未考试|已过期'],
  [{ ...open, userExamStatus: '1', endTimeMillis: '' }, false, '未考试|'],
  [{ ...begun, examTime: 10 }, true, '考试中|已过期'],
  [{ ...begun, examTime: 30 }, true, '考试中|'],
  [{ ...begun, examTime: '' }, true, '考试中|'],
  [{ ...open, userExamStatus: '5' }, true, '|判卷中'],
  [{ userExamStatus: '6', isPass: '2' }, false, '未通过|'],
  [{ userExamStatus: '7', isPass: '1' }, false, '|'],
])('the badges of the exam %o', (exam, marksStarted, expected) => {
  expect(texts(examBadges(exam, 10_000_000, marksStarted))).toBe(expected)
})

// Day A has one exam and two trainings, hence 3. The counts arrive as strings and must be added as
// numbers, or they would be joined.
test('a day with exams and trainings gets one mark with their sum', () => {
  const exams = ['A', 'C'].map((startTime) => ({ startTime, examCount: '1' }))
  const trainings = ['A', 'B'].map((trainDate) => ({ trainDate, trainCount: '2' }))
  const plan = { examUserList: { rows: exams }, trainPlanUserList: { rows: trainings } }
  expect(calcDailyPlan(plan)).toEqual([
    { date: 'C', text: '考试', pointText: 1 },
    { date: 'A', text: '培+考', pointText: 3 },
    { date: 'B', text: '培训', pointText: 2 },
  ])
  expect(calcDailyPlan({ examUserList: '', trainPlanUserList: { rows: '' } })).toEqual([])
})

// The training runs from 9 to 17. At exactly 9 there is no text, and a linked course removes the
// expired text at 18.
test.each([
  [8, '0', '', '未开始'],
  [9, '0', '', undefined],
  [10, 0, '', '签到'],
  [18, '0', '', '未签到-已过期'],
  [18, '0', 'course', undefined],
  [18, '1', '', '已签到'],
])(
  'the sign-in button at %s o’clock, with checkIn %s and course "%s"',
  (hour, checkIn, trainCourse, text) => {
    const training = {
      trainDate: '2025-03-07 09:00:00',
      endDate: '2025-03-07 17:00:00',
      trainCourse,
    }
    // Months count from 0 here, so 2 is March, as in the dates above.
    expect(signInTextOf(training, checkIn, new Date(2025, 2, 7, hour).getTime())).toBe(text)
  },
)
