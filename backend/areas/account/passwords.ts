/*
 * Resets and changes passwords and warns before they expire. A signed-out user proves who they are
 * with an SMS code, or with an enterprise WeChat code for the mail password; a signed-in user
 * gives the old password.
 */
import * as api from '../../../src/data/account/endpoints'
import { handle, handleOpen, Refusal, type Call } from '../../api'
import { passwordDaysLeft, type Account } from './accounts'
import { sendCode, takeCode } from './sms'
import { exchangeCode } from './weChat'

/**
 * Sending and checking must use the same purpose, which also keeps these codes apart from those
 * for registration.
 */
const recovery = '找回密码'

/**
 * Renews the date with the password; otherwise an expired account would stay locked out after its
 * reset.
 */
function setPassword(account: Account, password: string) {
  account.password = password
  account.passwordSet = new Date()
}

/** The account that a signed-out user names, together with its mobile number. */
function namedAccount({ world, fields }: Call<{ username: string; mobile: string }>): Account {
  // For an unknown user the mobile is undefined and equals no text, so that case is refused here
  // as well.
  const account = world.accounts.find(fields.username)
  if (account?.mobile !== fields.mobile) throw new Refusal('用户名与手机号不匹配')
  return account
}

export const passwordRoutes = [
  handleOpen(api.sendRecoveryCode, (call) => sendCode(call, recovery, namedAccount(call).mobile)),

  handleOpen(api.retrievePassword, (call) => {
    const account = namedAccount(call)
    // Throws on a wrong or expired code, so it must come before the password is set.
    takeCode(call, recovery, account.mobile, call.fields.code)
    setPassword(account, call.fields.password)
    return { msg: '密码重置成功，请使用新密码登录' }
  }),

  handle(api.modifyPassword, ({ user, fields }) => {
    if (fields.oldPwd !== user.password) throw new Refusal('旧密码不正确')
    setPassword(user, fields.newPwd)
  }),

  handle(api.sendPwdExpiredMsg, ({ user }) => {
    const days = passwordDaysLeft(user)
    // With 8 days left there is no message; with 7 the warning starts.
    return { pwdMsg: days > 7 ? null : `您的密码将于 ${days} 天后到期，请及时修改` }
  }),

  handleOpen(api.restEmailPwd, (call) => {
    // Uses the code up before the checks below, so a refused call needs a new one.
    const employee = exchangeCode(call)
    const account = call.world.accounts.find(employee)
    const { username, password } = call.fields
    // The user name may be left blank; if given, it must be the employee that the code stands for.
    if (!account || (username && username !== employee)) throw new Refusal('用户信息不匹配')
    account.mailPassword = password
  }),
]
