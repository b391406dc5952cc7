import { computed, ref } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { $cache } from '@/core/cache'
import { latest } from '@/core/latest'
import { callApi, send } from '@/core/request'
import { goLogin } from '@/core/session'
import { $store } from '@/core/store'
import { listOf, toCount, type ServerCode } from '@/core/values'
import { supplementProtocol } from '@/data/home/endpoints'
import { realNamePromptOf } from '@/data/home/realName'
import { getSpUserInfo as spUserEndpoint } from '@/data/wallet/endpoints'
import { usePage } from '@/platform/pages'
import type { Prompt } from './useHomePrompts'

/** The checks for pending agreements and for the real-name verification. */
export function useRenZheng(ask: (prompt: Prompt) => void) {
  const page = usePage()

  /** The agreements still to accept. A refusal counts as none. */
  const agreements = useLoad(
    async () => {
      const [, response] = await send(supplementProtocol)
      return response && listOf(response.data?.isSupplement)
    },
    { lazy: true },
  )

  /** Resolves to whether the other checks may follow. */
  const getXeiyiData = async (): Promise<boolean> =>
    (await agreements.reload()) && page.isOpen() && !agreements.data?.length

  // Unknown until the server answers. `isShiMingFlag` outlives the page, and by itself would block
  // an engineer who is exempt from the verification.
  const isNewSp = ref<ServerCode>()
  const realNameText = computed(() =>
    isNewSp.value === undefined
      ? undefined
      : realNamePromptOf($store.isShiMingFlag, $cache.get('isSpUser'), isNewSp.value),
  )
  /** The server has answered, or failed to. */
  const isRealNameChecked = ref(false)
  const askRealName = latest()

  async function getSpUserInfo(): Promise<void> {
    const isLatest = askRealName()
    const answer = await callApi(spUserEndpoint)
    if (!isLatest() || !page.isOpen()) return
    isRealNameChecked.value = true
    if (!answer) return
    const { spUser } = answer
    isNewSp.value = (spUser && spUser.isNewSp) || ''
    $store.isShiMingFlag = spUser ? toCount(spUser.isCertification) : 1
    isRealNameFn()
  }

  function isRealNameFn(): void {
    if (!realNameText.value) return
    ask({
      content: realNameText.value,
      cancel: '取消',
      confirm: '去认证',
      onConfirm: () => page.open('pages/module/mine/judge/yinXingKa'),
      onCancel: goLogin,
      recurring: true,
    })
  }

  return { agreements, realNameText, isRealNameChecked, getXeiyiData, getSpUserInfo, isRealNameFn }
}
