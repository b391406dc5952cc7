/*
 * Checks that withResult accepts a refusal only when isPass is a boolean, even false; a missing or
 * empty-string isPass leaves it refused.
 */
import { expect, test } from 'vitest'
import type { ApiResponse } from '@/core/request/http'
import { withResult } from './requests'

test.each([
  [{ code: 1, msg: '未通过', isPass: false }, 'accepted'],
  [{ code: 500, msg: '系统繁忙' }, 'refused'],
  [{ code: 500, msg: '系统繁忙', isPass: '' }, 'refused'],
])('the refused hand-in %j is %s', (answer: ApiResponse, state) => {
  expect(withResult({ state: 'refused', message: answer.msg, answer }).state).toBe(state)
})
