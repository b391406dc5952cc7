/*
 * Follows the period in which an order can be grabbed, and sends the grab. A watcher on the order
 * sets the phase and starts a countdown to the next boundary; when that ends, the same function
 * runs again, so the phase moves on without a reload.
 */
import { ref, watch, type Ref } from 'vue'
import { useCountdown } from '@/composables/useCountdown'
import { useSave } from '@/composables/useSave'
import { readDate } from '@/core/values/dates'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { markOrderListsStale } from '@/core/store'
import { is } from '@/core/values'
import { grabPhaseOf } from '@/data/incident/stage/grab'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { grabInc, validateGrabState } from '@/data/incident/stage/endpoints'
import { serverNow } from '@/platform/clock'
import { toast } from '@/platform/overlays'
import { switchTab } from '@/platform/pages'

/** Grabs an order that is offered to several engineers. No screen offers it yet. */
export function useQiangDan(
  detail: Readonly<Ref<IncidentDetail | undefined>>,
  reload: () => unknown,
) {
  const { busy, save } = useSave()
  const phase = ref<ReturnType<typeof grabPhaseOf>>()
  /** The seconds until grabbing begins, or ends. */
  const { left, start, stop } = useCountdown(renew)
  watch(detail, renew, { immediate: true })

  // The old countdown is stopped first, because the new order may have no boundary to count to and
  // would leave the old one running.
  function renew(): void {
    stop()
    phase.value = detail.value && grabPhaseOf(detail.value)
    const { grabStartTiem = '', grabEndTime = '' } = detail.value?.incBaseInfo ?? {}
    // Picks the boundary at which the phase changes next: the start while `before`, the end while
    // `open`, and none when `over` or without an order.
    const change = { before: grabStartTiem, open: grabEndTime, over: '' }[phase.value ?? 'over']
    const moment = readDate(change)
    // Milliseconds become seconds, measured by the server's clock: at 08:59 with a start at 09:00,
    // 60000 / 1000 gives 60.
    if (moment) start((moment.getTime() - serverNow()) / 1000)
  }

  const mainActionDoPick = () =>
    save({
      input: detail.value?.incBaseInfo.incidentId ?? '',
      // Judges the order's own flag instead of the input, and its message stops the grab before a
      // request is sent.
      validate: () =>
        is(detail.value?.allowGrabIncOrder, 1)
          ? undefined
          : '您名下的单子与当前工单的预约上门时间重叠，无法抢',
      confirm: '请确认是否抢单?',
      send: (incidentId) =>
        write(
          grabInc,
          { incidentId },
          { direct: true, texts: { unanswered: '网络异常，请重新连接网络' } },
        ),
      changed: markOrderListsStale,
      reload,
      // The text shown is the one the server answered with, not a fixed notice.
      accepted: ({ msg }) => toast(msg),
      leave: () => switchTab('pages/tabBar/home/home'),
    })

  /** Loads the current grab status. */
  const checkGrabState = async (grabId: string) => {
    if (!detail.value) return undefined
    const { incidentId } = detail.value.incBaseInfo
    // Undefined can mean that no order is loaded, or that the request gave no answer.
    return (await callApi(validateGrabState, { incidentId, grabId }))?.data
  }

  return { busy, phase, left, mainActionDoPick, checkGrabState }
}
