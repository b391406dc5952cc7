import { ref, watch, type Ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useCountdown } from '@/composables/useCountdown'
import { readDate } from '@/core/values/dates'
import { answerOf } from '@/core/request/http'
import { callApi, send } from '@/core/request'
import { markOrderListsStale } from '@/core/store'
import { is } from '@/core/values'
import { grabPhaseOf } from '@/data/incident/stage/grab'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { grabInc, validateGrabState } from '@/data/incident/stage/endpoints'
import { modal, toast } from '@/platform/overlays'
import { switchTab, usePage } from '@/platform/pages'

/** Grabs an order that is offered to several engineers. No screen offers it yet. */
export function useQiangDan(detail: Readonly<Ref<IncidentDetail | undefined>>) {
  const page = usePage()
  const { busy, run } = useBusy()
  const phase = ref<ReturnType<typeof grabPhaseOf>>()
  /** The seconds until grabbing begins, or ends. */
  const { left, start, stop } = useCountdown(renew)
  watch(detail, renew, { immediate: true })

  function renew(): void {
    stop()
    phase.value = detail.value && grabPhaseOf(detail.value)
    const { grabStartTiem = '', grabEndTime = '' } = detail.value?.incBaseInfo ?? {}
    const change = { before: grabStartTiem, open: grabEndTime, over: '' }[phase.value ?? 'over']
    const moment = readDate(change)
    if (moment) start((moment.getTime() - Date.now()) / 1000)
  }

  const mainActionDoPick = () =>
    run(async () => {
      if (!detail.value) return
      if (!is(detail.value.allowGrabIncOrder, 1)) {
        return toast('您名下的单子与当前工单的预约上门时间重叠，无法抢')
      }
      if (!(await modal({ content: '请确认是否抢单?' }))) return
      const { incidentId } = detail.value.incBaseInfo
      const [error, response] = await send(grabInc, { incidentId })
      if (error) return toast('网络异常，请重新连接网络')
      const answer = await answerOf([error, response])
      if (!answer) return
      toast(answer.msg)
      markOrderListsStale()
      if (page.isInFront()) void switchTab('pages/tabBar/home/home')
    })

  /** Loads the current grab status. */
  const checkGrabState = async (grabId: string) => {
    if (!detail.value) return undefined
    const { incidentId } = detail.value.incBaseInfo
    return (await callApi(validateGrabState, { incidentId, grabId }))?.data
  }

  return { busy, phase, left, mainActionDoPick, checkGrabState }
}
