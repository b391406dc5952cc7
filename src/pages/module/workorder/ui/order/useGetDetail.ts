import { onUnmounted, ref, shallowRef, watch } from 'vue'
import { useGongChenMove } from '@/composables/incident/gongChenMove'
import type { Data } from '@/core/request/endpoint'
import { latest, newestRun } from '@/core/latest'
import { callApi, send } from '@/core/request'
import type { Outcome } from '@/core/request/write'
import { $store } from '@/core/store'
import { is, listOf, type OrEmpty } from '@/core/values'
import { isSame } from '@/core/values/plain'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { hangUpOfferOf, hangUpQueryOf } from '@/data/incident/step/hangUp'
import {
  completeDetail,
  conditionsOf,
  orderMovedText,
  orderRefOf,
  stepKeyOf,
  type IncidentDetail,
} from '@/data/incident/order/incidentDetail'
import type { ReminderRecord } from '@/data/incident/history/reminders'
import { getReminderListByIncidentId } from '@/data/incident/history/endpoints'
import { getIncKpiInfo, workDetail } from '@/data/incident/order/endpoints'
import { getIncActivityForm, getProsessActiveState } from '@/data/incident/step/endpoints'
import type { SlaKpiItem } from '@/data/incident/order/slaItem'
import { markOrderChanged } from '@/data/incident/store'
import { toast } from '@/platform/overlays'
import { onShow, usePage } from '@/platform/pages'

export type LoadState = 'loading' | 'done' | 'failed'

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
  const state = ref<LoadState>('loading')
  /** The form of the step that `detail` is in; undefined until its first answer. */
  const form = shallowRef<ActivityForm>()
  /** `loading` from the start of the newest load until its form has arrived. */
  const formState = ref<LoadState>('loading')
  /** The SLA items. Each answer replaces the list, which restarts the countdowns. */
  const countDown = shallowRef<SlaKpiItem[]>([])
  /** The customer's reminders, newest first. */
  const cuiDanRecordList = shallowRef<ReminderRecord[]>([])
  /** Whether and how the step can be hung up. */
  const yiData = shallowRef(hangUpOfferOf(undefined))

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

  /** Loads everything anew, the form included. Tells whether the record has arrived. */
  const resetDetailsRequest = (): Promise<boolean> =>
    loads.add(async () => {
      const hasLoaded = await load()
      await catchUp()
      return hasLoaded
    })

  /**
   * Waits for the record and its form as they are now, and loads them again if that has failed. For
   * actions that start from them.
   */
  const current = (): Promise<boolean> =>
    loads.isNeeded() || formState.value === 'failed' ? resetDetailsRequest() : loads.settled()

  async function load(): Promise<boolean> {
    // The user may have left while an action was under way.
    if (!page.isOpen()) return false
    const isLatest = ask()
    loadedAt = $store.flagImgAppGenXin
    state.value = formState.value = 'loading'
    void fill(countDown, callApi(getIncKpiInfo, { incidentId }), isLatest)

    const answer = await callApi(workDetail, { incidentId })
    if (!isLatest()) return false
    if (answer?.data) {
      await take(completeDetail(answer.data, incidentId), isLatest)
      return true
    }
    loadedAt = never
    state.value = formState.value = 'failed'
    return false
  }

  /** Reloads if the order has changed its step between the loads of record and form. */
  async function catchUp(): Promise<void> {
    const { activityId } = form.value ?? noForm
    const fits = !activityId || is(detail.value?.incActivityInfo.activityId, activityId)
    if (formState.value === 'done' && !fits) await load()
  }

  /** A refusal may mean that somebody else has moved the order. If so, its pages reload. */
  async function checkStep(): Promise<void> {
    const before = detail.value
    if (!before || !page.isOpen()) return
    const [, response] = await send(workDetail, { incidentId })
    const { code, data } = response?.data ?? {}
    if (!is(code, 0) || !data || detail.value !== before || formState.value === 'loading') return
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

  async function take(record: IncidentDetail, isLatest: () => boolean): Promise<void> {
    if (!isShownStep(record)) {
      form.value = undefined
      yiData.value = hangUpOfferOf(undefined)
    }
    detail.value = record
    state.value = 'done'
    void loadHangUp(record, isLatest)
    void fill(
      cuiDanRecordList,
      callApi(getReminderListByIncidentId, { incidentId, sort: 0 }),
      isLatest,
    )
    void gongChenMove.getWindowInfo()
    await loadForm(record, isLatest)
  }

  async function loadForm(record: IncidentDetail, isLatest: () => boolean): Promise<void> {
    const order = orderRefOf(record.incBaseInfo)
    // A refusal must not block the step: it goes on with the fields that are there.
    const answer = await callApi(getIncActivityForm, order, { optional: true })
    if (!isLatest()) return
    if (answer) form.value = answer.data || (!is(answer.code, 0) && form.value) || noForm
    formState.value = answer ? 'done' : 'failed'
  }

  async function loadHangUp(record: IncidentDetail, isLatest: () => boolean): Promise<void> {
    const answer = await callApi(getProsessActiveState, hangUpQueryOf(record))
    if (answer && isLatest()) yiData.value = hangUpOfferOf(answer.list)
  }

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
    form,
    formState,
    countDown,
    cuiDanRecordList,
    yiData,
    gongChenMove,
    resetDetailsRequest,
    reloadOnReturn,
    current,
    writing,
    shows,
  }
}

/** Stores the list of an answer, unless the request failed or is outdated. */
async function fill<Item>(
  list: { value: Item[] },
  request: Promise<Data<OrEmpty<Item[]>> | undefined>,
  isLatest: () => boolean,
): Promise<void> {
  const answer = await request
  if (answer && isLatest()) list.value = listOf(answer.data)
}
