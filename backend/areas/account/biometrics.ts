/*
 * Lets a phone sign in by fingerprint or face for the one account that turned it on. Saving the
 * setting records the phone under its client id; verifying then hands out a random one-time
 * password; the ordinary login, sent with a `loginType`, passes that to `takeCredential`. Both
 * maps live in `world.biometrics`.
 */
import { randomUUID } from 'node:crypto'
import { is } from '../../../src/core/values'
import * as api from '../../../src/data/account/endpoints'
import type { Credentials } from '../../../src/data/account/records'
import { handle, handleOpen, Refusal } from '../../api'
import type { World } from '../../world'

export const createBiometrics = () => ({
  /** The biometric sign-in settings, by the phone's push client id. */
  phones: new Map<string, { username: string; isFingerprint: boolean; isFace: boolean }>(),
  /** One-time credentials, each valid for one user on one phone. */
  credentials: new Map<string, { username: string; clientid: string; loginType: string }>(),
})

/** Whether the call carries a valid one-time credential. Checking it uses it up. */
export function takeCredential(
  world: World,
  fields: Credentials & { loginType?: string },
): boolean {
  const credential = world.biometrics.credentials.get(fields.password)
  // Deleted before the comparison, so a try with the wrong user, phone or method uses the
  // credential up too.
  world.biometrics.credentials.delete(fields.password)
  return (
    credential?.username === fields.username &&
    credential.clientid === fields.clientid &&
    credential.loginType === fields.loginType
  )
}

export const biometricRoutes = [
  handle(api.getUserLoginMethod, ({ world, user, fields }) => {
    const phone = world.biometrics.phones.get(fields.clientid)
    // The phone is the caller's, someone else's or unknown. Just the first case shows the real
    // settings, and just the second names an owner.
    const own = phone?.username === user.username ? phone : undefined
    const other = phone && !own ? world.accounts.find(phone.username) : undefined
    return {
      data: {
        isFingerprint: own?.isFingerprint ? 1 : 0,
        isFace: own?.isFace ? 1 : 0,
        isBindOther: other?.name ?? null,
      },
    }
  }),

  handle(api.saveUserLoginMethod, ({ world, user, fields }) => {
    const { phones } = world.biometrics
    const { username } = user
    const { clientid } = fields
    // Without this, all phones that lack an id would share the entry under "".
    if (!clientid) throw new Refusal('未获取到手机标识，请稍后重试')
    const isFingerprint = is(fields.isFingerprint, 1)
    const isFace = is(fields.isFace, 1)
    // Turning a method on takes the phone over from any earlier user. Turning both off removes the
    // entry only if it is the caller's own, so it cannot clear another user's setting.
    if (isFingerprint || isFace) phones.set(clientid, { username, isFingerprint, isFace })
    else if (phones.get(clientid)?.username === username) phones.delete(clientid)
  }),

  handleOpen(api.verifyLoginMethod, ({ world, fields: { clientid, loginType } }) => {
    const phone = world.biometrics.phones.get(clientid)
    // Form fields arrive as texts, hence '1' and not 1. Any other value is taken as the face
    // method.
    const isOn = loginType === '1' ? phone?.isFingerprint : phone?.isFace
    if (!phone || !isOn) throw new Refusal('此手机未开启快捷登录')
    const { username } = phone
    const password = randomUUID()
    // Bound to user, phone and method: a credential issued for `phone-1` and type 1 fails with
    // another client id or with type 2. The account's real password is not sent.
    world.biometrics.credentials.set(password, { username, clientid, loginType })
    return { data: { userId: username, password } }
  }),
]
