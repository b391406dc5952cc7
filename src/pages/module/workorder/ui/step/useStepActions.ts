import { computed, ref } from 'vue'
import { useFileDown } from '@/composables/files/fileDown'
import { located, startLocating, locationAllowed } from '@/composables/incident/stepPosition'
import { busyNotice, useBusy } from '@/composables/useBusy'
import { loadedData } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { isSame } from '@/core/values/plain'
import {
  conditionsOf,
  stepIdsOf,
  stepKeyOf,
  type IncidentDetail,
} from '@/data/incident/order/incidentDetail'
import { holdsValues } from '@/data/incident/step/activityForm'
import type { LocalPartPrompt } from '@/data/incident/step/localParts'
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
  confirmedSopIds,
  evaluationOf,
  marksVisit,
  needsLocation,
  noPosition,
  resignRouteParam,
  sopBody,
  sopStepsOf,
  stepBody,
  validateStep,
  stepQuestionOf,
  tempSaveBody,
  verifiesLocalParts,
  type NextStepRecord,
  type Position,
  type StepBlocker,
  type StepWork,
} from '@/data/incident/step/stepEngine'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import type { Order } from '../order/useGetDetail'
import type { PreviewSettlement, Settle } from '../settlement/settle'
import { useLocalParts, type PartsAnswer } from './useLocalParts'
import { requireClockIn, type useStepWork } from './useStepWork'

export interface StepActionsInput {
  order: Order
  work: ReturnType<typeof useStepWork>
  /** Whether all files of the form have been uploaded. If not, it tells the user. */
  allUploaded: () => boolean
  askParts: (prompt: LocalPartPrompt) => Promise<PartsAnswer>
  /** Whether the order has a delivery record, and nothing unsaved on it. */
  deliverySaved: () => Promise<boolean>
  previewSettlement: PreviewSettlement
  settle: Settle
}

/** The order, and what the user had entered on its step at a tap. */
interface Entered {
  detail: IncidentDetail
  work: StepWork
  /** The form's changes, which saving them ends. */
  draft: object
}

/** The state at a tap on the main button. */
interface Tap extends Entered {
  /** False for the button that skips the required fields. */
  validate: boolean
  position: Promise<Position>
}

const folder = 'pages/module/workorder'

