/*
 * Tests the WeChat sign-ins against a running backend. `authorise` loads the simulated page and
 * returns the code behind one user's link; the tests then exchange that code and sign in with it,
 * and check that each step is refused when it is repeated, out of order or made for someone else.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import * as api from '../../../src/data/account/endpoints'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

let server: Backend
let client: ReturnType<typeof connect>
beforeEach(async () => {
  server = await startBackend()
  client = connect(server)
})
afterEach(() => server.close())

/** Opens the authorisation page as a browser would, and picks a user. */
async function authorise(scope: string, name: string) {
  // A demanding case: the return address already has a query and a hash, and the state contains an
  // ampersand. Code and state must join the query ahead of the hash, and the state must arrive
  // whole.
  const query = new URLSearchParams({
    appid: 'wx1',
    redirect_uri: 'http://localhost/h5/?isGoPath=detail&orderId=7#/pages/module/main',
    response_type: 'code',
    scope,
    state: 'a&b',
  })
  const page = await fetch(`${server.address}/connect/oauth2/authorize?${query}`)
  // Finds the link by the bold name inside it. If there is none, the empty text makes `new URL`
  // throw and the test fails.
  const link = new RegExp(`href="([^"]+)"><b>${name}<`).exec(await page.text())?.[1] ?? ''
  // Undoes the escaping of ampersands in the page, as a browser would.
  const target = new URL(link.replaceAll('&#38;', '&'))
  expect(target.searchParams.get('state')).toBe('a&b')
  expect(target.searchParams.get('orderId')).toBe('7')
  expect(target.hash).toBe('#/pages/module/main')
  return target.searchParams.get('code') ?? ''
}

it('signs in the account that is bound to the WeChat user, and nobody else', async () => {
  const code = await authorise('snsapi_userinfo', '志远')
  const openid = 'o-zhiyuan'
  const signIn = (fields: object) =>
    client.call(api.wechatLoginInfo, { openid, clientid: '', phoneModel: '', code, ...fields })

  // Refused because the code has not been exchanged yet.
  expect(await signIn({})).toMatchObject({ code: 500 })
  const exchanged = await client.call(api.getWechatOpenid, { code })
  expect(exchanged.data).toEqual({ openid, userId: 'engineer' })
  expect(await client.call(api.getWechatOpenid, { code })).toMatchObject({ code: 500 })

  // The code was exchanged for another openid. The refusal does not use it up, so the next call
  // succeeds.
  expect(await signIn({ openid: 'o-qinglang' })).toMatchObject({ code: 500 })
  const signedIn = await signIn({})
  expect(signedIn).toMatchObject({ code: 0, params: { userId: 'engineer' } })
  const { sign = '' } = signedIn.params
  // The answer includes a sign key that the server already accepts.
  expect(server.world.service.isLiving(sign)).toBe(true)
  // Signing in has removed the code.
  expect(await signIn({})).toMatchObject({ code: 500 })
})

it('binds a WeChat user to one account', async () => {
  const code = await authorise('snsapi_userinfo', '晴朗')
  const { data } = await client.call(api.getWechatOpenid, { code })
  // No demo account is bound to this user, hence null.
  expect(data).toEqual({ openid: 'o-qinglang', userId: null })
  const bind = (username: string, openid: string) =>
    client.call(api.loginForWeChat, {
      username,
      password: username,
      clientid: '',
      phoneModel: '',
      openid,
    })
  // This openid is bound to `engineer`; the next one belongs to no simulated user.
  expect(await bind('provider', 'o-zhiyuan')).toMatchObject({ code: 500 })
  expect(await bind('provider', 'unknown')).toMatchObject({ code: 500 })
  expect(await bind('provider', 'o-qinglang')).toMatchObject({ code: 0 })
  expect(server.world.accounts.find('provider')?.openid).toBe('o-qinglang')
  // The openid went to `provider` in the call before.
  expect(await bind('supervisor', 'o-qinglang')).toMatchObject({ code: 500 })
})

it('identifies an employee by the enterprise WeChat code', async () => {
  const code = await authorise('snsapi_base', '林晓燕')
  const { data } = await client.call(api.weChatgetuserinfo, { code })
  expect(data).toEqual({ userid: 'coordinator' })
  const signIn = (itCode: string) =>
    client.call(api.ajaxUnclassifiedLogin, { itCode, phoneModel: '', code })
  // The code stands for `coordinator`, so it cannot sign in another employee.
  expect(await signIn('supervisor')).toMatchObject({ code: 500 })
  expect(await signIn('coordinator')).toMatchObject({ code: 0 })

  // The visitor is not an employee, and is reported as null.
  const visitor = await authorise('snsapi_base', '访客')
  expect((await client.call(api.weChatgetuserinfo, { code: visitor })).data).toEqual({
    userid: null,
  })

  // The blank user name leaves it to the code to say whose mail password is set.
  const mail = {
    username: '',
    password: 'mail.pass',
    code: await authorise('snsapi_base', '马俊杰'),
  }
  expect(await client.call(api.restEmailPwd, mail)).toMatchObject({ code: 0 })
  // The first call has exchanged the code.
  expect(await client.call(api.restEmailPwd, mail)).toMatchObject({ code: 500 })
  expect(server.world.accounts.find('provider')?.mailPassword).toBe('mail.pass')
})
