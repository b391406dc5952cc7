import { reactive } from 'vue'
import { callApi } from '@/core/request'
import { is, isOn, toCount } from '@/core/values'
import { orderRefOf, type IncidentBase } from '@/data/incident/order/incidentDetail'
import { getWindowInfo as windowInfoEndpoint } from '@/data/incident/order/endpoints'
import { openPage } from '@/platform/pages'
import { useDrag } from '../useDrag'

/** The floating button that leads from an engineering order to its progress reports. */
export function useGongChenMove(order: () => IncidentBase | undefined, reloadOnReturn: () => void) {
  const button = reactive({
    /** 0: grey and inactive. 1 and 2: shows a count. 3: has a style of its own. */
    gongChengType: undefined as number | undefined,
    unReadCount: 0,
    isShowAddBtn: false,
  })

  /** To call whenever the order has been loaded. */
  async function getWindowInfo(): Promise<void> {
    const asked = order()
    if (!asked || !is(asked.isOpenSslOrder, 1)) return
    const answer = await callApi(windowInfoEndpoint, orderRefOf(asked))
    if (!answer) return
    button.gongChengType = toCount(answer.state)
    if (is(answer.state, 1) || is(answer.state, 2)) {
      button.unReadCount = toCount(answer.unReadCount)
      button.isShowAddBtn = isOn(answer.isShowAddBtn)
    }
  }

  function jinduHuiBaoEv(): void {
    const shown = order()
    if (!shown || button.gongChengType === 0) return
    reloadOnReturn()
    const { incidentId, projectId, isBack } = shown
    void openPage('pages/module/workorder/progress-hui-Bao-Page/gongDan-hui-Bao-Page', {
      param: { incidentId, projectId, isBack, isShowAddBtn: button.isShowAddBtn },
    })
  }

  return { button, ...useDrag(400), getWindowInfo, jinduHuiBaoEv }
}

/** Opens the list of the engineering orders. */
export const navGongChengPage = () =>
  openPage('pages/tabBar/home/gong-cheng-order-page/gong-cheng-order-page')
