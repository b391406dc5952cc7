/*
 * Runs the account endpoints end to end. A backend is started before each test and closed after
 * it, and the shared client talks to it as `engineer`, while other users get a connection of their
 * own. Lines that the server prints gather in one array for the whole suite, and that is where the
 * recovery code is read.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import * as api from '../../../src/data/account/endpoints'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

let server: Backend
let client: ReturnType<typeof connect>
/**
 * Not emptied between tests, so a test reads the latest line with `at(-1)` and not by a fixed
 * index.
 */
const printed: string[] = []
beforeEach(async () => {
  server = await startBackend({ print: (line) => printed.push(line) })
  client = connect(server)
})
afterEach(() => server.close())

/**
 * `more` is spread last, so it can replace the blank `clientid` and add a `loginType`, which turns
 * the check from the password to a one-time credential.
 */
const signIn = (username: string, password: string, more = {}) =>
  client.call(api.login, { username, password, clientid: '', ...more })

describe('sign-in with a password', () => {
  // `expiring` has 4 of its 90 days left and still gets in; `expired`, at 120 days, gets its own
  // code so that the app can tell it from a wrong password. An unknown user is answered like a
  // wrong password.
  it.each([
    ['engineer', 'engineer', 0],
    ['expiring', 'expiring', 0],
    ['expired', 'expired', 20234],
    ['engineer', 'Engineer', 500],
    ['engineer', '', 500],
    ['nobody', '', 500],
  ])('the user %s with the password %s gets code %s', async (username, password, code) => {
    const answer = await signIn(username, password)
    expect(answer.code).toBe(code)
    expect(Boolean(answer.data)).toBe(code === 0)
  })

  it('issues a token that reads only its own user record', async () => {
    const { data: token, params } = await signIn('provider', 'provider')
    expect(params).toMatchObject({ stationNo: 'ZD0101', SOCKETTOKEN: expect.any(String) })
    const infoOf = async (username: string) => {
      // Fetched by hand, so that the request carries the token just issued and not the client's
      // own login.
      const path = `/app/sys/user/getLoginInfo/${username}/${client.sign}`
      const response = await fetch(server.address + path, { headers: { authorization: token } })
      return (await response.json()) as object
    }
    expect(await infoOf('provider')).toMatchObject({
      code: 0,
      user: { itCode: 'provider', userNameCn: '马俊杰' },
      isSpUser: '1',
      isWeChat: 0,
    })
    // The account exists, but the token belongs to `provider`.
    expect(await infoOf('engineer')).toMatchObject({ code: 500 })
  })
})

it('resets a forgotten password with the code from the console, once', async () => {
  // Characters with a meaning in URLs, which would alter the password if they were sent unencoded.
  const newPassword = 'a/b?c#%2F1'
  const person = { username: 'expired', mobile: '13800010006' }
  const reset = (code: string) =>
    client.call(api.retrievePassword, { ...person, code, password: newPassword })
  const askCode = (mobile: string) => client.call(api.sendRecoveryCode, { ...person, mobile })
  // This number belongs to `engineer`, so it does not match the user name.
  expect(await askCode('13800010001')).toMatchObject({ code: 500 })
  expect(await askCode(person.mobile)).toMatchObject({ code: 0 })
  // The line also holds the mobile number, so the pattern takes the six digits right before the
  // full-width comma.
  const code = /\d{6}(?=，)/.exec(printed.at(-1) ?? '')?.[0] ?? ''
  // Codes start at 100000, so this one can never be right. A wrong try leaves the real code
  // usable.
  expect(await reset('000000')).toMatchObject({ code: 500 })
  expect(await reset(code)).toMatchObject({ code: 0, msg: expect.stringContaining('成功') })
  expect(await reset(code)).toMatchObject({ code: 500 })
  expect(await signIn('expired', newPassword)).toMatchObject({ code: 0 })
  expect(printed.join()).not.toContain(newPassword)
})

it('changes a password given the old one, and warns before a password expires', async () => {
  const { call } = connect(server, 'expiring')
  const warning = async () => (await call(api.sendPwdExpiredMsg)).pwdMsg
  // Set 86 days ago: 90 - 86 = 4.
  expect(await warning()).toContain('4 天')
  const change = (oldPwd: string) => call(api.modifyPassword, { oldPwd, newPwd: 'Secret-1' })
  expect(await change('wrong')).toMatchObject({ code: 500 })
  expect(await change('expiring')).toMatchObject({ code: 0 })
  // The change restarts the 90 days, far above the 7 at which warnings begin.
  expect(await warning()).toBeNull()
  expect(await signIn('expiring', 'Secret-1')).toMatchObject({ code: 0 })
})

it('signs in by fingerprint on the phone that it was turned on for', async () => {
  const phone = { clientid: 'phone-1' }
  const verify = (loginType: 1 | 2) => client.call(api.verifyLoginMethod, { ...phone, loginType })
  expect(await verify(1)).toMatchObject({ code: 500 })
  await client.call(api.saveUserLoginMethod, { ...phone, isFingerprint: 1, isFace: 0 })
  // Only the fingerprint was turned on; type 2 asks for the face.
  expect(await verify(2)).toMatchObject({ code: 500 })

  const { data } = await verify(1)
  const { userId, password } = data
  expect(userId).toBe('engineer')
  // Without a `loginType` the credential is compared with the account's password. That fails, but
  // does not use the credential up.
  expect(await signIn(userId, password)).toMatchObject({ code: 500 })
  const quick = { clientid: 'phone-1', loginType: 1 }
  expect(await signIn(userId, password, quick)).toMatchObject({ code: 0 })
  // The sign-in before has used the credential up.
  expect(await signIn(userId, password, quick)).toMatchObject({ code: 500 })

  const other = connect(server, 'coordinator')
  const method = async () => (await other.call(api.getUserLoginMethod, phone)).data
  // Another user sees both settings as off, and the name of the phone's owner.
  expect(await method()).toEqual({ isFingerprint: 0, isFace: 0, isBindOther: '陈志远' })
  // When its owner turns both methods off, the phone is free again.
  await client.call(api.saveUserLoginMethod, { ...phone, isFingerprint: 0, isFace: 0 })
  expect(await method()).toMatchObject({ isBindOther: null })
})
