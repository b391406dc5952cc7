import { onMounted } from 'vue'
import { answerOf } from '@/core/http'
import { toCount } from '@/core/values'
import { addUserLoginRecord, sendPwdExpiredMsg } from '@/data/home/requests'
import { homeStatistics } from '@/data/incident/requests'
import { modal } from '@/platform/overlays'
import { onHide, relaunch, usePage } from '@/platform/pages'

/**
 * Tells the server that the user is here, and reminds him of what is due. Once the tab has been
 * left, a reminder would only cover what he does elsewhere.
 */
export function useHomePrompts(): void {
  const page = usePage()
  let isFirstShow = true
  onHide(() => (isFirstShow = false))

  async function remind(): Promise<void> {
    const [password, parts] = await Promise.all([
      answerOf(sendPwdExpiredMsg()),
      answerOf(homeStatistics()),
    ])
    if (password?.pwdMsg && isFirstShow) {
      const answer = { cancel: '我已知晓后续修改', confirm: '去修改' }
      if (await modal({ content: password.pwdMsg, ...answer })) {
        return page.open('pages/module/my/info/changePassword')
      }
    }
    const { pendingPartCount, pendingPartContent = '' } = parts?.statistics || {}
    if (toCount(pendingPartCount) > 0 && isFirstShow) {
      const answer = { cancel: '我已知晓后续退返', confirm: '去退返' }
      if (await modal({ content: pendingPartContent, ...answer })) {
        await relaunch('pages/tabBar/parts/parts', { subscriptIndex: 1 })
      }
    }
  }

  // The orders are asked for first.
  onMounted(() => {
    void remind()
    void answerOf(addUserLoginRecord())
  })
}
