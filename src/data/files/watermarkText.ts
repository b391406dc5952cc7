import { $cache } from '@/core/cache'

/** The signed-in user's name and account code, or "" without a login. */
export function watermarkText(): string {
  const { userNameCn = '', itCode = '' } = $cache.get('userinfo') || {}
  return `${userNameCn} ${itCode}`.trim()
}
