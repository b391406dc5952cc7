/*
 * Tables of answers with the outcome that `outcomeOf` must give for them, and of list pairs for
 * `provesAdded`. Both functions work on their arguments alone, so nothing is stubbed and no
 * request is sent.
 */
import { expect, test } from 'vitest'
import type { ApiResult } from './http'
import { provesAdded, outcomeOf, type Reading } from './write'

const answered = (data: unknown, statusCode = 200, more = {}) =>
  ['', { statusCode, data, header: {}, ...more }] as ApiResult
/**
 * Has no second element, so `outcomeOf` finds no response.
 */
const lost: ApiResult = [new Error('offline')]
const direct: Reading = { direct: true }
/**
 * Replaces the default list, so here 0 would be a refusal.
 */
const examSave: Reading = { direct: true, codes: [1] }

test.each<[string, ApiResult, Reading, string, string?]>([
  ['code 0 as text', answered({ code: '0' }), {}, 'accepted'],
  ['another code', answered({ code: 500, msg: '库存不足' }), {}, 'refused', '库存不足'],
  ['code 0 with an errorCode', answered({ code: 0, errorCode: 'E1' }), {}, 'refused', '加载失败'],
  ['the same for a direct post', answered({ code: 0, errorCode: 'E1' }), direct, 'accepted'],
  ['a direct refusal', answered({ code: 1 }), direct, 'refused', '保存失败，请联系管理员'],
  ['an own success code', answered({ code: 1 }), examSave, 'accepted'],
  ['an ended login', answered({ code: '' }, 200, { loginEnded: true }), examSave, 'refused', ''],
  ['no response', lost, {}, 'unknown', '加载失败'],
  ['no response to a direct post', lost, direct, 'unknown', '数据异常'],
  ["a gateway's error page", answered('<html>', 502), {}, 'unknown', '网络错误'],
  ["a gateway's JSON", answered({ status: 504 }, 504), {}, 'unknown', '加载失败'],
  ['a direct post with status 502', answered({ code: 0 }, 502), direct, 'unknown', '网络请求失败'],
  ['an empty body', answered(''), direct, 'unknown', '保存失败，请联系管理员'],
])('the outcome of %s', (_case, result, reading, state, message) => {
  // An empty message is compared too; only a row without one skips the check.
  expect(outcomeOf(result, reading)).toMatchObject({
    state,
    ...(message !== undefined && { message }),
  })
})

// Matching rows going from one to two prove the write, and an unchanged length disproves it. A
// list that grew by one foreign row, or wasn't there before the write, leaves it open.
test.each([
  [['ours'], ['ours', 'ours'], true],
  [['ours'], ['ours'], false],
  [[], ['other'], undefined],
  [undefined, ['ours'], undefined],
])('provesAdded with the list %j before and %j after gives %s', (before, after, proof) => {
  expect(provesAdded(before, after, (row) => row === 'ours')).toBe(proof)
})
