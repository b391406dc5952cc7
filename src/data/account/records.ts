import type { UserInfo } from '@/core/cache'
import type { ServerCode } from '@/core/values'

export interface Credentials {
  username: string
  password: string
  /** The push client id; empty in a browser. */
  clientid: string
}

/** The sign-in uses a biometric credential as its password: 1 fingerprint, 2 face. */
export type LoginType = 1 | 2

/** The answer of all sign-in endpoints. `data` is the login token. */
export interface LoginResult {
  data: string
  params: {
    /** Role ids, joined by ",". */
    userRoles: string
    projectRoleIds: string
    stationNo: string
    SOCKETTOKEN: string
    /** Only for WeChat sign-ins: the account code, and a sign key for the following requests. */
    userId?: string
    sign?: string
  }
}

export interface LoginInfo {
  user: UserInfo
  /** 1: works for a service provider. */
  isSpUser: ServerCode
  /** 0: no WeChat account is bound to the user. */
  isWeChat: ServerCode
}

/** An agreement; its `content` is HTML. */
export interface ProtocolItem {
  title: string
  content: string
}

/** The biometric sign-in settings of the user on this phone. */
export interface UserLoginMethod {
  isFingerprint: ServerCode
  isFace: ServerCode
  /** The name of another account that is bound to this phone. */
  isBindOther: string
}

/** An application for an account. */
export interface Application {
  actualCity: string
  actualProvince: string
  /** The applicant's real name. */
  username: string
  mobile: string
  verifyCode: string
}
