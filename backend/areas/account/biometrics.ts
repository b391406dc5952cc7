import { randomUUID } from 'node:crypto'
import { is } from '../../../src/core/values'
import type { UserLoginMethod } from '../../../src/data/account/records'
import { Refusal, type LegacyArea, type Call, type Sent } from '../../api'

export const createBiometrics = () => ({
  /** Who signs in by fingerprint or face on which phone, by its push client id. */
  phones: new Map<string, { username: string; isFingerprint: boolean; isFace: boolean }>(),
  /** What stands in for the password in one sign-in of that user on that phone. */
  credentials: new Map<string, { username: string; clientid: string; loginType: string }>(),
})

/** Whether the call carries a credential that was made for it, which is then used up. */
export function takeCredential({ world, text }: Call): boolean {
  const credential = world.biometrics.credentials.get(text('password'))
  world.biometrics.credentials.delete(text('password'))
  return (
    credential?.username === text('username') &&
    credential.clientid === text('clientid') &&
    credential.loginType === text('loginType')
  )
}

export const biometrics: LegacyArea = {
  getUserLoginMethod({ world, user, text }) {
    const phone = world.biometrics.phones.get(text('clientid'))
    const own = phone?.username === user.username ? phone : undefined
    const other = phone && !own ? world.accounts.find(phone.username) : undefined
    const data: Sent<UserLoginMethod> = {
      isFingerprint: own?.isFingerprint ? 1 : 0,
      isFace: own?.isFace ? 1 : 0,
      isBindOther: other?.name ?? null,
    }
    return { data }
  },

  saveUserLoginMethod({ world, user, text }) {
    const { phones } = world.biometrics
    const { username } = user
    const clientid = text('clientid')
    if (!clientid) throw new Refusal('未获取到手机标识，请稍后重试')
    const isFingerprint = is(text('isFingerprint'), 1)
    const isFace = is(text('isFace'), 1)
    if (isFingerprint || isFace) phones.set(clientid, { username, isFingerprint, isFace })
    else if (phones.get(clientid)?.username === username) phones.delete(clientid)
  },

  verifyLoginMethod: {
    open: true,
    answer({ world, text }) {
      const [clientid, loginType] = [text('clientid'), text('loginType')]
      const phone = world.biometrics.phones.get(clientid)
      const isOn = loginType === '1' ? phone?.isFingerprint : phone?.isFace
      if (!phone || !isOn) throw new Refusal('此手机未开启快捷登录')
      const { username } = phone
      const password = randomUUID()
      world.biometrics.credentials.set(password, { username, clientid, loginType })
      return { data: { userId: username, password } }
    },
  },
}
