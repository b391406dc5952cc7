import { onMounted, onUnmounted } from 'vue'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { toCount } from '@/core/values'
import { sendPwdExpiredMsg } from '@/data/account/endpoints'
import { addUserLoginRecord } from '@/data/home/endpoints'
import type { HomeStatistics } from '@/data/incident/lists/homeCounts'
import { onHide, onShow, relaunch, usePage } from '@/platform/pages'

export interface Prompt {
  content: string
  cancel: string
  confirm: string
  /** Leaves the home tab. */
  onConfirm: () => unknown
  /** Leaves the home tab too. */
  onCancel?: () => unknown
  /** Dropped when the tab is hidden, because its check runs again at the next show. */
  recurring?: boolean
}

/**
 * Records the login, and reminds the user of an expiring password and of parts to return. The
 * prompts appear one at a time and only on the home tab: one that is still due waits for its return.
 */
export function useHomePrompts() {
  const page = usePage()
  let due: Prompt[] = []
  let shown: Prompt | undefined
  let state: 'hidden' | 'free' = 'hidden'
  /** The parts prompt appears once, and only before the tab is first left. */
  let isfirst = true

  async function showDue(): Promise<void> {
    const prompt = state === 'free' && !shown && due.shift()
    if (!prompt) return
    const { content, cancel, confirm, onConfirm, onCancel } = prompt
    shown = prompt
    const leave = (await page.ask({ content, cancel, confirm })) ? onConfirm : onCancel
    shown = undefined
    if (!page.isInFront()) return
    if (!leave) return showDue()
    state = 'hidden'
    leave()
  }

  function ask(prompt: Prompt): void {
    if (prompt.recurring && state === 'hidden') return
    if (![shown, ...due].some((other) => other?.content === prompt.content)) due.push(prompt)
    void showDue()
  }

  async function checkPassword(): Promise<void> {
    const answer = await callApi(sendPwdExpiredMsg)
    if (!answer?.pwdMsg) return
    ask({
      content: answer.pwdMsg,
      cancel: '我已知晓后续修改',
      confirm: '去修改',
      onConfirm: () => page.open('pages/module/my/info/changePassword'),
    })
  }

  function remindOfParts({ pendingPartCount, pendingPartContent = '' }: HomeStatistics = {}): void {
    if (!isfirst || toCount(pendingPartCount) <= 0) return
    isfirst = false
    ask({
      content: pendingPartContent,
      cancel: '我已知晓后续退返',
      confirm: '去退返',
      onConfirm: () => relaunch('pages/tabBar/parts/parts', { subscriptIndex: 1 }),
    })
  }

  onShow(() => {
    state = 'free'
    void showDue()
  })
  onHide(() => {
    state = 'hidden'
    isfirst = false
    due = due.filter(({ recurring }) => !recurring)
  })
  onUnmounted(() => (state = 'hidden'))

  // After mounting, so that the orders are requested first.
  onMounted(() => {
    void checkPassword()
    void callApi(addUserLoginRecord, {
      username: $cache.get('username'),
      clientid: $cache.get('clientId') || 'h5',
      phoneModel: $cache.get('phoneModel'),
    })
  })

  return { ask, remindOfParts }
}
