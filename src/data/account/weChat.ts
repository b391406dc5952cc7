import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { settings } from '@/core/settings'
import { authorize } from '@/platform/visit'
import * as api from './endpoints'
import { rememberedPassword } from './rememberedPassword'
import { failed, readPhoneModel, signIn, type SignInOutcome } from './signIn'

const { authorizeUrl: address, weChatAppId, corpId, agentId: agentid } = settings
const employee = { address, appid: corpId, scope: 'snsapi_base' } as const

/** Redirects to enterprise WeChat, which returns with a code that identifies the employee. */
export const authorizeEmployee = () => authorize(employee)

/** Signs in the account that is bound to the WeChat user. */
export async function signInByWeChat(): Promise<SignInOutcome> {
  const code = await authorize({ address, appid: weChatAppId, scope: 'snsapi_userinfo' })
  if (!code) return failed('微信授权未完成，请用账号登录')
  const answer = await callApi(api.getWechatOpenid, { code })
  if (!answer?.data) return failed(answer && '加载失败')
  const { openid, userId } = answer.data
  $cache.put('weiOpenid', openid)
  if (!userId) return failed()
  const fields = { openid, clientid: '', phoneModel: await readPhoneModel(), code }
  return forgetPassword(await signIn(api.wechatLoginInfo, fields))
}

/** Signs in the employee that enterprise WeChat identifies. */
export async function signInByEnterpriseWeChat(): Promise<SignInOutcome> {
  const code = await authorize({ ...employee, agentid })
  if (!code) return failed()
  const answer = await callApi(api.weChatgetuserinfo, { code })
  if (!answer) return failed()
  const itCode = answer.data && answer.data.userid
  if (!itCode) return failed('获取的用户失败')
  const fields = { itCode, phoneModel: await readPhoneModel(), code }
  return forgetPassword(await signIn(api.ajaxUnclassifiedLogin, fields))
}

/** After a sign-in without a password, the remembered one may be another user's. */
async function forgetPassword(outcome: SignInOutcome) {
  if (outcome.state === 'done') await rememberedPassword.forget()
  return outcome
}
