import { useSave } from '@/composables/useSave'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { cardOwner, loadBoundCard } from '@/data/wallet/bankCard'
import { gxSpBank } from '@/data/wallet/endpoints'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

/**
 * Returns a function that acts on the `msg` of `yzSpBank`: it offers to take over the settlement
 * platform's card number if that differs. When it resolves to `failed`, the user has been told why.
 */
export function usePlatformCard() {
  const page = usePage()
  const { save } = useSave()

  return async (msg: string): Promise<'agreed' | 'declined' | 'failed'> => {
    if (msg === 'ok') return 'agreed'
    if (msg === 'err') {
      toast('您的银行卡信息和身份信息不一致，请到汇诚结进行修正', 3000)
      return 'failed'
    }
    const question = '发现您的银行卡信息已变更，是否确认修改为汇诚结中的银行卡信息'
    if (!(await page.ask(question))) return 'declined'
    const isSaved = await save({
      send: () => write(gxSpBank, { ...cardOwner(), bankCardNumber: msg }),
      reload: false,
      isDone: async () => is((await loadBoundCard())?.card?.bankCardNumber, msg),
      leave: false,
    })
    return isSaved ? 'agreed' : 'failed'
  }
}
