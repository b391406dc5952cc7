/*
 * Simulates WeChat and enterprise WeChat sign-in. The authorisation page stores a code for each
 * person it lists, and the chosen link takes one back to the app. `exchangeCode` reveals the
 * person and marks the code, and `signInByCode` then accepts it once for that same person.
 * `loginForWeChat` works without a code: it checks the password and binds the openid to the
 * account, which is what lets later WeChat sign-ins find it.
 */
import { randomUUID } from 'node:crypto'
import * as api from '../../../src/data/account/endpoints'
import type { LoginResult } from '../../../src/data/account/records'
import { handleOpen, outsideRoute, Refusal, Reply, type Call } from '../../api'
import { html } from '../../html'
import { checkPassword, type Account } from './accounts'

export function createWeChat() {
  return {
    /** The simulated WeChat users. A bound account stores the openid. */
    people: [
      { openid: 'o-zhiyuan', nickname: '志远' },
      { openid: 'o-qinglang', nickname: '晴朗' },
    ],
    /** The authorisation codes, each with its user and whether it has been exchanged. */
    codes: new Map<string, { id: string; exchanged: boolean }>(),
  }
}

/** The user of an authorisation code. A code can be exchanged only once. */
export function exchangeCode({ world, fields }: Call<{ code: string }>): string {
  // The id is an openid or a user name, depending on the scope that the page was opened with.
  const grant = world.weChat.codes.get(fields.code)
  if (!grant || grant.exchanged) throw new Refusal('授权码无效或已使用')
  // Marked and not deleted, because `signInByCode` still has to find it.
  grant.exchanged = true
  return grant.id
}

/** Signs in the user that the code was exchanged for, and refuses any other user id. */
function signInByCode(
  { world, fields }: Call<{ code: string }>,
  id: string,
  account?: Account,
): LoginResult {
  const grant = world.weChat.codes.get(fields.code)
  // An unknown code, one not yet exchanged and one exchanged for somebody else all end here. The
  // id comes from the request, so it counts only if it equals the one stored with the code.
  if (!grant?.exchanged || grant.id !== id) throw new Refusal('授权已失效，请重新进入')
  if (!account) throw new Refusal('账号不存在')
  // Comes after the checks, so a refused try keeps the code, while a successful one ends it.
  world.weChat.codes.delete(fields.code)
  const { data, params } = world.accounts.signIn(account)
  // The answer adds a new sign key and the user name to the usual sign-in fields.
  const sign = world.service.issueSignKey().appkey
  return { data, params: { ...params, userId: account.username, sign } }
}

/**
 * Returns the first match. `loginForWeChat` keeps an openid from being given to a second account.
 */
const boundAccount = ({ world }: Call, openid: string) =>
  world.accounts.list.find((account) => account.openid === openid)

export const weChatRoutes = [
  outsideRoute('authorize', 'get', 'connect/oauth2/authorize', authorizationPage),

  handleOpen(api.getWechatOpenid, (call) => {
    const openid = exchangeCode(call)
    return { data: { openid, userId: boundAccount(call, openid)?.username ?? null } }
  }),

  handleOpen(api.wechatLoginInfo, (call) => {
    const { openid } = call.fields
    return signInByCode(call, openid, boundAccount(call, openid))
  }),

  handleOpen(api.weChatgetuserinfo, (call) => ({ data: { userid: exchangeCode(call) || null } })),

  handleOpen(api.ajaxUnclassifiedLogin, (call) => {
    const { itCode } = call.fields
    // `itCode` serves twice: as the id that the code must stand for and as the name of the
    // account.
    return signInByCode(call, itCode, call.world.accounts.find(itCode))
  }),

  handleOpen(api.loginForWeChat, (call) => {
    const { world } = call
    const { openid } = call.fields
    // Throws on a wrong or expired password, so nothing is bound before the user is verified.
    const account = checkPassword(call)
    if (!world.weChat.people.some((one) => one.openid === openid)) {
      throw new Refusal('openid 失效,请重新获取')
    }
    const bound = boundAccount(call, openid)
    // The two checks keep the binding one to one in both directions. Repeating an existing pair
    // passes both and simply signs in.
    if (bound && bound !== account) throw new Refusal('该微信已绑定其他账号')
    if (account.openid && account.openid !== openid) throw new Refusal('该账号已绑定其他微信')
    account.openid = openid
    return world.accounts.signIn(account)
  }),
]

/**
 * Simulates the authorisation page of WeChat and enterprise WeChat, with a list of users to pick
 * from.
 */
function authorizationPage(call: Call<Record<'redirect_uri' | 'scope' | 'state', string>>): Reply {
  const { world, fields } = call
  const target = fields.redirect_uri
  // Needs an absolute address, since `new URL` below gets no base and would throw on a relative
  // one.
  if (!/^https?:\/\//.test(target)) throw new Refusal('redirect_uri 不正确')

  // With the `snsapi_userinfo` scope the ids are openids of WeChat users; with any other they are
  // employees' user names, plus a visitor with a blank id.
  const people =
    fields.scope === 'snsapi_userinfo'
      ? world.weChat.people.map(({ openid, nickname }) => ({
          id: openid,
          name: nickname,
          note: boundAccount(call, openid)?.name ?? '未绑定账号',
        }))
      : [
          ...world.accounts.list.map(({ username, name, job }) => ({
            id: username,
            name,
            note: job,
          })),
          { id: '', name: '访客', note: '不是企业成员' },
        ]
  const links = people.map(({ id, name, note }) => {
    // Each link needs its own code, since the server learns of the choice only through the code
    // that comes back.
    const code = randomUUID()
    world.weChat.codes.set(code, { id, exchanged: false })
    const url = new URL(target)
    // Changing `search` leaves the hash in place. For `/h5/?orderId=7#/main` and the state `a&b`,
    // the code and `state=a%26b` follow `orderId=7`, still ahead of `#/main`.
    url.search += `${url.search ? '&' : '?'}code=${code}&state=${encodeURIComponent(fields.state)}`
    return html`<a href="${url.href}"><b>${name}</b> ${note}</a>`
  })
  return new Reply(pageHead + links.join(''), 'text/html; charset=utf-8')
}

/**
 * Left open at the end so that the links can be appended; HTML allows the closing tags to be
 * omitted. It is read only when a request arrives, so it may stand below the function that uses
 * it.
 */
const pageHead = `<!doctype html>
<html lang="zh-CN">
<meta name="viewport" content="width=device-width">
<link rel="icon" href="data:,">
<title>授权登录</title>
<style>
  body { margin: 0; padding: 24px 16px; background: #f5f6fa; color: #323232; font: 16px/1.5 sans-serif }
  a { display: block; margin: 12px 0; padding: 14px 16px; border-radius: 8px; background: #fff;
      color: #7a7e83; text-decoration: none }
  b { color: #369d71; margin-right: 8px }
</style>
<p>请选择用来登录青梧云修的身份</p>
`
