/*
 * Takes the reward dialog's state through four refused amounts and one accepted amount, against a
 * stubbed server that allows 5 credits and reports a balance of 8. The write and page layers are
 * stubbed too.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { write } from '@/core/request/write'
import { saveUserScore } from '@/data/learning/endpoints'
import { toasts } from '@/platform/overlays'
import { useRewards } from './useRewards'

vi.mock('@/core/request', () => ({
  callApi: vi.fn(() => Promise.resolve({ maxGiveScore: '5', score: '8' })),
}))
vi.mock('@/core/request/write', () => ({
  write: vi.fn(() => Promise.resolve({ state: 'accepted' })),
}))
vi.mock('@/platform/pages', () => ({
  onShow: vi.fn(),
  onHide: vi.fn(),
  usePage: () => ({
    isOpen: () => true,
    isInFront: () => true,
    whileSaving: (work: () => unknown) => work(),
    hold: () => () => undefined,
  }),
}))

test('a reward is checked, and given only once', async () => {
  const rewards = effectScope().run(() => useRewards(() => ({ id: 'c1', lecturerId: 'teacher' })))!
  await rewards.rewardAgain()
  expect(rewards.state).toMatchObject({ num: 5, popFlag: true })

  // The valid amount must come last, because it uses up the page's one attempt.
  for (const [typed, message] of [
    ['9', '您目前拥有学分不足'],
    ['abc', '请输入打赏学分'],
    ['-1', '打赏学分不得小于0'],
    ['1.5', '请输入整数'],
    ['3', '打赏成功'],
  ] as const) {
    rewards.getNum(typed)
    await rewards.rewardBtn()
    expect(toasts.text).toBe(message)
  }
  // `num` is still 3 and passes validation again, so only the used-up attempt keeps a second write
  // from going out.
  await rewards.rewardBtn()
  expect(vi.mocked(write).mock.calls).toEqual([
    [saveUserScore, { courseId: 'c1', score: 3, receiveId: 'teacher' }],
  ])
  expect(rewards.state.popFlag).toBe(false)
})
