/*
 * Checks which certificate statuses are sent as certified, and how an exam result is worded.
 */
import { expect, test } from 'vitest'
import { examResultRows, isCertifiedOf } from './certificates'

test('only a status of 0, false or "" is sent as not certified', () => {
  expect([0, '0', '', false].filter(isCertifiedOf)).toEqual([])
  expect([1, '1', true, undefined].every(isCertifiedOf)).toBe(true)
})

const result = {
  totalPoints: 100,
  baseScore: 60,
  score: 0,
  passTime: '',
  acquisitionConditions: '',
}

// Only an `isPass` of 0 reads as failed, so 2 is a pass. An empty result keeps the unit of the
// score but has no verdict.
test.each([
  [{ ...result, isPass: '0' }, '0 分', '不通过'],
  [{ ...result, isPass: 2, score: 80 }, '80 分', '通过'],
  ['' as const, ' 分', ''],
])('the exam result %j reads "%s", "%s"', (examDetail, score, verdict) => {
  expect(Object.fromEntries(examResultRows(examDetail))).toMatchObject({
    '考试得分：': score,
    '考试结果：': verdict,
  })
})
