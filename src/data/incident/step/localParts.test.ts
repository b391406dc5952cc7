/*
 * Checks the prompts about local parts and where confirming them leads. The code picks the buttons
 * and the target; for 10718 the verification data also decides between the parts tab and the
 * order's own parts.
 */
import { expect, test } from 'vitest'
import {
  partTargetOf,
  pendingPrompt,
  verificationPrompt,
  type LocalPartCode,
  type LocalPartVerify,
  type PartTarget,
} from './localParts'

test('a verification stops the step for its three codes only', () => {
  expect(verificationPrompt('10717', '有备件待签收')).toEqual({
    code: 10717,
    title: '有备件待签收',
    cannel: '取消',
    sure: '去签收',
  })
  expect(verificationPrompt(0, '')).toBeUndefined()
  expect(verificationPrompt(500, '系统繁忙')).toBeUndefined()
})

test('the prompt about pending parts shows the server’s text', () => {
  expect(pendingPrompt({ type: 10718, content: '2件', data: '2' })).toMatchObject({
    title: '2件',
    sure: '去标记换件',
  })
  // An unknown type with a count of at least 1 still prompts, with neutral buttons and no code,
  // and `partTargetOf` then gives no target.
  expect(pendingPrompt({ type: 9, content: '1件', data: 1 })).toEqual({
    code: undefined,
    title: '1件',
    cannel: '取消',
    sure: '确定',
  })
  expect(pendingPrompt({ type: 10718, content: '', data: 0 })).toBeUndefined()
  expect(pendingPrompt({ type: 10718, content: '', data: '' })).toBeUndefined()
})

/**
 * With both flags set, `partsMode` decides: 4 leads to the order's parts, 2 or 0 to list 1.
 * Without `isLocalParts` the mode is not needed.
 */
const both = { isLocalParts: 1, isQwPersonalInventoryParts: '1' }

test.each<[LocalPartCode | undefined, LocalPartVerify | '', PartTarget]>([
  [10717, '', { list: 0 }],
  [10719, '', { list: 1 }],
  [undefined, '', undefined],
  [10718, { ...both, partsMode: 2 }, { list: 1 }],
  [10718, { ...both, partsMode: '4' }, 'orderParts'],
  [10718, { isQwPersonalInventoryParts: 1 }, 'orderParts'],
  [10718, { isLocalParts: 1 }, { list: 1 }],
  [10718, { ...both, partsMode: 0 }, { list: 1 }],
  [10718, '', { list: 1 }],
])('prompt %s with %o leads to %o', (code, verify, target) => {
  expect(partTargetOf(code, verify)).toEqual(target)
})
