import { computed, ref, type Ref } from 'vue'
import { useFileDown } from '@/composables/files/fileDown'
import { located, locateInTime, locationAllowed } from '@/composables/incident/stepPosition'
import { useBusy } from '@/composables/useBusy'
import { $cache } from '@/core/cache'
import { callApi, directAnswerOf, postFault, sendDirect } from '@/core/request'
import { markOrderListsStale } from '@/core/store'
import { is } from '@/core/values'
import { stepIdsOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import type { LocalPartPrompt } from '@/data/incident/step/localParts'
import { incDeliveryAdd } from '@/data/incident/delivery/endpoints'
import { previewsSettlement } from '@/data/incident/settlement/billPreview'
import { markIncVisitStatus } from '@/data/incident/stage/endpoints'
import {
  modifyIncSop,
  nextStep,
  saveHangdown,
  tempSaveStep,
  validateVisitTime,
} from '@/data/incident/step/endpoints'
import {
  acceptBody,
  actionOf,
  asksVisitTime,
  closeRouteParam,
  evaluationOf,
  marksVisit,
  needsLocation,
  noPosition,
  resignRouteParam,
  sopBody,
  stepBody,
  validateStep,
  stepQuestionOf,
  tempSaveBody,
  verifiesLocalParts,
  type NextStepRecord,
  type Position,
  type StepBlocker,
} from '@/data/incident/step/stepEngine'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import type { PreviewSettlement, Settle } from '../settlement/settle'
import { useLocalParts, type PartsAnswer } from './useLocalParts'
import type { CurrentWork } from './useStepWork'

export interface StepActionsInput {
  detail: Readonly<Ref<IncidentDetail | undefined>>
  work: {
    current: (detail: IncidentDetail) => CurrentWork
    resumed: () => void
  }
  /** Whether the step's form is complete: loaded, and with all its files. It says why not. */
  ready: () => Promise<boolean>
  /** Reloads the order. */
  reload: () => Promise<unknown>
  /** Reloads the order if it is in another step by now, and tells whether it is. */
  checkStep: () => Promise<boolean>
  askParts: (prompt: LocalPartPrompt) => Promise<PartsAnswer>
  previewSettlement: PreviewSettlement
  settle: Settle
}

/** The state at a tap on the main button. */
interface Tap {
  detail: IncidentDetail
  work: CurrentWork
  /** False for the button that skips the required fields. */
  validate: boolean
  position: Promise<Position>
}

const folder = 'pages/module/workorder'
const moved = '工单已更新，请核对后再操作'

/** What the foot bar does to the order. Each action is busy from its tap until it has ended. */
export function useStepActions(input: StepActionsInput) {
  const page = usePage()
  const { busy, run } = useBusy()
  /** A question is open: the action waits for the user, so the bar shows no loading state. */
  const asking = ref(false)
  const username = $cache.get('username')
  const { fileUrl } = useFileDown()
  const { partsVerified, nonePending } = useLocalParts((prompt) => ask(input.askParts(prompt)))

  /** Takes the step, or gives the reason why it can't be taken. */
  async function mainActionDo(validate: boolean): Promise<StepBlocker | undefined> {
    let blocker: StepBlocker | undefined
    await run(async () => {
      const position = locateInTime()
      const detail = await readyDetail()
      if (!detail) return
      if (verifiesLocalParts(detail, 'first') && !(await partsVerified(detail))) return

      const work = input.work.current(detail)
      blocker = validateStep(detail, work, validate)
      if (blocker) return toast(blocker.text, 3000)
      if (!(await saveForm(detail, work))) return
      if (asksVisitTime(detail) && !(await mayVisitNow(detail))) return
      if (!(await saveSop(detail, work))) return
      await carryOut({ detail, work, validate, position })
    })
    return blocker
  }

  const tempSaveAction = () =>
    run(async () => {
      const detail = await readyDetail()
      if (!detail) return
      if (await saveForm(detail, input.work.current(detail), noPosition)) toast('暂存成功')
    })

  const jieGuaEv = () =>
    run(async () => {
      const detail = input.detail.value
      if (!detail) return
      if (await callApi(saveHangdown, { incidentId: detail.incBaseInfo.incidentId })) {
        markOrderListsStale()
        input.work.resumed()
        toast('此工单已自动解挂')
      }
      await input.reload()
    })

  /**
   * Waits for a running reload. Returns the order if it is still in the tapped step and its form is
   * complete.
   */
  async function readyDetail(): Promise<IncidentDetail | undefined> {
    const step = input.detail.value?.incActivityInfo.activityRecordId
    if (!(await input.ready())) return undefined
    const detail = input.detail.value
    if (detail?.incActivityInfo.activityRecordId === step) return detail
    toast(moved, 3000)
    return undefined
  }

  async function ask<Answer>(question: Promise<Answer>): Promise<Answer> {
    asking.value = true
    const answer = await question
    asking.value = false
    return answer
  }
  const confirmed = (content: string) => ask(modal({ content }))

  // ---- Before the step ---------------------------------------------------------------------------

  async function saveForm(
    detail: IncidentDetail,
    work: CurrentWork,
    position?: Position,
  ): Promise<boolean> {
    if (!work.fields.length) return true
    const body = { ...position, ...tempSaveBody(detail, work.fields, fileUrl) }
    const failure = postFault(await sendDirect(tempSaveStep, body))
    if (failure) return refused(failure)
    markOrderListsStale()
    work.saved()
    return true
  }

  /** A failed save blocks the order only if it has mandatory service steps. */
  async function saveSop(detail: IncidentDetail, { sopSteps }: CurrentWork): Promise<boolean> {
    if (!sopSteps.length) return true
    const response = await sendDirect(modifyIncSop, sopBody(detail, sopSteps))
    if (directAnswerOf(response, 'SOP设置失败，请联系管理员')) markOrderListsStale()
    else if (sopSteps.some((step) => is(step.isNotSelect, 1))) return refused()
    return true
  }

  async function mayVisitNow(detail: IncidentDetail): Promise<boolean> {
    const { incidentId, currentActivityId } = stepIdsOf(detail)
    const answer = await callApi(
      validateVisitTime,
      { incidentId, currentActivityId },
      { codes: [500] },
    )
    return is(answer?.code, 500) ? confirmed(answer?.msg ?? '') : Boolean(answer)
  }

  async function refused(failure?: string): Promise<false> {
    if (failure) toast(failure, 3000)
    if (await input.checkStep()) toast(moved, 3000)
    return false
  }

  // ---- The step itself -----------------------------------------------------------------------------

  async function carryOut(tap: Tap): Promise<void> {
    switch (actionOf(tap.detail, username)) {
      case 'accept':
        return accept(tap)
      case 'nextStep':
        return goOn(tap)
      case 'interForward':
        return assign(tap)
      case 'closePage':
        return close(tap)
      case undefined:
        return undefined
    }
  }

  async function accept({ detail, position }: Tap): Promise<void> {
    if (await confirmed('是否确认接单?')) {
      await post(detail, acceptBody(detail, await located(position)), '接单')
    }
  }

  async function goOn({ detail, work, validate, position }: Tap): Promise<void> {
    if (needsLocation(detail) && !(await ask(locationAllowed()))) return
    const isRated = evaluationOf(detail, username) === 'freePerson'
    if (!isRated && !(await confirmed(stepQuestionOf(detail)))) return
    const body = stepBody(detail, work, await located(position), validate)
    // That page rates the agent and then posts the step itself.
    if (isRated) return page.open(`${folder}/pingJia/ziYouRenPingJia`, { id: body })
    if (marksVisit(detail)) {
      const { incidentId } = body
      const marked = await callApi(markIncVisitStatus, { incidentId, visitStatus: 2 })
      if (!marked) return void (await refused())
      markOrderListsStale()
      toast('操作成功')
    }
    await post(detail, body, '下一步')
  }

  async function post(detail: IncidentDetail, step: NextStepRecord, name: string): Promise<void> {
    const body = await ask(input.settle(detail, step))
    if (!body) return
    const failure = postFault(await sendDirect(nextStep, body))
    if (failure) return void (await refused(failure))
    markOrderListsStale()
    // Not awaited: the next step loads while the notice is shown.
    void modal({ content: `当前单据${name}成功！`, cancel: false })
    await input.reload()
  }

  async function assign({ detail, work, validate }: Tap): Promise<void> {
    if (!(await nonePending(detail))) return
    if (verifiesLocalParts(detail, 'assigning') && !(await partsVerified(detail, true))) return
    const warning = detail.incActivityInfo.activityMsgWarnContent
    if (previewsSettlement(detail)) {
      if (!(await ask(input.previewSettlement(detail)))) return
    } else if (warning && !(await confirmed(warning))) return
    page.open(`${folder}/sDetailPop/resign`, { id: resignRouteParam(detail, work, validate) })
  }

  async function close({ detail, work }: Tap): Promise<void> {
    const id = closeRouteParam(detail, work)
    if (evaluationOf(detail, username) === 'coordinator') {
      return page.open(`${folder}/pingJia/xeiTiaoPingJia`, { id })
    }
    const { incidentId, isShowDeliverySSLInfo } = detail.incBaseInfo
    if (is(isShowDeliverySSLInfo, 1) && !(await callApi(incDeliveryAdd, { incidentId }))?.data) {
      return toast('请维护交付信息并暂存')
    }
    page.open(`${folder}/sDetailPop/close`, { id })
  }

  return {
    busy: computed(() => busy.value && !asking.value),
    mainActionDo,
    tempSaveAction,
    jieGuaEv,
  }
}
