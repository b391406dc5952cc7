import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { $http, answerOf } from '@/core/http'
import { settings } from '@/core/settings'
import { authorize } from '@/platform/visit'
import { rememberedPassword } from './rememberedPassword'
import { failed, readPhoneModel, signIn, type SignInOutcome } from './signIn'

const { authorizeUrl: address, weChatAppId, corpId, agentId: agentid } = settings
const employee = { address, appid: corpId, scope: 'snsapi_base' } as const

/** Leaves for enterprise WeChat and returns with a code that stands for the employee. */
export const authorizeEmployee = () => authorize(employee)

/** Signs in the account that is bound to the WeChat user. */
export async function signInByWeChat(): Promise<SignInOutcome> {
  const code = await authorize({ address, appid: weChatAppId, scope: 'snsapi_userinfo' })
  if (!code) return failed('微信授权未完成，请用账号登录')
  const answer = await answerOf(
    $http.get<{ data: { openid: string; userId: string } }>(
      cigApi.QW_API_getWechatOpenid,
      { code },
      { token: '' },
    ),
  )
  if (!answer) return failed()
  const { openid, userId } = answer.data
  $cache.put('weiOpenid', openid)
  if (!userId) return failed()
  return signInByCode(cigApi.QW_API_wechatLoginInfo, { openid, clientid: '' }, code)
}

/** Signs in the employee whom enterprise WeChat names. */
export async function signInByEnterpriseWeChat(): Promise<SignInOutcome> {
  const code = await authorize({ ...employee, agentid })
  if (!code) return failed()
  const answer = await answerOf(
    $http.get<{ data: { userid: string } }>(cigApi.weChatgetuserinfo, { code }, { token: '' }),
  )
  if (!answer) return failed()
  const { userid: itCode } = answer.data
  if (!itCode) return failed('获取的用户失败')
  return signInByCode(cigApi.ajaxUnclassifiedLogin, { itCode }, code)
}

async function signInByCode(url: string, who: Record<string, string>, code: string) {
  const outcome = await signIn(url, { ...who, phoneModel: await readPhoneModel(), code })
  // It may be another user's.
  if (outcome.state === 'done') await rememberedPassword.forget()
  return outcome
}
