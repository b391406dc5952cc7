import { computed, onUnmounted, ref, shallowRef, watch } from 'vue'
import { useGongChenMove } from '@/composables/incident/gongChenMove'
import { loadedData, useLoad, type Load } from '@/composables/useLoad'
import { latest, newestRun } from '@/core/latest'
import { callApi, send } from '@/core/request'
import type { Outcome } from '@/core/request/write'
import { $store } from '@/core/store'
import { is, listOf } from '@/core/values'
import { isSame } from '@/core/values/plain'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { hangUpOfferOf, hangUpQueryOf } from '@/data/incident/step/hangUp'
import {
  completeDetail,
  conditionsOf,
  orderRefOf,
  stepKeyOf,
  type IncidentDetail,
} from '@/data/incident/order/incidentDetail'
import { getReminderListByIncidentId } from '@/data/incident/history/endpoints'
import { getIncKpiInfo, workDetail } from '@/data/incident/order/endpoints'
import { getIncActivityForm, getProsessActiveState } from '@/data/incident/step/endpoints'
import { markOrderChanged, orderMovedText } from '@/data/incident/store'
import { toast } from '@/platform/overlays'
import { onShow, usePage } from '@/platform/pages'

export type Order = ReturnType<typeof useGetDetail>

const noForm: ActivityForm = { activityId: '', processInstanceId: '' }

/**
 * Loads a work order for the detail screens: when the page opens, and again once `flagImgAppGenXin`
 * counts a change. The old data stays visible during a reload.
 */
