/*
 * Issues sign keys to the app, answers its update check and records logins. All of this state
 * lives in the object that createService returns, so each call of it starts with no keys and no
 * logins.
 */
import { randomUUID } from 'node:crypto'
import { issueSignKey } from '../../../src/core/request/signKeyEndpoint'
import { addUserLoginRecord } from '../../../src/data/home/endpoints'
import { handle, handleOpen, outsideRoute, Refusal } from '../../api'

/** Agreed between the app and the signing service. */
const signKeyFor = ['qwapp', 'qingwu_qw_app', 'app']
/**
 * Two hours in milliseconds, 7,200,000.
 */
const signKeyLife = 2 * 60 * 60 * 1000

export function createService() {
  const signKeys = new Map<string, number>()
  return {
    appToken: 'LOCALAPPTOKEN00001',
    /** The sign keys with their expiry times. */
    signKeys,
    issueSignKey() {
      // A UUID without its dashes leaves 32 hexadecimal characters.
      const appkey = randomUUID().replaceAll('-', '')
      const failureTime = Date.now() + signKeyLife
      signKeys.set(appkey, failureTime)
      return { appkey, failureTime }
    },
    // An unknown key counts as expired at 0. A key is already dead at the exact moment of its
    // expiry time.
    isLiving: (signKey: string) => (signKeys.get(signKey) ?? 0) > Date.now(),
    /** What the update check answers; the store addresses are empty until there is an update. */
    update: { isUpdate: 0, note: '', iOS: '', Android: '', serverVersionView: 'V1.0.7' },
    logins: [] as { username: string; clientid: string; phoneModel: string; time: Date }[],
  }
}

export const serviceRoutes = [
  handleOpen(issueSignKey, ({ world, fields }) => {
    const given = [fields.projectId, fields.companyCode, fields.tokenKey, fields.tokenVal]
    // All four values have to match in this order, with the app token last; otherwise no key is
    // issued.
    if (given.join('/') !== [...signKeyFor, world.service.appToken].join('/')) {
      throw new Refusal('应用标识不正确')
    }
    return world.service.issueSignKey()
  }),

  outsideRoute('update', 'get', 'app/update.jsp', ({ world }) => world.service.update),

  handle(addUserLoginRecord, ({ world, user, fields: { clientid, phoneModel } }) => {
    world.service.logins.push({ username: user.username, clientid, phoneModel, time: new Date() })
  }),
]
