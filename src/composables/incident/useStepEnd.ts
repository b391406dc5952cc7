import type { HttpResponse } from '@/core/http'
import { postFault, send } from '@/core/request'
import { $store } from '@/core/store'
import { is } from '@/core/values'
import type { StepIds } from '@/data/incident/order/incidentDetail'
import { workDetail } from '@/data/incident/order/endpoints'
import { modal, toast } from '@/platform/overlays'
import { frontRecord, usePage } from '@/platform/pages'

interface StepEnd {
  /** What the server's yes changes elsewhere. It does so at once, also when the user has left. */
  accepted?: () => void
  notice: string
  /** Where the page leads when the notice has been read. */
  leave: () => void
}

/** For the pages on which a step of an order ends: what follows what they post. */
export function useStepEnd(step: StepIds) {
  const page = usePage()
  /** Whether the user is on this page, or has gone back to the detail page of the same order. */
  const isHere = () =>
    page.isInFront() ||
    String(frontRecord('pages/module/workorder/detail', 'id')?.id) === String(step.incidentId)

  /** A lost answer may have been a yes, and after a no the order may be with somebody else. */
  async function checkStep() {
    const [, response] = await send(workDetail, { incidentId: step.incidentId })
    const { incBaseInfo: base, incActivityInfo: activity } = response?.data.data || {}
    if (!base || !activity) return
    if (is(base.isBack, 0) && activity.activityRecordId === step.activityId) return
    toast('工单已更新，请核对后再操作', 3000)
    page.back()
  }

  /** Tells whether the server has accepted. If not, the user has read why and can try again. */
  return async (
    answer: Promise<HttpResponse | undefined>,
    { accepted, notice, leave }: StepEnd,
  ): Promise<boolean> => {
    const fault = postFault(await answer)
    // Also after a failure: what the server has really done must be there to see.
    $store.flagImgAppGenXin = true
    $store.isWrokerGenXiin = true
    if (fault) {
      toast(fault, 3000)
      void checkStep()
      return false
    }
    accepted?.()
    await modal({ content: notice, cancel: false })
    if (isHere()) leave()
    return true
  }
}
