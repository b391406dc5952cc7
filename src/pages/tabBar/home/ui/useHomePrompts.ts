import { answerOf } from '@/core/http'
import { toCount } from '@/core/values'
import { addUserLoginRecord, sendPwdExpiredMsg } from '@/data/home/requests'
import { homeStatistics } from '@/data/incident/requests'
import { modal } from '@/platform/overlays'
import { onHide, relaunch, usePage } from '@/platform/pages'

/** What is said once in the life of the home tab, and to the server that the user is here. */
export function useHomePrompts(): void {
  const page = usePage()
  let isFirstShow = true
  onHide(() => (isFirstShow = false))

  async function remindOfPassword(): Promise<void> {
    const answer = await answerOf(sendPwdExpiredMsg())
    if (!answer?.pwdMsg || !page.isVisible()) return
    const changes = await modal({
      content: answer.pwdMsg,
      cancel: '我已知晓后续修改',
      confirm: '去修改',
    })
    if (changes) page.open('pages/module/my/info/changePassword')
  }

  async function remindOfReturns(): Promise<void> {
    const answer = await answerOf(homeStatistics())
    const { pendingPartCount, pendingPartContent = '' } = answer?.statistics || {}
    if (toCount(pendingPartCount) <= 0 || !isFirstShow) return
    const returns = await modal({
      content: pendingPartContent,
      cancel: '我已知晓后续退返',
      confirm: '去退返',
    })
    if (returns) void relaunch('pages/tabBar/parts/parts', { subscriptIndex: 1 })
  }

  void remindOfPassword()
  void remindOfReturns()
  void answerOf(addUserLoginRecord())
}
