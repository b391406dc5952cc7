import { send } from '@/core/request'
import { isTiaoHomeEv } from '@/core/session/account'
import { is } from '@/core/values'
import { completeDetail, conditionsOf, type StepIds } from '@/data/incident/order/incidentDetail'
import { workDetail } from '@/data/incident/order/endpoints'
import { markOrderChanged, orderMovedText } from '@/data/incident/store'
import { modal, toast } from '@/platform/overlays'
import { frontRecord, goBack, usePage } from '@/platform/pages'
import { useSave, type SaveSteps } from '../useSave'

type Sending = 'input' | 'draft' | 'validate' | 'prepare' | 'confirm' | 'send'

interface StepEnd<Input, Ready> extends Pick<SaveSteps<Input, Ready>, Sending> {
  /** Side effects of success. Runs at the answer, even if the user has left the page. */
  accepted?: () => void
  /** Runs after the message of a failure. */
  failed?: () => unknown
  notice: string
  /** The post only adds a note to the step, so the order's state says nothing about it. */
  keepsOrder?: boolean
  /**
   * Where to go after the success notice: 1 to the detail page, 2 to the page below it, "all" to
   * the tab with the lists.
   */
  pagesBack: 1 | 2 | 'all'
}

/**
 * `useSave` for the request that ends an order's step. Adds the check after a lost answer, the
 * refresh flags and the navigation back.
 */
export function useStepEnd({ incidentId, activityId }: StepIds) {
  const page = usePage()
  const { save } = useSave()

  /** Only an order's foot bar leads to these pages. A refused order keeps its step, but loses it. */
  async function hasMovedOn(): Promise<boolean | undefined> {
    const [, response] = await send(workDetail, { incidentId })
    const record = response?.data.data
    if (!record || !record.incBaseInfo) return undefined
    const now = completeDetail(record, incidentId)
    const current = now.incActivityInfo.activityRecordId
    if (!conditionsOf(now).footBar) return true
    return current ? !is(current, activityId) : undefined
  }

  /**
   * If the user went back to the order's detail page during the request, navigate on from there.
   */
  function leaveDetail(pagesBack: StepEnd<never, never>['pagesBack']): void {
    if (!is(frontRecord('pages/module/workorder/detail', 'id')?.id, incidentId)) return
    if (pagesBack === 'all') void isTiaoHomeEv()
    else if (pagesBack === 2) void goBack()
  }

  return <Input = undefined, Ready = undefined>({
    accepted,
    failed,
    notice,
    keepsOrder,
    pagesBack,
    ...steps
  }: StepEnd<Input, Ready>): Promise<boolean> =>
    save<Input, Ready>({
      ...steps,
      creates: keepsOrder,
      changed: keepsOrder ? undefined : markOrderChanged,
      reload: false,
      isDone: keepsOrder ? undefined : hasMovedOn,
      failed({ message }) {
        // The reason may be that somebody else has moved the order.
        markOrderChanged()
        if (message) toast(message, 3000)
        return failed?.()
      },
      async accepted(answer) {
        accepted?.()
        if (!answer) {
          // The answer was lost and only the reload shows that the order moved, so show its new
          // state.
          pagesBack = 1
          return toast(orderMovedText, 3000)
        }
        await modal({ content: notice, cancel: false })
        if (!page.isOpen()) leaveDetail(pagesBack)
      },
      leave: () => (pagesBack === 'all' ? isTiaoHomeEv() : page.back(pagesBack)),
    })
}
