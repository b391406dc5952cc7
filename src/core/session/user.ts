import { $bus } from '../bus'
import { $cache, type UserInfo } from '../cache'

let owner = $cache.get('username')

/**
 * The user to whom everything in memory belongs. The cached name can't tell that: the sign-in form
 * can clear it, and another browser tab can replace it.
 */
export const ownerOfMemory = (): string => (owner ||= $cache.get('username'))

/** Whether somebody else has signed in on another browser tab, which shares the cache. */
export function isUserReplaced(): boolean {
  const cached = $cache.get('username')
  return cached !== '' && cached !== ownerOfMemory()
}

/** Names the user who has signed in, after discarding whatever belongs to another one. */
export function changeUser(username: string): void {
  if (username !== ownerOfMemory()) $bus.emit('userGone')
  owner = username
  $cache.put('username', username)
}

/** The cached record of the signed-in user. Without a login its name and account code are "". */
export const signedInUser = (): UserInfo => ({
  itCode: '',
  userNameCn: '',
  ...($cache.get('userinfo') || {}),
})