export function useGetDetail(incidentId: string) {
  /** Replaced as a whole by each load, and never modified. */
  const detail = shallowRef<IncidentDetail>()
  /** Of the newest load of the record. */
  const state = ref<'loading' | 'done' | 'failed'>('loading')

  const never = -1
  /** The count of changes at the last load. */
  let loadedAt = never
  /** For what may change the order without saying so. */
  const reloadOnReturn = () => void (loadedAt = never)

  /** The state of an engineering order's progress reports. No screen draws its button yet. */
  const gongChenMove = useGongChenMove(() => detail.value?.incBaseInfo, reloadOnReturn)

  const page = usePage()
  const ask = latest()
  const loads = newestRun()

  /** Loads everything anew. Tells whether the record has arrived; the rest follows. */
  const resetDetailsRequest = (): Promise<boolean> => loads.add(load)

  /** Waits for a running load of the record, and repeats one that has failed. */
  const current = () => loads.current(resetDetailsRequest)

  async function load(): Promise<boolean> {
    // The user may have left while an action was under way.
    if (!page.isOpen()) return false
    const isLatest = ask()
    loadedAt = $store.flagImgAppGenXin
    state.value = 'loading'
    void kpis.reload()
    // Their card stands above the others, and would move them when it came later.
    void reminders.reload()

    const answer = await callApi(workDetail, { incidentId })
    if (!isLatest()) return false
    if (!answer?.data) {
      loadedAt = never
      state.value = 'failed'
      return false
    }
    const record = completeDetail(answer.data, incidentId)
    const isNewStep = !isShownStep(record)
    detail.value = record
    state.value = 'done'
    for (const { reset, reload } of [stepForm, hangUp]) void (isNewStep ? reset() : reload())
    void gongChenMove.getWindowInfo()
    return true
  }

  // ---- What belongs to the record ------------------------------------------------------------------

  const lazy = { lazy: true }
  const kpis = useLoad(async () => {
    const answer = await callApi(getIncKpiInfo, { incidentId })
    return answer && listOf(answer.data)
  }, lazy)
  const reminders = useLoad(async () => {
    const answer = await callApi(getReminderListByIncidentId, { incidentId, sort: 0 })
    return answer && listOf(answer.data)
  }, lazy)
  const hangUp = useLoad(async () => {
    const answer =
      detail.value && (await callApi(getProsessActiveState, hangUpQueryOf(detail.value)))
    return answer && hangUpOfferOf(answer.list)
  }, lazy)

  /** The last form didn't fit the record. The order is reloaded for that only once in a row. */
  let isCatchingUp = false
  /** The form of the step that `detail` is in. */
  const stepForm: Load<ActivityForm> = useLoad(async () => {
    if (!detail.value) return undefined
    const { incBaseInfo: base, incActivityInfo: activity } = detail.value
    // A refusal must not block the step: it goes on with the fields that are there.
    const answer = await callApi(getIncActivityForm, orderRefOf(base), { optional: true })
    if (!answer) return undefined
    const form = answer.data || (!is(answer.code, 0) && stepForm.data) || noForm
    const fits = !form.activityId || is(activity.activityId, form.activityId)
    isCatchingUp = !fits && !isCatchingUp
    if (!isCatchingUp) return form
    // The order has left the step since its record was loaded.
    await resetDetailsRequest()
    return undefined
  }, lazy)

  // ---- Writes --------------------------------------------------------------------------------------

  /** Waits for data of the order, and drops it if the order has left its step meanwhile. */
  async function inStep<Value>(loaded: () => Promise<Value>): Promise<Value | undefined> {
    const step = stepKeyOf(detail.value)
    const value = await loaded()
    if (!value || stepKeyOf(detail.value) === step) return value
    toast(orderMovedText, 3000)
    return undefined
  }
  /** The step's form, once record and form are current. */
  const loadedForm = () =>
    inStep(async () => ((await current()) ? loadedData(stepForm) : undefined))

  /** A refusal may mean that somebody else has moved the order. If so, its pages reload. */
  async function checkStep(): Promise<void> {
    const before = detail.value
    if (!before || !page.isOpen()) return
    const [, response] = await send(workDetail, { incidentId })
    const { code, data } = response?.data ?? {}
    if (!is(code, 0) || !data || detail.value !== before || state.value === 'loading') return
    const record = completeDetail(data, incidentId)
    if (isShownStep(record) && isSame(conditionsOf(record), conditionsOf(before))) return
    markOrderChanged()
    if (!isShownStep(record)) toast(orderMovedText, 3000)
  }

  /** Marks the lists and the order's other pages as outdated. This page reloads by itself. */
  function markChanged(): void {
    markOrderChanged()
    if (page.isInFront()) loadedAt = $store.flagImgAppGenXin
  }

  /** The steps that all writes on this order have in common, for `useSave`. */
  const writing = {
    prepare: () => inStep(current),
    changed: markChanged,
    reload: resetDetailsRequest,
    failed({ state, message }: Exclude<Outcome, { state: 'accepted' }>): void {
      if (!message) return
      toast(message, 3000)
      if (state === 'refused') void checkStep()
    },
  }

  /** Whether the order, as it was last loaded, passes the test. For the `isDone` of a write. */
  const shows = (test: (record: IncidentDetail) => boolean): boolean =>
    detail.value !== undefined && test(detail.value)

  const isShownStep = (record: IncidentDetail) => stepKeyOf(record) === stepKeyOf(detail.value)

  onUnmounted(ask)
  void resetDetailsRequest()
  const update = () => {
    if ($store.flagImgAppGenXin > loadedAt) void resetDetailsRequest()
  }
  // The first show follows at once, and finds the load that has just begun.
  onShow(update)
  watch(
    () => $store.flagImgAppGenXin,
    () => page.isVisible() && update(),
  )

  return {
    detail,
    state,
    stepForm,
    /** The SLA items. Each answer replaces the list, which restarts the countdowns. */
    countDown: computed(() => kpis.data ?? []),
    /** The customer's reminders, newest first. */
    cuiDanRecordList: computed(() => reminders.data ?? []),
    /** Whether and how the step can be hung up. */
    yiData: computed(() => hangUp.data ?? hangUpOfferOf(undefined)),
    gongChenMove,
    resetDetailsRequest,
    reloadOnReturn,
    current,
    loadedForm,
    writing,
    shows,
  }
}
