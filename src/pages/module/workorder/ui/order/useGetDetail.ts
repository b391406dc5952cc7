import { onUnmounted, ref, shallowRef } from 'vue'
import { useGongChenMove } from '@/composables/incident/gongChenMove'
import type { Data } from '@/core/request/endpoint'
import { latest } from '@/core/latest'
import { callApi, send } from '@/core/request'
import { $store, markOrderListsStale } from '@/core/store'
import { is, listOf, type OrEmpty } from '@/core/values'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { hangUpOfferOf, hangUpQueryOf } from '@/data/incident/step/hangUp'
import { orderRefOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import type { ReminderRecord } from '@/data/incident/history/reminders'
import { getReminderListByIncidentId } from '@/data/incident/history/endpoints'
import { getIncKpiInfo, workDetail } from '@/data/incident/order/endpoints'
import { getIncActivityForm, getProsessActiveState } from '@/data/incident/step/endpoints'
import type { SlaKpiItem } from '@/data/incident/order/slaItem'
import { markOrderDetailStale } from '@/data/incident/store'
import { onShow, usePage } from '@/platform/pages'

export type LoadState = 'loading' | 'done' | 'failed'

const noForm: ActivityForm = { activityId: '', processInstanceId: '' }

/**
 * Loads a work order for the detail screens: when the page opens, and when it returns with
 * `flagImgAppGenXin` set. The old data stays visible during a reload.
 */
export function useGetDetail(incidentId: string) {
  /** Replaced as a whole by each load; nobody writes into it. */
  const detail = shallowRef<IncidentDetail>()
  const state = ref<LoadState>('loading')
  /** The form of the step that `detail` is in; undefined until its first answer. */
  const form = shallowRef<ActivityForm>()
  /** Of the newest load: `loading` from its start until the form has arrived. */
  const formState = ref<LoadState>('loading')
  /** The SLA items. Each answer replaces the list, which restarts the countdowns. */
  const countDown = shallowRef<SlaKpiItem[]>([])
  /** The customer's reminders, newest first. */
  const cuiDanRecordList = shallowRef<ReminderRecord[]>([])
  /** Whether and how the step can be hung up. */
  const yiData = shallowRef(hangUpOfferOf(undefined))
  /** The state of an engineering order's progress reports. No screen draws its button yet. */
  const gongChenMove = useGongChenMove(() => detail.value?.incBaseInfo)

  const page = usePage()
  const ask = latest()

  /** Loads everything anew; resolves when the record and its form have arrived, or failed. */
  async function resetDetailsRequest(): Promise<void> {
    await load()
    await catchUp()
  }

  async function load(): Promise<void> {
    // The user may have left while an action was under way.
    if (!page.isOpen()) return
    const isLatest = ask()
    $store.flagImgAppGenXin = false
    if (!detail.value) state.value = 'loading'
    formState.value = 'loading'
    void fill(countDown, callApi(getIncKpiInfo, { incidentId }), isLatest)

    const answer = await callApi(workDetail, { incidentId })
    if (!isLatest()) return
    if (answer?.data) return take(answer.data, isLatest)
    markOrderDetailStale()
    if (!detail.value) state.value = 'failed'
    formState.value = 'failed'
  }

  /** Asks once more for a form that didn't come. */
  async function reloadForm(): Promise<void> {
    if (!detail.value) return
    await loadForm(detail.value, ask())
    await catchUp()
  }

  /** The order may have moved on between its record and its form. */
  async function catchUp(): Promise<void> {
    const { activityId } = form.value ?? noForm
    const fits = !activityId || activityId === detail.value?.incActivityInfo.activityId
    if (formState.value === 'done' && !fits) await load()
  }

  /**
   * After a refused or unanswered step, checks silently whether the order has advanced anyway, and
   * if so shows the new step.
   */
  async function checkStep(): Promise<boolean> {
    const before = detail.value
    const [, response] = await send(workDetail, { incidentId })
    const { code, data } = response?.data ?? {}
    const isNews = is(code, 0) && data && !isShownStep(data)
    if (!isNews || detail.value !== before || formState.value === 'loading') return false
    markOrderListsStale()
    const isLatest = ask()
    void fill(countDown, callApi(getIncKpiInfo, { incidentId }), isLatest)
    await take(data, isLatest)
    return true
  }

  const isShownStep = ({ incActivityInfo: { activityRecordId } }: IncidentDetail) =>
    detail.value?.incActivityInfo.activityRecordId === activityRecordId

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
    formState.value = 'loading'
    const answer = await callApi(getIncActivityForm, orderRefOf(record.incBaseInfo))
    if (!isLatest()) return
    if (answer) form.value = answer.data || noForm
    formState.value = answer ? 'done' : 'failed'
  }

  async function loadHangUp(record: IncidentDetail, isLatest: () => boolean): Promise<void> {
    const answer = await callApi(getProsessActiveState, hangUpQueryOf(record))
    if (answer && isLatest()) yiData.value = hangUpOfferOf(answer.list)
  }

  onUnmounted(ask)
  void resetDetailsRequest()
  // The first show follows at once and finds the flag cleared.
  onShow(() => {
    if ($store.flagImgAppGenXin) void resetDetailsRequest()
  })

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
    reloadForm,
    checkStep,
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
