import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is, toCount } from '@/core/values'
import { cardOwner } from '@/data/wallet/bankCard'
import { isHuichengjie, toWithdrawal, yzSpBank } from '@/data/wallet/endpoints'
import { withdrawalOf } from '@/data/wallet/withdrawal'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { usePlatformCard } from '../../ui/platformCard'
import type { WalletLists } from './useWalletLists'

/** Withdraws the selected commissions or incentives, one withdrawal at a time. */
export function useWithdrawal(reloadFigures: () => void) {
  const page = usePage()
  const { busy, save } = useSave()
  const reconcileCard = usePlatformCard()

  /** An engineer who is paid through the settlement platform needs the same card on both sides. */
  async function isCardReady(): Promise<boolean> {
    const platform = await callApi(isHuichengjie, cardOwner())
    if (!platform || !page.isInFront()) return false
    if (!is(platform.data, 1)) return true
    const check = await callApi(yzSpBank, cardOwner())
    return !!check && page.isInFront() && (await reconcileCard(check.msg)) === 'agreed'
  }

  function withdraw({ kind, footer, selected, withdrawable, inProgress, select }: WalletLists) {
    Object.assign(footer, { highlighted: 'withdraw', allSelect: false })
    const rows = selected.value
    const { question, fields } = withdrawalOf(kind, rows)
    const total = toCount(withdrawable.scollerTotal)

    async function reload(): Promise<boolean> {
      const [isRenewed] = await Promise.all([withdrawable.renew(), inProgress.reloadData()])
      select(selected.value)
      return isRenewed
    }

    return save({
      validate() {
        if (!total) return '没有提现工单'
        return rows.length ? undefined : '请选择提现工单'
      },
      async prepare() {
        if (kind === 0 && !(await isCardReady())) return false
        // The selection may have changed during the check; it must agree with the question.
        select(rows)
        const isConfirmed = await page.ask(question)
        if (!isConfirmed) select([])
        return isConfirmed
      },
      creates: true,
      send: () =>
        write(toWithdrawal, fields, { texts: kind === 1 ? { refused: '没有绑定银行卡' } : {} }),
      changed: reloadFigures,
      reload,
      isDone() {
        if (selected.value.length) return false
        // The rows may also be missing because they lie beyond the reloaded pages.
        return toCount(withdrawable.scollerTotal) <= total - rows.length || undefined
      },
      async failed(failure) {
        if (failure.message) toast(failure.message)
        const refusal = failure.state === 'refused' && failure.answer
        // Some of the rows may have been withdrawn or blocked meanwhile.
        if (refusal) {
          reloadFigures()
          void reload()
        }
        if (kind === 0 || !refusal || refusal.errorCode) return
        await new Promise((resolve) => setTimeout(resolve, 1500))
        page.open('pages/module/mine/judge/yinXingKa')
      },
      accepted(answer) {
        if (!answer || !page.isInFront()) toast('提交成功')
        // Without an answer the lists have been reloaded, and the batch's number is not known.
        if (!answer) return
        void withdrawable.reset()
        void inProgress.reset()
        const param = JSON.stringify((answer.data && answer.data.withdrawalBatchesCode) || '')
        page.open('pages/module/mine/judge/tixianScuess', { param })
      },
      leave: false,
    })
  }

  return { busy, withdraw }
}
