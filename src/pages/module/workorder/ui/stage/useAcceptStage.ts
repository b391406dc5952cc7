import { useSave } from '@/composables/oldSave'
import { isTiaoHomeEv } from '@/core/session/account'
import { callApi } from '@/core/request'
import { markOrderListsStale } from '@/core/store'
import {
  refusalBody,
  validateRefusal,
  unableVisitBody,
  validateUnableVisit,
  type Refusal,
  type UnableVisit,
} from '@/data/incident/stage/acceptStage'
import {
  markIncVisitStatus,
  refuseIncByEngineer,
  sureAcceptByEngineer,
} from '@/data/incident/stage/endpoints'
import { usePage } from '@/platform/pages'
import { loadedForm } from '../order/loadedForm'
import type { useGetDetail } from '../order/useGetDetail'

/** Milliseconds for reading the toast before the screen changes. */
const delay = 1000

/** Accepts or refuses an order, and confirms or cancels its visit. */
export function useAcceptStage(order: ReturnType<typeof useGetDetail>) {
  const page = usePage()
  const { busy, save } = useSave()
  const incidentId = () => order.detail.value?.incBaseInfo.incidentId ?? ''

  /** Also follows a failure: a lost answer may have been a success. */
  function reload() {
    markOrderListsStale()
    return order.resetDetailsRequest()
  }

  const accept = () =>
    save({
      confirm: '请是否确认接单？',
      send: () => callApi(sureAcceptByEngineer, { incidentId: incidentId() }),
      notice: '接单成功',
      async accepted() {
        markOrderListsStale()
        await new Promise<void>((resolve) => page.later(delay, resolve))
        await order.resetDetailsRequest()
      },
      failed: reload,
      leave: false,
    })

  const refuse = (refusal: Refusal, closeDialog: () => void) =>
    save({
      validate: () => validateRefusal(refusal),
      async send() {
        const form = await loadedForm(order)
        return form && callApi(refuseIncByEngineer, refusalBody(incidentId(), form, refusal))
      },
      notice: '拒单成功',
      accepted() {
        markOrderListsStale()
        closeDialog()
      },
      failed: reload,
      delay,
      leave: isTiaoHomeEv,
    })

  const confirmVisit = () =>
    save({
      confirm: '请是否确认上门？',
      send: () => callApi(markIncVisitStatus, { incidentId: incidentId(), visitStatus: 2 }),
      notice: '操作成功',
      accepted: reload,
      failed: reload,
      leave: false,
    })

  const cancelVisit = (unable: UnableVisit, closeDialog: () => void) =>
    save({
      validate: () => validateUnableVisit(unable),
      async send() {
        const form = await loadedForm(order)
        return form && callApi(markIncVisitStatus, unableVisitBody(incidentId(), form, unable))
      },
      accepted() {
        closeDialog()
        void reload()
      },
      failed: reload,
      delay,
      leave: isTiaoHomeEv,
    })

  return { busy, accept, refuse, confirmVisit, cancelVisit }
}
