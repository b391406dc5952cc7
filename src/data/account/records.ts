import type { UserInfo } from '@/core/cache'
import type { ServerCode } from '@/core/values'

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
