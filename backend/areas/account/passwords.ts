import { Refusal, type LegacyArea, type Call } from '../../api'
import { passwordDaysLeft, type Account } from './accounts'
import { sendCode, takeCode } from './sms'
import { exchangeCode } from './weChat'

const recovery = '找回密码'

function setPassword(account: Account, password: string) {
  account.password = password
  account.passwordSet = new Date()
}

/** The account that a signed-out user names, together with its mobile number. */
function namedAccount({ world, text }: Call): Account {
  const account = world.accounts.find(text('username'))
  if (account?.mobile !== text('mobile')) throw new Refusal('用户名与手机号不匹配')
  return account
}

export const passwords: LegacyArea = {
  QW_API_LOGIN_GETCODE: {
    open: true,
    path: ':username/:mobile/:sign',
    answer: (call) => sendCode(call, recovery, namedAccount(call).mobile),
  },

  QW_API_LOGIN_RETRIEVE_PASSWORD: {
    open: true,
    path: ':username/:mobile/:code/:password/:sign',
    answer(call) {
      const account = namedAccount(call)
      takeCode(call, recovery, account.mobile, call.text('code'))
      setPassword(account, call.text('password'))
      return { msg: '密码重置成功，请使用新密码登录' }
    },
  },

  QW_API_MODIFY_PASSWORD({ user, text }) {
    if (text('oldPwd') !== user.password) throw new Refusal('旧密码不正确')
    setPassword(user, text('newPwd'))
  },

  QW_API_sendPwdExpiredMsg({ user }) {
    const days = passwordDaysLeft(user)
    return { pwdMsg: days > 7 ? null : `您的密码将于 ${days} 天后到期，请及时修改` }
  },

  restEmailPwd: {
    open: true,
    answer(call) {
      const employee = exchangeCode(call)
      const account = call.world.accounts.find(employee)
      const typedName = call.text('username')
      if (!account || (typedName && typedName !== employee)) throw new Refusal('用户信息不匹配')
      account.mailPassword = call.text('password')
    },
  },
}
