import { onMounted, onUnmounted } from 'vue'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { toCount } from '@/core/values'
import { sendPwdExpiredMsg } from '@/data/account/endpoints'
import { addUserLoginRecord } from '@/data/home/endpoints'
import { homeStatistics } from '@/data/incident/lists/endpoints'
import { modal } from '@/platform/overlays'
import { onHide, onShow, relaunch, usePage } from '@/platform/pages'

interface Prompt {
  content: string
  cancel: string
  confirm: string
  /** Leaves the home tab. */
  onConfirm: () => unknown
}

/**
 * Records the login, and reminds the user of an expiring password and of parts to return. The
 * prompts appear one at a time and only on the home tab: one that is still due waits for its return.
 */
export function useHomePrompts(): void {
  const page = usePage()
  const due: Prompt[] = []
  let state: 'hidden' | 'free' | 'prompting' = 'hidden'
  let wasLeft = false

  async function showDue(): Promise<void> {
    const prompt = state === 'free' && due.shift()
    if (!prompt) return
    const { onConfirm, ...texts } = prompt
    state = 'prompting'
    if (await modal(texts)) return void onConfirm()
    if (state === 'prompting') state = 'free'
    await showDue()
  }

  async function checkPassword(): Promise<void> {
    const answer = await callApi(sendPwdExpiredMsg)
    if (!answer?.pwdMsg) return
    due.push({
      content: answer.pwdMsg,
      cancel: '我已知晓后续修改',
      confirm: '去修改',
      onConfirm: () => page.open('pages/module/my/info/changePassword'),
    })
    await showDue()
  }

  async function checkParts(): Promise<void> {
    const answer = await callApi(homeStatistics)
    const { pendingPartCount, pendingPartContent = '' } = answer?.statistics || {}
    if (wasLeft || toCount(pendingPartCount) <= 0) return
    due.push({
      content: pendingPartContent,
      cancel: '我已知晓后续退返',
      confirm: '去退返',
      onConfirm: () => relaunch('pages/tabBar/parts/parts', { subscriptIndex: 1 }),
    })
    await showDue()
  }

  onShow(() => {
    state = 'free'
    void showDue()
  })
  onHide(() => {
    state = 'hidden'
    wasLeft = true
  })
  onUnmounted(() => (state = 'hidden'))

  // After mounting, so that the orders are requested first.
  onMounted(() => {
    void checkPassword()
    void checkParts()
    void callApi(addUserLoginRecord, {
      username: $cache.get('username'),
      clientid: $cache.get('clientId') || 'h5',
      phoneModel: $cache.get('phoneModel'),
    })
  })
}
