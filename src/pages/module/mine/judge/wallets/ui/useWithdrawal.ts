import { useBusy } from '@/composables/useBusy'
import { errCheck } from '@/core/request/http'
import { callApi, send } from '@/core/request'
import { is } from '@/core/values'
import { cardOwner } from '@/data/wallet/bankCard'
import { isHuichengjie, toWithdrawal, yzSpBank } from '@/data/wallet/endpoints'
import { withdrawalOf } from '@/data/wallet/withdrawal'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { reconcileCard } from '../../ui/platformCard'
import type { WalletLists } from './useWalletLists'

/** Withdraws the selected commissions or incentives, one withdrawal at a time. */
export function useWithdrawal(reloadFigures: () => void) {
  const page = usePage()
  const { busy, run } = useBusy()

  /** An engineer who is paid through the settlement platform needs the same card on both sides. */
  async function isCardReady(): Promise<boolean> {
    const platform = await callApi(isHuichengjie, cardOwner())
    if (!platform) return false
    if (!is(platform.data, 1)) return true
    const check = await callApi(yzSpBank, cardOwner())
    return !!check && page.isInFront() && (await reconcileCard(check.msg)) === 'agreed'
  }

  async function withdraw(wallet: WalletLists): Promise<void> {
    const { kind, footer, withdrawable, inProgress, select } = wallet
    Object.assign(footer, { highlighted: 'withdraw', allSelect: false })
    // Read once: the selection can still change while the checks run.
    const rows = wallet.selected.value
    if (is(withdrawable.scollerTotal, 0)) return toast('没有提现工单')
    if (!rows.length) return toast('请选择提现工单')
    const { question, fields } = withdrawalOf(kind, rows)

    if (kind === 0 && !((await isCardReady()) && page.isInFront())) return
    select(rows)
    if (!(await modal({ content: question }))) return select([])

    const [error, response] = await send(toWithdrawal, fields)
    const outcome = errCheck(error, response)
    if (outcome === true) {
      void withdrawable.reset()
      void inProgress.reset()
      reloadFigures()
      const batch = response?.data.data
      const param = JSON.stringify(batch ? batch.withdrawalBatchesCode : '')
      page.open('pages/module/mine/judge/tixianScuess', { param })
    } else if (!outcome) {
      // Without a usable answer the batch may exist all the same.
      reloadFigures()
      await Promise.all([withdrawable.renew(), inProgress.reloadData()])
      select(rows)
    } else if (kind === 1) {
      toast(outcome.data.msg || '没有绑定银行卡')
      await new Promise((resolve) => setTimeout(resolve, 1500))
      page.open('pages/module/mine/judge/yinXingKa')
    }
  }

  return { busy, withdraw: (wallet: WalletLists) => run(() => withdraw(wallet)) }
}
