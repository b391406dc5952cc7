import { ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { isTiaoHomeEv } from '@/core/account'
import { answerOf } from '@/core/http'
import { $store } from '@/core/store'
import {
  refusalBody,
  refusalFault,
  unableVisitBody,
  unableVisitFault,
  type Refusal,
  type UnableVisit,
} from '@/data/incident/stage/acceptStage'
import {
  markIncVisitStatus,
  refuseIncByEngineer,
  sureAcceptByEngineer,
} from '@/data/incident/requests'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { loadedForm } from '../order/loadedForm'
import type { useGetDetail } from '../order/useGetDetail'

/** Takes an order or refuses it, and tells whether its visit can take place. */
export function useAcceptStage(order: ReturnType<typeof useGetDetail>) {
  const page = usePage()
  const { busy, run } = useBusy()
  /** What the dialog asks the reason for, and whether it is open. */
  const asked = ref<'refusal' | 'unableVisit'>('refusal')
  const isAsking = ref(false)
  const incidentId = () => order.detail.value?.incBaseInfo.incidentId ?? ''

  function ask(what: 'refusal' | 'unableVisit') {
    asked.value = what
    isAsking.value = true
  }

  const accept = () =>
    run(async () => {
      if (!(await modal({ content: '请是否确认接单？' }))) return
      if (!(await answerOf(sureAcceptByEngineer(incidentId())))) return
      $store.isWrokerGenXiin = true
      toast('接单成功')
      await pause()
      await order.resetDetailsRequest()
    })

  const refuse = (refusal: Refusal) =>
    run(async () => {
      const fault = refusalFault(refusal)
      if (fault) return toast(fault)
      const form = await loadedForm(order)
      const body = form && refusalBody(incidentId(), form, refusal)
      if (!body || !(await answerOf(refuseIncByEngineer(body)))) return
      $store.isWrokerGenXiin = true
      isAsking.value = false
      toast('拒单成功')
      await leave()
    })

  const confirmVisit = () =>
    run(async () => {
      if (!(await modal({ content: '请是否确认上门？' }))) return
      if (await answerOf(markIncVisitStatus({ incidentId: incidentId(), visitStatus: 2 }))) {
        $store.isWrokerGenXiin = true
        toast('操作成功')
      }
      await order.resetDetailsRequest()
    })

  const cancelVisit = (unable: UnableVisit) =>
    run(async () => {
      const fault = unableVisitFault(unable)
      if (fault) return toast(fault)
      const form = await loadedForm(order)
      if (!form) return
      const body = unableVisitBody(incidentId(), form, unable)
      const accepted = await answerOf(markIncVisitStatus(body))
      void order.resetDetailsRequest()
      if (!accepted) return
      $store.isWrokerGenXiin = true
      isAsking.value = false
      await leave()
    })

  /** Time to read what has been said. */
  const pause = () => new Promise<void>((over) => page.later(1000, over))

  /** The order is no longer the user's. */
  async function leave() {
    await pause()
    if (page.isVisible()) isTiaoHomeEv()
  }

  return { busy, asked, isAsking, ask, accept, refuse, confirmVisit, cancelVisit }
}
