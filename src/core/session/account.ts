import { modal } from '@/platform/overlays'
import { switchTab } from '@/platform/pages'
import { $bus } from '../bus'
import { closeChat } from '../chat'
import { dropSignIn, goLogin } from './index'
import { $store, markOrderListsStale } from '../store'

/** Signs the user out after a confirmation. */
export async function askToSignOut(): Promise<void> {
  if (await modal({ content: '确认退出登陆？' })) signOut()
}

/** Signs out: the sign key and the user's name stay for the next sign-in. */
export function signOut(): void {
  closeChat()
  dropSignIn()
  $bus.emit('userGone')
  void goLogin()
}

/** Returns to the tab that was shown last, after a work order has changed. */
export function isTiaoHomeEv(): Promise<boolean> {
  markOrderListsStale()
  return switchTab(
    $store.isTiaoHome ? 'pages/tabBar/home/home' : 'pages/tabBar/workorder/workorderlist',
  )
}
