import type { HttpResponse } from '@/core/request/http'
import { postFault, send } from '@/core/request'
import { is } from '@/core/values'
import type { StepIds } from '@/data/incident/order/incidentDetail'
import { workDetail } from '@/data/incident/order/endpoints'
import { markOrderChanged } from '@/data/incident/store'
import { modal, toast } from '@/platform/overlays'
import { frontRecord, usePage } from '@/platform/pages'

interface StepEnd {
  /** Side effects of success. Runs at the answer, even if the user has left the page. */
  accepted?: () => void
  notice: string
  /** The post leaves the order as it is, so nothing has to reload. */
  keepsOrder?: boolean
  /** Where the page leads when the notice has been read. */
  leave: () => void
}

/** Handles the answer to the post that ends a step: notice, refresh flags and navigation. */
export function useStepEnd(step: StepIds) {
  const page = usePage()
  /** Whether the user is on this page, or has gone back to the detail page of the same order. */
  const isHere = () =>
    page.isInFront() ||
    String(frontRecord('pages/module/workorder/detail', 'id')?.id) === String(step.incidentId)

  /** Leaves if the order has moved on: a lost answer may have been a success. */
  async function checkStep() {
    const [, response] = await send(workDetail, { incidentId: step.incidentId })
    const { incBaseInfo: base, incActivityInfo: activity } = response?.data.data || {}
    if (!base || !activity) return
    if (is(base.isBack, 0) && activity.activityRecordId === step.activityId) return
    toast('工单已更新，请核对后再操作', 3000)
    markOrderChanged()
    page.back()
  }

  /** Tells whether the server has accepted. If not, the user has read why and can try again. */
  return async (
    answer: Promise<HttpResponse | undefined>,
    { accepted, notice, keepsOrder, leave }: StepEnd,
  ): Promise<boolean> => {
    const failure = postFault(await answer)
    // Also after a failure, since the server may have saved all the same.
    if (!keepsOrder) markOrderChanged()
    if (failure) {
      toast(failure, 3000)
      void checkStep()
      return false
    }
    accepted?.()
    await modal({ content: notice, cancel: false })
    if (isHere()) leave()
    return true
  }
}
