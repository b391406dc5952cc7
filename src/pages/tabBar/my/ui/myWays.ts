import { signedInUser } from '@/core/session/user'
import { saveProfile } from '@/data/profile/editors'
import { toast } from '@/platform/overlays'
import { link } from '@/platform/pages/routes'

/* Actions of the 我的 tab that no control offers yet. */

export const unlistedLinks = ({ nickname, address }: { nickname: string; address: string }) => ({
  tucaoclick: link('pages/module/home/homeTopList/proposal'),
  daKaEv: link('pages/module/mine/aboutus/ImportCalendar'),
  daKaNum: link('pages/module/mine/aboutus/daKaNumPage'),
  jieBangWei: link('pages/module/mine/jieWeiXin', { nickname }),
  goAddress: link('pages/module/my/info/address', {
    id: { itCode: signedInUser().itCode, address },
  }),
})

/** Saves the state of a `textSwitch`, and returns the receiving state's name once it is saved. */
export async function onChagne({ checked }: { checked: boolean }): Promise<string | undefined> {
  const outcome = await saveProfile({ jobStatus: checked ? 1 : 4 })
  if (outcome.state !== 'accepted') return void (outcome.message && toast(outcome.message))
  toast('修改成功')
  return checked ? '可接单' : '忙碌'
}
