/*
 * Combines the loads of the profile, the receiving range and the wallet amounts into one object
 * for the view. The computed values follow the answers as they arrive, and `reload` starts the
 * loads side by side.
 */
import { computed } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { shownAmount } from '@/core/values/money'
import { getReceivingRange, userInfo } from '@/data/profile/endpoints'
import { provincesOf } from '@/data/profile/profile'
import { getAmountCount } from '@/data/wallet/endpoints'

/**
 * `as const` keeps the field names literal, so that they can index the wallet answer with type
 * checking.
 */
const figures = [
  { label: '待确认(元)', field: 'dQrMoney' },
  { label: '待提现(元)', field: 'dTxMoney' },
  { label: '已提现(元)', field: 'yTxMoney' },
] as const

/** What the 我的 tab shows. Each section keeps its content until its own next answer. */
export function usePeiZhiMyInfo() {
  const lazy = { lazy: true }
  const profile = useLoad(() => callApi(userInfo), lazy)
  const range = useLoad(async () => {
    const answer = await callApi(getReceivingRange)
    return answer && provincesOf(answer.treeList)
  }, lazy)
  // A null `data` becomes `undefined`, so the amounts then fall back to `00.00`.
  const money = useLoad(async () => (await callApi(getAmountCount))?.data || undefined, lazy)

  return {
    user: computed(() => profile.data?.user || undefined),
    profile,
    range,
    myMoneyDataInfo: computed(() =>
      figures.map(({ label, field }) => ({
        label,
        value: shownAmount(money.data?.[field] ?? '00.00'),
      })),
    ),
    // Settles when the loads have all ended, or rejects with the first that rejects.
    reload: () => Promise.all([profile.reload(), range.reload(), money.reload()]),
  }
}
