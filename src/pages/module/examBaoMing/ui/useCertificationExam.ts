/*
 * Runs one exam attempt: loads the paper, saves answers as they are given, hands in and moves on
 * to a page that depends on the verdict. `useAnswering` fetches through `getSubjectList`, and each
 * paper it loads sets the clock. When time is up the clock calls `handIn`, which waits for pending
 * saves before it submits. An accepted hand-in sets `result` and `target`, and `leave` then opens
 * that target.
 */
import { ref, watch } from 'vue'
import { useAnswering } from '@/composables/exams/useAnswering'
import { useExamClock } from '@/composables/exams/useExamClock'
import { useHandIn } from '@/composables/exams/useHandIn'
import { answerOf } from '@/core/request/http'
import { readDirect, send, sendFile } from '@/core/request'
import { write } from '@/core/request/write'
import { $store } from '@/core/store'
import { signedInUser } from '@/core/session/user'
import { readChinaTime } from '@/core/values/readDates'
import * as api from '@/data/exams/endpoints'
import type { FreeExamPaper } from '@/data/exams/records'
import { refusalOf, withResult } from '@/data/exams/requests'
import { certificateLink, type CertExamRouteParam } from '@/data/exams/routes'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { link, type PageLink } from '@/platform/pages/routes'

/** A certification exam, from its paper to the page that follows its result. */
export function useCertificationExam(param: CertExamRouteParam) {
  const { examId, zhengShuCode: certificateCode, source, certificatesId } = param
  const plan = { examId, userId: signedInUser().itCode }
  const page = usePage()
  // `handIn` is declared further down, so it may be read only inside the callback, once setup is
  // over.
  const clock = useExamClock(fetchTimes, () => void handIn.submitAtTimeUp())
  const result = ref<'passed' | 'failed'>()
  // Cleared by the watcher below when the loaded data first changes, not by the request itself, so
  // a retry after a failed first load still counts as first.
  let isFirstLoad = true

  const answering = useAnswering({
    examId,
    answers: 'optional',
    fetch: getSubjectList,
    save: ({ id: subjectId }, answer) =>
      write(api.setFreeExamAnswer, { ...plan, subjectId, answer }, { direct: true }),
    upload: (_question, file, signal) =>
      sendFile(api.uploadVideo, file, { type: 5, userId: plan.userId }, { signal }),
  })

  async function getSubjectList() {
    const response = await send(api.getFreeExam, { ...plan, certificateCode })
    // A refused first load closes the page. After a refused reload the user stays, with the input.
    let reason = isFirstLoad ? refusalOf(response) : undefined
    // A missing answer leaves the page open. A paper without `isEnough` closes it even on a
    // reload, with the server's `msg` or the fallback text as the title.
    if (!reason) {
      const answer = await answerOf(response)
      if (!answer) return undefined
      const paper = answer.data || undefined
      if (paper?.isEnough) return paper
      reason = paper?.msg || '加载失败'
    }
    // The user may have left during the request, and the dialog would then cover another page.
    if (page.isOpen())
      void modal({ title: reason, content: '', cancel: false }).then(() => page.back())
    return undefined
  }

  async function fetchTimes() {
    const fields = { ...plan, certificateCode }
    const answer = await readDirect(api.getFreeExam, fields, { loading: false })
    return answer?.data ? timesOf(answer.data) : undefined
  }

  watch(
    () => answering.load.data,
    (paper) => {
      isFirstLoad = false
      // Once there is a result, a late paper must not restart the clock that `accepted` has
      // stopped.
      if (paper && !result.value) clock.set(timesOf(paper))
    },
  )

  // Assigned in `accepted` and read in `leave`, which therefore has to run second.
  let target: PageLink
  const handIn = useHandIn({
    async send() {
      // The time may run out while the last answer is still being saved.
      await answering.saved()
      return withResult(await write(api.submitPaper, { ...plan, certificateCode, source }))
    },
    // No read tells the result of a hand-in; only repeating it does.
    reload: false,
    accepted(answer) {
      const isPass = answer?.isPass
      result.value = isPass ? 'passed' : 'failed'
      clock.stop()
      answering.discardAll()
      toast(isPass ? '恭喜您，认证成功！' : '很遗憾，认证未通过！')
      $store.tabIndex = 1
      // Chosen once and kept, because `linkAfterFailure` changes the store and a second call could
      // return another page.
      target = isPass
        ? certificateLink({ certificatesId, certificateCode, isCertified: 1, isHone: true })
        : linkAfterFailure()
    },
    delay: 3000,
    leave: () => page.open(target),
  })

  return { ...answering, clock, result, handIn }
}

const timesOf = ({ date, endTime }: FreeExamPaper) => ({
  now: readChinaTime(date),
  end: readChinaTime(endTime),
})

/**
 * The flag serves one call: if it is set, this call returns the `myPageZhengShuTab` page and
 * clears it, and the next returns `baoMingTabPage`.
 */
function linkAfterFailure(): PageLink {
  if (!$store.myPageZhengShuTab)
    return link('pages/module/examBaoMing/baoMingTabPage/baoMingTabPage')
  $store.myPageZhengShuTab = false
  return link('pages/module/examBaoMing/myPageZhengShuTab')
}
