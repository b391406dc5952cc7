import { signedInUser } from '@/core/session/user'

/** The signed-in user's name and account code, or "" without a login. */
export function watermarkText(): string {
  const { userNameCn, itCode } = signedInUser()
  return `${userNameCn} ${itCode}`.trim()
}
