import {
  form,
  get,
  loading,
  noLogin,
  sign,
  type Data,
  type NoFields,
} from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  Application,
  Credentials,
  LoginInfo,
  LoginResult,
  LoginType,
  ProtocolItem,
  UserLoginMethod,
} from './records'

const username = { user: 'username' }

// Sign-in
export const login = form<
  Credentials & { loginType?: LoginType | ''; phoneSystem?: string; phoneModel?: string },
  LoginResult
>('QW_API_LOGIN_POST', sign, noLogin)
export const getLoginInfo = get<{ username: string }, LoginInfo>('getLoginInfoApi', {
  path: ':username/:sign',
})
/** The agreements of the sign-in pages, and the name of the back end's version. */
export const getYsProtocolList = form<
  NoFields,
  { protocolList: ProtocolItem[]; appVersionName: string }
>('getYsProtocolList', noLogin)
/** Cancels the account permanently. */
export const unsubscribe = form('unsubscribe', sign, loading)

// WeChat and enterprise WeChat; `code` is the authorisation code
type ByCode = { phoneModel: string; code: string }
export const getWechatOpenid = get<{ code: string }, Data<{ openid: string; userId: string }>>(
  'QW_API_getWechatOpenid',
  noLogin,
)
export const wechatLoginInfo = form<{ openid: string; clientid: string } & ByCode, LoginResult>(
  'QW_API_wechatLoginInfo',
  noLogin,
)
/** Signs in and binds the WeChat user to the account. */
export const loginForWeChat = form<
  Credentials & { openid: string; phoneModel: string },
  LoginResult
>('QW_API_loginForWeChat', sign, noLogin)
export const weChatgetuserinfo = get<{ code: string }, Data<{ userid: string }>>(
  'weChatgetuserinfo',
  noLogin,
)
export const ajaxUnclassifiedLogin = form<{ itCode: string } & ByCode, LoginResult>(
  'ajaxUnclassifiedLogin',
  noLogin,
)

// Fingerprint and face; `clientid` names the phone
type Phone = { clientid: string }
export const getUserLoginMethod = form<Phone, Data<UserLoginMethod>>(
  'getUserLoginMethod',
  sign,
  username,
)
export const saveUserLoginMethod = form<Phone & { isFingerprint: 0 | 1; isFace: 0 | 1 }>(
  'saveUserLoginMethod',
  sign,
  username,
)
export const verifyLoginMethod = form<
  Phone & { loginType: LoginType },
  Data<{ userId: string; password: string }>
>('verifyLoginMethod', sign, noLogin)

// Passwords
type Person = { username: string; mobile: string }
export const sendRecoveryCode = get<Person>('QW_API_LOGIN_GETCODE', {
  path: ':username/:mobile/:sign',
  ...noLogin,
})
export const retrievePassword = get<Person & { code: string; password: string }>(
  'QW_API_LOGIN_RETRIEVE_PASSWORD',
  { path: ':username/:mobile/:code/:password/:sign' },
  noLogin,
)
export const modifyPassword = form<{ oldPwd: string; newPwd: string }>('QW_API_MODIFY_PASSWORD')
export const sendPwdExpiredMsg = form<NoFields, { pwdMsg?: string }>(
  'QW_API_sendPwdExpiredMsg',
  username,
)
export const restEmailPwd = form<{ code: string; username: string; password: string }>(
  'restEmailPwd',
  noLogin,
)

// Registration
/** 1: new users register through the partner platform instead of our own form. */
export const isHuichengjie = form<NoFields, Data<ServerCode>>('isHuichengjie', noLogin)
/** The partner platform's contact comes as `msg`. */
export const getHuichengjieMobile = form('getHuichengjieMobile', noLogin)
export const getSysProtocolList = get<{ type: 1 }, Data<ProtocolItem[]>>(
  'QW_API_getSysProtocolList',
  noLogin,
)
/** `code` is an invitation code. */
export const getStationInfo = get<{ code: string }, Data<{ serviceStationFullName: string }>>(
  'QW_API_getStationInfo',
  loading,
  noLogin,
)
export const sendRegistrationCode = get<{ mobile: string }>('QW_API_getVerificationCode', {
  path: '/:mobile',
  ...noLogin,
})
export const submitRegistration = form<Application>('QW_API_submitRegistration', noLogin)
