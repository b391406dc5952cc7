/*
 * Holds the state of a reward dialog and takes an amount from input to the write. `rewardAgain`
 * opens the dialog and loads the limits, `getNum` stores the typed amount, and `rewardBtn`
 * validates and sends it. The limits must have loaded first: while `maxScore` is 0, nothing is
 * sent.
 */
import { reactive } from 'vue'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { toCount } from '@/core/values'
import type { CourseRecord } from '@/data/learning/courses'
import { getCourseStatus, getMaxGiveScore, saveUserScore } from '@/data/learning/endpoints'
import { toast } from '@/platform/overlays'
import { useSave } from '../useSave'

/** Credits that a learner can give to the lecturer, once per page. No screen offers it yet. */
export function useRewards(course: () => Pick<CourseRecord, 'id' | 'lecturerId'>) {
  const state = reactive({ maxScore: 0, userScore: 0, num: 0, popFlag: false })
  const { save } = useSave()
  // True until the one attempt starts; nothing sets it back.
  let rewardSkip = true

  async function getMax(): Promise<void> {
    const answer = await callApi(getMaxGiveScore, { courseId: course().id })
    if (!answer) return
    // The maximum is also the preset amount: an answer of '5' sets both to 5.
    state.maxScore = state.num = toCount(answer.maxGiveScore)
    state.userScore = toCount(answer.score)
  }

  function validateReward({ num, userScore } = state): string | undefined {
    if (num > userScore) return '您目前拥有学分不足'
    // Catches 0 and also NaN, which typed text such as 'abc' becomes: NaN passes the comparison
    // above, since it is not greater than any balance.
    if (!num) return '请输入打赏学分'
    if (num < 0) return '打赏学分不得小于0'
    return Number.isInteger(num) ? undefined : '请输入整数'
  }

  function givenIntegral(): Promise<boolean> {
    const { id: courseId, lecturerId: receiveId = '' } = course()
    return save({
      input: { courseId, score: state.num, receiveId },
      send: (fields) => write(saveUserScore, fields),
      // It can't be repeated on this page, so there is nothing to check after a lost response.
      reload: false,
      notice: '打赏成功',
      accepted: () => (state.popFlag = false),
      leave: false,
    })
  }

  return {
    state,
    async getCourseStatus(): Promise<void> {
      if (await callApi(getCourseStatus, { courseId: course().id })) await getMax()
    },
    getNum: (typed: string) => void (state.num = Number(typed)),
    async rewardBtn(): Promise<void> {
      const validationError = validateReward()
      if (validationError) return toast(validationError)
      if (state.maxScore <= 0 || !rewardSkip) return
      // Cleared before the wait, so a second tap during the request stops at the check above.
      rewardSkip = false
      await givenIntegral()
    },
    rewardAgain(): Promise<void> {
      state.popFlag = true
      return getMax()
    },
    cancelRe: () => void (state.popFlag = false),
  }
}
