/*
 * Keeps the accounts and login sessions in memory and serves sign-in, user details and account
 * removal. A sign-in request passes `checkPassword` first and then `signIn`, which records a
 * session under a new token; `signedIn` later leads from the token through the user name back to
 * the account. The `Account` objects are shared: password changes and WeChat binding write to them
 * in place, so the next look-up sees the change.
 */
import { randomUUID } from 'node:crypto'
import { localRoleIds } from '../../../src/core/session/localRoleIds'
import * as api from '../../../src/data/account/endpoints'
import type { Credentials, LoginResult } from '../../../src/data/account/records'
import { handle, handleOpen, Refusal, type Call } from '../../api'
import { DAY, daysAgo } from '../../time'
import { takeCredential } from './biometrics'

export interface Account {
  /** The account code, which the app sends as `username`, `userId` or `itCode`. */
  username: string
  password: string
  /**
   * Start of the 90 days that the password lasts. It has to be renewed together with the password.
   */
  passwordSet: Date
  name: string
  job: string
  mobile: string
  stationNo: string
  /**
   * Sent at sign-in as one text, joined with commas.
   */
  roles: string[]
  projectRoles?: string[]
  isSpUser: 0 | 1
  isBw: 0 | 1
  newQyxt: 0 | 1
  /** The WeChat user who is bound to the account. */
  openid?: string
  /**
   * Kept apart from `password`; `checkPassword` does not look at it.
   */
  mailPassword?: string
}

/** A demo account. The user name is also the password, so it needs at least six characters. */
export const account = (
  given: Pick<Account, 'username' | 'name' | 'mobile'> & Partial<Account>,
): Account => ({
  password: given.username,
  passwordSet: new Date(),
  job: '工程师',
  stationNo: 'ZD0101',
  roles: [],
  isSpUser: 0,
  isBw: 0,
  newQyxt: 0,
  ...given,
})

/**
 * A function and not a constant, so that each call makes fresh objects and counts the password
 * ages from the current time. 86 days leaves 4 and brings a warning; 120 days gives -30 and blocks
 * the sign-in.
 */
const demoAccounts = () => [
  account({
    username: 'engineer',
    name: '陈志远',
    mobile: '13800010001',
    isBw: 1,
    openid: 'o-zhiyuan',
  }),
  account({
    username: 'coordinator',
    name: '林晓燕',
    mobile: '13800010002',
    job: '区域协调',
    newQyxt: 1,
  }),
  account({
    username: 'supervisor',
    name: '何国强',
    mobile: '13800010003',
    job: '服务主管',
    roles: Object.values(localRoleIds),
  }),
  account({
    username: 'provider',
    name: '马俊杰',
    mobile: '13800010004',
    job: '服务商工程师',
    isSpUser: 1,
  }),
  account({
    username: 'expiring',
    name: '吴敏',
    mobile: '13800010005',
    passwordSet: daysAgo(86),
  }),
  account({
    username: 'expired',
    name: '郑海涛',
    mobile: '13800010006',
    passwordSet: daysAgo(120),
  }),
]

export function createAccounts() {
  const list = demoAccounts()
  /** The signed-in users, by login token. */
  const sessions = new Map<string, { username: string; socketToken: string }>()

  // Matches the exact user name, case included, and gives undefined when there is none.
  const find = (username: string) => list.find((one) => one.username === username)
  return {
    list,
    sessions,
    find,
    /** The user of a login token. */
    signedIn: (token = '') => find(sessions.get(token)?.username ?? ''),
    // Checks nothing itself, so callers must have verified the user. Signing in again adds a
    // session and leaves earlier tokens valid.
    signIn({ username, roles, projectRoles = [], stationNo }: Account): LoginResult {
      const token = randomUUID()
      const socketToken = randomUUID()
      sessions.set(token, { username, socketToken })
      return {
        data: token,
        params: {
          userRoles: roles.join(','),
          projectRoleIds: projectRoles.join(','),
          stationNo,
          SOCKETTOKEN: socketToken,
        },
      }
    },
  }
}

/** The days until an account's password expires. */
export const passwordDaysLeft = ({ passwordSet }: Account) =>
  90 - Math.floor((Date.now() - passwordSet.getTime()) / DAY)

/** The account of a sign-in request, after checking its password or biometric credential. */
export function checkPassword({
  world,
  fields,
}: Call<Credentials & { loginType?: string }>): Account {
  // A missing user is not refused here but together with a wrong password, so both get the same
  // message.
  const user = world.accounts.find(fields.username)
  // Any non-empty `loginType` selects the one-time credential, which is used up even if the
  // sign-in is then refused.
  const isRight = fields.loginType
    ? takeCredential(world, fields)
    : fields.password === user?.password
  if (!user || !isRight) throw new Refusal('用户名或密码错误')
  // Comes after the password check, so the expiry is told only to someone who has passed it. A
  // password set 89 days ago has 1 day left and passes; at 90 days it has 0 and is refused.
  if (passwordDaysLeft(user) <= 0) {
    throw new Refusal('您的密码已过期，请通过“忘记密码”重新设置后登录', 20234)
  }
  return user
}

export const accountRoutes = [
  handleOpen(api.login, (call) => call.world.accounts.signIn(checkPassword(call))),

  handle(api.getLoginInfo, ({ user, fields }) => {
    // The token decides who the user is; the name in the path merely has to agree with it.
    if (fields.username !== user.username) throw new Refusal('用户信息与登录账号不一致')
    const { username: itCode, name: userNameCn, isBw, newQyxt } = user
    return {
      user: { itCode, userNameCn, isBw, newQyxt, ssl: 0 },
      isSpUser: String(user.isSpUser),
      isWeChat: user.openid ? 1 : 0,
    }
  }),

  handle(api.unsubscribe, ({ world, user }) => {
    const { list, sessions } = world.accounts
    // `indexOf` compares by identity, so `user` must be the very object in the list. For a copy it
    // would give -1, and `splice` would then remove the last account.
    list.splice(list.indexOf(user), 1)
    // Ends the user's sessions under every token, not just the one that made this call.
    for (const [token, session] of sessions) {
      if (session.username === user.username) sessions.delete(token)
    }
  }),
]
