import { ref } from 'vue'
import { useLoad, waitUntilCurrent } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { $store } from '@/core/store'
import { is } from '@/core/values'
import { cardOwner, loadBoundCard } from '@/data/wallet/bankCard'
import * as api from '@/data/wallet/endpoints'
import { actionSheet, toast, waitFor } from '@/platform/overlays'
import { onShow, usePage } from '@/platform/pages'
import { usePlatformCard } from './platformCard'

/** The bank-card tab: the bound card, the settlement-platform check, and add, edit and unbind. */
export function useShiMing(loadHolderName: () => Promise<string | undefined>) {
  const page = usePage()
  const bound = useLoad(loadBoundCard, { lazy: true })
  // Also on return: the card form may have saved a card although its answer was lost.
  onShow(bound.reload)
  /** Only an engineer who is known to be outside the settlement platform manages the card here. */
  const canManage = ref(false)

  const reconcileCard = usePlatformCard()
  /** Resolves to whether the card may have changed; `undefined` after a failure. */
  async function compareWithPlatform(): Promise<boolean | undefined> {
    const platform = await callApi(api.isHuichengjie, cardOwner())
    canManage.value = !!platform && !is(platform.data, 1)
    if (!platform || canManage.value) return false
    const check = await callApi(api.yzSpBankSigned)
    if (!check || !page.isInFront() || (await reconcileCard(check.msg)) === 'failed') return
    return check.msg !== 'ok'
  }
  let isChecking = false
  /** Checks the platform and then loads the card. A check that is under way serves a further tap. */
  async function checkPlatform(loadCard = bound.reload): Promise<void> {
    if (isChecking) return
    isChecking = true
    const hasChanged = await compareWithPlatform().finally(() => (isChecking = false))
    if (hasChanged !== undefined) await (hasChanged ? bound.reload() : loadCard())
  }

  async function addCard() {
    // The form's holder can't be typed, so the form opens only once the name is known.
    const openAccountName = await waitFor(async () => {
      const name = await loadHolderName()
      return name !== undefined && (await callApi(api.beforeBindingBankCard)) ? name : undefined
    })
    if (openAccountName === undefined) return
    page.open('pages/module/mine/judge/addBankCardPage', { a: { openAccountName } })
  }

  const { save } = useSave()
  async function openMenu() {
    const chosen = await actionSheet(['编辑', '解绑'])
    if (chosen === undefined) return
    // After a change the page still shows the earlier card.
    if (!(await waitUntilCurrent(bound)) || !page.isInFront()) return
    const card = bound.data?.card
    if (!card) return toast('请去添加银行卡')
    if (chosen === 0) {
      $store.editedBankCard = card
      return page.open('pages/module/mine/judge/addBankCardPage', { param: { id: card.id } })
    }
    await save({
      confirm: '您确定要解绑吗?',
      send: () => write(api.unbindBankCard, { id: card.id }),
      reload: bound.reload,
      isDone: () => !is(bound.data?.card?.id, card.id),
      accepted: () => (bound.data = {}),
      leave: false,
    })
  }

  return { bound, canManage, checkPlatform, addCard, openMenu }
}
