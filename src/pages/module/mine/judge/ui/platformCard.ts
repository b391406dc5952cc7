import { callApi } from '@/core/request'
import { cardOwner } from '@/data/wallet/bankCard'
import { gxSpBank } from '@/data/wallet/endpoints'
import { modal, toast } from '@/platform/overlays'

/**
 * Acts on the `msg` of `yzSpBank`, and offers to take over the settlement platform's card number
 * if it differs. `failed` has been explained to the user.
 */
export async function reconcileCard(msg: string): Promise<'agreed' | 'declined' | 'failed'> {
  if (msg === 'ok') return 'agreed'
  if (msg === 'err') {
    toast('您的银行卡信息和身份信息不一致，请到汇诚结进行修正', 3000)
    return 'failed'
  }
  const content = '发现您的银行卡信息已变更，是否确认修改为汇诚结中的银行卡信息'
  if (!(await modal({ content }))) return 'declined'
  return (await callApi(gxSpBank, { ...cardOwner(), bankCardNumber: msg })) ? 'agreed' : 'failed'
}
