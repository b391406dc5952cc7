import {
  frontPath,
  isPageOpen,
  linkedAddress,
  relaunch,
  reloadAt,
  removeTabBadge,
} from '@/platform/pages'
import { is_wx } from '@/platform/system'
import { $bus } from '../bus'
import { $cache } from '../cache'

const passwordSignIn = 'pages/module/login/login'
const weChatSignIn = 'pages/weiLogin/awaitWeiLogin'
const signInPages = [passwordSignIn, weChatSignIn, 'pages/weiLogin/weiXinInitPage']

const signInPath = is_wx ? weChatSignIn : passwordSignIn

/** Where the app begins, and where "back" leads when nothing lies below. */
export const homePath = () => ($cache.get('token') ? 'pages/tabBar/home/home' : signInPath)

/** Opens the sign-in page; clears nothing. */
export const goLogin = () => relaunch(signInPath)

/** The same for a page that needs a login. One that a link has opened follows the sign-in. */
export const requireLogin = () => relaunch(signInPath, { requestPath: linkedAddress() })

/** Drops what belongs to the signed-in user and removes the badges. */
export function dropSignIn(): void {
  $cache.remove('userinfo')
  $cache.remove('SOCKETTOKEN')
  for (const tab of [1, 2, 3]) removeTabBadge(tab)
  $bus.emit('signedOut')
}

/**
 * Reloads the app at the home tab: another browser tab has signed in somebody else, so nothing in
 * memory may be shown or sent any more. Never resolves.
 */
export function startAnew(): Promise<never> {
  void reloadAt('pages/tabBar/home/home')
  return new Promise(() => undefined)
}

let isOpeningSignIn = false

/**
 * Handles an expired login. Does nothing if the request used an older token, or if a sign-in page
 * is already open, also below another page of the app such as the password recovery.
 */
export function goLoginEv(token: string): boolean {
  const isSigningIn =
    signInPages.includes(frontPath()) || (signInPages.some(isPageOpen) && !linkedAddress())
  if (token !== $cache.get('token') || isOpeningSignIn || isSigningIn) return false
  dropSignIn()
  isOpeningSignIn = true
  void requireLogin().then(() => (isOpeningSignIn = false))
  return true
}
