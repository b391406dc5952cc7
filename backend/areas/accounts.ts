/*
 * Keeps the accounts and login sessions in memory and answers login, login-info and unsubscribe
 * requests. `createAccounts` builds one store per call, in which `list` and `sessions` are shared
 * by the lookup functions. A login finds the account, checks the password and then has `signIn`
 * record a session under a new token, which `signedIn` later turns back into the account. Sessions
 * hold the username rather than the account, so a lookup reads the current entry in `list`.
 */
import { randomUUID } from 'node:crypto'
import type { LoginInfo, LoginResult } from '../../src/data/account/records'
import { Refusal, type Area } from '../api'

export interface Account {
  /** The account code, which the app sends as `username`, `userId` or `itCode`. */
  username: string
  password: string
  name: string
  job: string
  mobile: string
  stationNo: string
  /**
   * Sent to the app as one comma-separated string, so a role must not contain a comma.
   */
  roles: string[]
  /**
   * A number here, but the login info sends it as text, "0" or "1".
   */
  isSpUser: 0 | 1
  isBw: 0 | 1
  newQyxt: 0 | 1
}

/**
 * The given values are spread after the defaults and so replace them: `coordinator` gets the job
 * 区域协调 but keeps the station ZD0101. A key passed explicitly as undefined would replace its
 * default too.
 */
function account(
  given: Pick<Account, 'username' | 'password' | 'name' | 'mobile'> & Partial<Account>,
): Account {
  return {
    job: '工程师',
    stationNo: 'ZD0101',
    roles: [],
    isSpUser: 0,
    isBw: 0,
    newQyxt: 0,
    ...given,
  }
}

export function createAccounts() {
  const list = [
    account({
      username: 'engineer',
      password: 'engineer',
      name: '陈志远',
      mobile: '13800010001',
      isBw: 1,
    }),
    account({
      username: 'coordinator',
      password: 'coordinator',
      name: '林晓燕',
      mobile: '13800010002',
      job: '区域协调',
      newQyxt: 1,
    }),
  ]
  /** Who is signed in, by login token. */
  const sessions = new Map<string, { username: string; socketToken: string }>()

  const find = (username: string) => list.find((one) => one.username === username)
  return {
    list,
    sessions,
    find,
    /** The user of a login token. */
    signedIn: (token = '') => find(sessions.get(token)?.username ?? ''),
    // Adds a session and leaves earlier ones in place, so one account can be signed in under
    // several tokens at once.
    signIn({ username, roles, stationNo }: Account): LoginResult {
      const token = randomUUID()
      const socketToken = randomUUID()
      sessions.set(token, { username, socketToken })
      return {
        data: token,
        params: {
          userRoles: roles.join(','),
          projectRoleIds: '',
          stationNo,
          SOCKETTOKEN: socketToken,
        },
      }
    },
  }
}

export const accounts: Area = {
  QW_API_LOGIN_POST: {
    open: true,
    answer({ world, text }) {
      const user = world.accounts.find(text('username'))
      // An unknown user and a wrong password get the same message, and both end here before a
      // session is created.
      if (!user || user.password !== text('password')) throw new Refusal('用户名或密码错误')
      return world.accounts.signIn(user)
    },
  },

  getLoginInfoApi: {
    path: ':username/:sign',
    answer({ user, text }): LoginInfo {
      // The reply is built from the signed-in user alone, so a request that names another username
      // is refused rather than answered with the wrong person's data.
      if (text('username') !== user.username) throw new Refusal('用户信息与登录账号不一致')
      return {
        user: {
          itCode: user.username,
          userNameCn: user.name,
          isBw: user.isBw,
          newQyxt: user.newQyxt,
          ssl: 0,
        },
        isSpUser: String(user.isSpUser),
        isWeChat: 0,
      }
    },
  },

  unsubscribe({ world, user }) {
    const { list, sessions } = world.accounts
    // Changes the array in place because `find` looks in this same array. `user` must be the very
    // object in `list`: indexOf compares identity, and its -1 for a copy would make splice remove
    // the last account.
    list.splice(list.indexOf(user), 1)
    // Goes through all sessions, since the user may have several tokens. A Map allows entries to
    // be deleted while it is being iterated.
    for (const [token, session] of sessions) {
      if (session.username === user.username) sessions.delete(token)
    }
  },
}
