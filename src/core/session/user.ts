import { $cache, type UserInfo } from '../cache'

/** The cached record of the signed-in user. Without a login its name and account code are "". */
export const signedInUser = (): UserInfo => ({
  itCode: '',
  userNameCn: '',
  ...($cache.get('userinfo') || {}),
})
