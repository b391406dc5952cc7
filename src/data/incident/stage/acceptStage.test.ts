import { expect, test } from 'vitest'
import { refusalBody, validateRefusal, type Refusal } from './acceptStage'

const far = { name: '距离太远', value: '3' }
const other = { name: '其他', value: '8' }

test.each<[Refusal, string | undefined, string]>([
  [{ text: '' }, '请填写拒单原因', ''],
  [{ reason: other, text: ' ' }, '请填写拒单原因', ' '],
  [{ reason: other, text: '车坏了' }, undefined, '车坏了'],
  [{ reason: far, text: '车坏了' }, undefined, ''],
])('validates and describes the refusal %o', (refusal, validationError, description) => {
  expect(validateRefusal(refusal)).toBe(validationError)
  const form = { activityId: 'step1', processInstanceId: 'i1' }
  expect(refusalBody('inc1', form, refusal).rejectionDescription).toBe(description)
})