/** What the foot bar does to the order. Each action is busy from its tap until it has ended. */
export function useStepActions(input: StepActionsInput) {
  const { order } = input
  const page = usePage()
  /** One tap can make several writes; `run` keeps the bar busy between them. */
  const { busy, run: runOnce } = useBusy()
  const { save } = useSave()
  /** Holds the form through all the writes and checks of a tap. */
  const run = (action: () => Promise<void>) =>
    runOnce(async () => {
      const release = page.hold(busyNotice)
      await action().finally(release)
    })
  /** A question is open: the action waits for the user, so the bar shows no loading state. */
  const asking = ref(false)
  const username = $cache.get('username')
  const { fileUrl } = useFileDown()
  const { partsVerified, nonePending } = useLocalParts((prompt) => ask(input.askParts(prompt)))

  /** Takes the step, or gives the reason why it can't be taken. */
  async function mainActionDo(validate: boolean): Promise<StepBlocker | undefined> {
    let blocker: StepBlocker | undefined
    if (!input.allUploaded()) return undefined
    await run(async () => {
      const position = startLocating()
      const entered = await readyInput()
      if (!entered) return
      const { detail, work } = entered

      const isAllowed = async () => {
        if (verifiesLocalParts(detail, 'first') && !(await partsVerified(detail))) return false
        if (!page.isInFront()) return false
        blocker = validateStep(detail, work, validate)
        if (blocker) toast(blocker.text, 3000)
        return !blocker
      }
      const isSaved = work.fields.length ? saveForm(entered, { prepare: isAllowed }) : isAllowed()
      if (!(await isSaved) || !page.isInFront()) return
      if (asksVisitTime(detail) && !(await mayVisitNow(detail))) return
      if (!page.isInFront() || !(await saveSop(detail, work))) return
      if (page.isInFront()) await carryOut({ ...entered, validate, position })
    })
    return blocker
  }

  const tempSaveAction = () =>
    run(async () => {
      const entered = await readyInput()
      if (entered) await saveForm(entered, { notice: '暂存成功' }, noPosition)
    })

  const jieGuaEv = () =>
    run(async () => {
      const detail = order.detail.value
      if (!detail) return
      await save({
        ...order.writing,
        send: () => write(saveHangdown, { incidentId: detail.incBaseInfo.incidentId }),
        isDone: () => order.shows((now) => !conditionsOf(now).hungUp),
        notice: '此工单已自动解挂',
        accepted() {
          requireClockIn(detail)
          void order.resetDetailsRequest()
        },
        leave: false,
      })
    })

  /** Takes the input, and waits for a running reload of the order. */
  async function readyInput(): Promise<Entered | undefined> {
    const { draft, workOn } = input.work.entered()
    const form = await page.whileSaving(order.loadedForm)
    const detail = order.detail.value
    return form && detail && page.isInFront() ? { detail, work: workOn(detail), draft } : undefined
  }

  async function ask<Answer>(question: Promise<Answer>): Promise<Answer> {
    asking.value = true
    try {
      return await question
    } finally {
      asking.value = false
    }
  }
  const confirmed = (content: string) => ask(page.ask(content))

  // ---- Before the step ---------------------------------------------------------------------------

  const isShown = (detail: IncidentDetail) => stepKeyOf(detail) === stepKeyOf(order.detail.value)

  const saveForm = (
    { detail, work: { fields }, draft }: Entered,
    steps: { prepare?: () => Promise<boolean>; notice?: string },
    position?: Position,
  ) =>
    save({
      ...order.writing,
      ...steps,
      input: { ...position, ...tempSaveBody(detail, fields, fileUrl) },
      draft,
      send: (body) => write(tempSaveStep, body, { direct: true }),
      isDone: async () => isShown(detail) && holdsValues(await loadedData(order.stepForm), fields),
      leave: false,
    })

  /**
   * A failed save blocks the order only if it has mandatory service steps. The switches stay in
   * their draft, and the next tap sends all of them again.
   */
  async function saveSop(detail: IncidentDetail, { sopSteps }: StepWork): Promise<boolean> {
    if (!sopSteps.length) return true
    const isSaved = await save({
      ...order.writing,
      input: sopBody(detail, sopSteps),
      send: (body) =>
        write(modifyIncSop, body, {
          direct: true,
          texts: { refused: 'SOP设置失败，请联系管理员' },
        }),
      isDone: (body) =>
        isShown(detail) &&
        order.shows((now) => isSame(body, sopBody(now, sopStepsOf(now, confirmedSopIds(now))))),
      leave: false,
    })
    return isSaved || (isShown(detail) && !sopSteps.some((step) => is(step.isNotSelect, 1)))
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
    if (needsLocation(detail) && !(await locationAllowed(page))) return
    const isRated = evaluationOf(detail, username) === 'freePerson'
    if (!(isRated ? page.isInFront() : await confirmed(stepQuestionOf(detail)))) return
    const body = stepBody(detail, work, await located(position), validate)
    // That page rates the agent and then posts the step itself.
    if (isRated) return page.open(`${folder}/pingJia/ziYouRenPingJia`, { id: body })
    if (marksVisit(detail) && !(await markVisit(detail))) return
    await post(detail, body, '下一步')
  }

  const markVisit = (detail: IncidentDetail) =>
    save({
      ...order.writing,
      send: () =>
        write(markIncVisitStatus, { incidentId: detail.incBaseInfo.incidentId, visitStatus: 2 }),
      isDone: () => isShown(detail) && !order.shows(marksVisit),
      notice: '操作成功',
      leave: false,
    })

  async function post(detail: IncidentDetail, step: NextStepRecord, name: string): Promise<void> {
    const body = page.isInFront() && (await ask(input.settle(detail, step)))
    if (!body) return
    await save({
      ...order.writing,
      draft: input.work.choices,
      send: () => write(nextStep, body, { direct: true }),
      isDone: () => !isShown(detail) && order.shows((now) => conditionsOf(now).live),
      accepted(answer) {
        // The next step loads while the notice is shown.
        void modal({ content: `当前单据${name}成功！`, cancel: false })
        if (answer) void order.resetDetailsRequest()
      },
      leave: false,
    })
  }

  async function assign({ detail, work, validate }: Tap): Promise<void> {
    if (!(await nonePending(detail)) || !page.isInFront()) return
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
    if (conditionsOf(detail).deliveryCard && !(await input.deliverySaved())) {
      if (page.isInFront()) toast('请维护交付信息并暂存')
      return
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
