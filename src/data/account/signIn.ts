import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { checkOpenSocket } from '@/core/chat'
import { $http, postForm, SIGN, type ApiResponse } from '@/core/http'
import { is } from '@/core/values'
import { shell } from '@/platform/shell'
import { is_ios } from '@/platform/system'
import type { LoginInfo, LoginResult } from './records'

/** How a sign-in ended: with a text to show, unless it succeeded. */
export type SignInOutcome =
  | { state: 'done' }
  | { state: 'refused'; text: string }
  /** The server lets the user in only after he has read something. */
  | { state: 'notice'; text: string }

const refused = (text: string): SignInOutcome => ({ state: 'refused', text })

export interface PasswordSignIn {
  username: string
  password: string
  /** 1: the password is a fingerprint's credential, 2: a face's. */
  loginType?: 1 | 2
}

export async function signInByPassword(typed: PasswordSignIn): Promise<SignInOutcome> {
  const { brand, model } = await (await shell()).about()
  const phoneModel = brand + model
  const answer = await postForm<LoginResult>(
    cigApi.QW_API_LOGIN_POST,
    {
      username: typed.username,
      password: typed.password,
      sign: SIGN,
      clientid: $cache.get('clientId'),
      loginType: typed.loginType ?? '',
      phoneSystem: is_ios ? 'ios' : 'android',
      phoneModel,
    },
    { token: '' },
  )
  if (!answer) return refused('登录异常')
  if (answer.statusCode !== 200) return refused('网络请求失败')
  const outcome = await enter(answer.data, typed.username)
  if (outcome.state === 'done') $cache.put('phoneModel', phoneModel)
  return outcome
}

/**
 * Goes on from the answer that brought a login token. The identity is written only when the
 * user's record has come too: a token alone would open the app without a user.
 */
export async function enter(
  login: ApiResponse<LoginResult>,
  username = login.params?.userId ?? '',
): Promise<SignInOutcome> {
  if (is(login.code, 20234)) return { state: 'notice', text: login.msg }
  if (!is(login.code, 0)) return refused(login.msg)

  const { data: token, params } = login
  const [error, answer] = await $http.get<LoginInfo>(
    `${cigApi.getLoginInfoApi}${encodeURIComponent(username)}/${SIGN}`,
    {},
    { token },
  )
  if (error || !answer) return refused('网络异常，请重新连接网络')
  if (answer.statusCode !== 200) return refused('网络异常')
  if (!is(answer.data.code, 0)) return refused('用户账号或密码不正确')

  $cache.put('token', token)
  $cache.put('username', username)
  $cache.put('userinfo', answer.data.user)
  $cache.put('isSpUser', answer.data.isSpUser)
  $cache.put('roleid', params.userRoles)
  $cache.put('projectRoleid', params.projectRoleIds)
  $cache.put('stationId', params.stationNo)
  $cache.put('SOCKETTOKEN', params.SOCKETTOKEN)
  if (params.sign) $cache.put('state_openid', params.sign)
  checkOpenSocket()
  return { state: 'done' }
}
