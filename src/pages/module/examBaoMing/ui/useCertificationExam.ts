import { ref, watch } from 'vue'
import { useAnswering } from '@/composables/exams/useAnswering'
import { useExamClock } from '@/composables/exams/useExamClock'
import { useSave } from '@/composables/oldSave'
import { answerOf } from '@/core/request/http'
import { callApi, readDirect, send, sendDirect, sendFile } from '@/core/request'
import { $store } from '@/core/store'
import { signedInUser } from '@/core/session/user'
import { millisOf } from '@/data/exams/attempt'
import * as api from '@/data/exams/endpoints'
import type { FreeExamPaper } from '@/data/exams/records'
import { refusalOf } from '@/data/exams/requests'
import { certificateLink, type CertExamRouteParam } from '@/data/exams/routes'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { link, type PageLink } from '@/platform/pages/routes'

/** A certification exam, from its paper to the page that follows its result. */
export function useCertificationExam(param: CertExamRouteParam) {
  const { examId, zhengShuCode: certificateCode, source, certificatesId } = param
  const plan = { examId, userId: signedInUser().itCode }
  const page = usePage()
  const clock = useExamClock(fetchTimes, () => void submitExam())
  const result = ref<'passed' | 'failed'>()
  let isFirstLoad = true

  const answering = useAnswering({
    examId,
    answers: 'optional',
    fetch: getSubjectList,
    save: ({ id: subjectId }, answer) =>
      sendDirect(api.setFreeExamAnswer, { ...plan, subjectId, answer }),
    savedCode: 0,
    upload: (_question, file) => sendFile(api.uploadVideo, file, { type: 5, userId: plan.userId }),
  })

  async function getSubjectList() {
    const response = await send(api.getFreeExam, { ...plan, certificateCode })
    // A refusal ends an exam that has not begun. Later the user stays, with the input kept.
    let reason = isFirstLoad ? refusalOf(response) : undefined
    if (!reason) {
      const answer = await answerOf(response)
      if (!answer) return undefined
      const paper = answer.data || undefined
      if (paper?.isEnough) return paper
      reason = paper?.msg || answer.msg
    }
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
      if (paper && !result.value) clock.set(timesOf(paper))
    },
  )

  const { busy: submitExamStatus, save } = useSave()

  function submitExam() {
    let target: PageLink
    return save({
      async send() {
        // The time may run out while the last answer is on its way.
        await answering.saved()
        return callApi(api.submitPaper, { ...plan, certificateCode, source })
      },
      accepted({ isPass }) {
        result.value = isPass ? 'passed' : 'failed'
        clock.stop()
        toast(isPass ? '恭喜您，认证成功！' : '很遗憾，认证未通过！')
        $store.tabIndex = 1
        target = isPass
          ? certificateLink({ certificatesId, certificateCode, isCertified: 1, isHone: true })
          : linkAfterFailure()
      },
      delay: 3000,
      leave: () => page.open(target),
    })
  }

  return { ...answering, clock, result, submitExamStatus, submitExam }
}

const timesOf = ({ date, endTime }: FreeExamPaper) => ({
  now: millisOf(date),
  end: millisOf(endTime),
})

function linkAfterFailure(): PageLink {
  if (!$store.myPageZhengShuTab)
    return link('pages/module/examBaoMing/baoMingTabPage/baoMingTabPage')
  $store.myPageZhengShuTab = false
  return link('pages/module/examBaoMing/myPageZhengShuTab')
}
