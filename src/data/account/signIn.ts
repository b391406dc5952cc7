import { $cache } from '@/core/cache'
import { checkOpenSocket } from '@/core/chat'
import type { Endpoint } from '@/core/request/endpoint'
import { nullToStr } from '@/core/request/http'
import { send, sendDirect } from '@/core/request'
import { changeUser } from '@/core/session/user'
import { is } from '@/core/values'
import { shell } from '@/platform/shell'
import { is_ios } from '@/platform/system'
import * as api from './endpoints'
import type { LoginResult, LoginType } from './records'

/** The result of a sign-in. `text` is empty if the error has been shown already. */
export type SignInOutcome =
  | { state: 'done' }
  /** The server refused the sign-in. */
  | { state: 'refused'; text: string }
  /** The server refused with a notice that the user must read. */
  | { state: 'notice'; text: string }
  /** The sign-in could not be completed, for instance without a connection. */
  | { state: 'failed'; text: string }

export const failed = (text = ''): SignInOutcome => ({ state: 'failed', text })

export interface PasswordSignIn {
  username: string
  password: string
  loginType?: LoginType
}

const passwordFailureTexts = { unanswered: '登录异常', status: '网络请求失败' }
const failureTexts = { unanswered: '网络异常，请重新连接网络', status: '网络异常' }

export async function signInByPassword(typed: PasswordSignIn): Promise<SignInOutcome> {
  const phoneModel = await readPhoneModel()
  const fields = {
    username: typed.username,
    password: typed.password,
    clientid: $cache.get('clientId'),
    loginType: typed.loginType ?? '',
    phoneSystem: is_ios ? 'ios' : 'android',
    phoneModel,
  } as const
  const outcome = await signIn(api.login, fields, passwordFailureTexts)
  if (outcome.state === 'done') $cache.put('phoneModel', phoneModel)
  return outcome
}

/** The same inside WeChat, which has no push client. */
export const signInInWeChat = ({ username, password }: PasswordSignIn): Promise<SignInOutcome> =>
  signIn(api.login, { username, password, clientid: '' }, passwordFailureTexts)

/** Signs in and binds the WeChat user to the account, so that later visits need no password. */
export async function bindWeChat(typed: PasswordSignIn): Promise<SignInOutcome> {
  const { username, password } = typed
  const openid = $cache.get('weiOpenid')
  if (!openid) return failed('openid 失效,请重新获取')
  const phoneModel = await readPhoneModel()
  return signIn(
    api.loginForWeChat,
    { username, password, clientid: '', openid, phoneModel },
    passwordFailureTexts,
  )
}

export async function readPhoneModel(): Promise<string> {
  const { brand, model } = await (await shell()).about()
  return brand + model
}

/**
 * Requests a login token, then the user's record. Both are cached only when both have arrived: a
 * token alone would open the app without a user.
 */
export async function signIn<Fields extends object>(
  endpoint: Endpoint<Fields, LoginResult, 'form'>,
  fields: NoInfer<Fields>,
  texts = failureTexts,
): Promise<SignInOutcome> {
  const answer = await sendDirect<object, LoginResult>(endpoint, fields)
  if (answer?.statusCode !== 200) return failed(answer ? texts.status : texts.unanswered)
  const { code, msg, data: token, params: given } = nullToStr(answer.data)
  if (is(code, 20234)) return { state: 'notice', text: msg }
  if (!is(code, 0)) return { state: 'refused', text: msg || '加载失败' }

  const params: Partial<LoginResult['params']> = given || {}
  // For WeChat sign-ins the answer contains the user name and a sign key for that user.
  const username = String('username' in fields ? fields.username : params.userId)
  if (params.sign) $cache.put('state_openid', params.sign)
  const [, info] = await send(api.getLoginInfo, { username }, { token })
  if (info?.statusCode !== 200) return failed(info ? failureTexts.status : failureTexts.unanswered)
  if (!is(info.data.code, 0) || !info.data.user) return failed('用户账号或密码不正确')

  // First, so that another tab never sends the previous user's input with the new token.
  changeUser(username)
  $cache.put('token', token)
  $cache.put('userinfo', info.data.user)
  $cache.put('isSpUser', info.data.isSpUser)
  $cache.put('roleid', params.userRoles ?? '')
  $cache.put('projectRoleid', params.projectRoleIds ?? '')
  $cache.put('stationId', params.stationNo ?? '')
  $cache.put('SOCKETTOKEN', params.SOCKETTOKEN ?? '')
  checkOpenSocket()
  return { state: 'done' }
}
