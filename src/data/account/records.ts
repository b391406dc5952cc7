import type { UserInfo } from '@/core/cache'
import type { ServerCode } from '@/core/values'

export interface Credentials {
  username: string
  password: string
  /** The push client id; empty in a browser. */
  clientid: string
}

/** The password of a sign-in is a fingerprint's credential (1) or a face's (2). */
export type LoginType = 1 | 2

/** What every way of signing in answers: `data` is the login token. */
export interface LoginResult {
  data: string
  params: {
    /** Role ids, joined by ",". */
    userRoles: string
    projectRoleIds: string
    stationNo: string
    SOCKETTOKEN: string
    /** Only when no name was typed: the account code, and a sign key to go on with. */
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

/** How the user signs in on this phone beside the password. */
export interface UserLoginMethod {
  isFingerprint: ServerCode
  isFace: ServerCode
  /** The name of another account that does so on this phone. */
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
