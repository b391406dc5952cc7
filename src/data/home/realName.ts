import { is, type ServerCode } from '@/core/values'

const promptTexts: Partial<Record<ServerCode, string>> = {
  0: '您还没有实名认证',
  2: '您认证失败，请重新认证',
  3: '认证中,请继续认证',
}

/** The prompt that asks a service-provider engineer for the real-name check, if one is due. */
export const realNamePromptOf = (
  isShiMingFlag: ServerCode,
  isSpUser: ServerCode,
  isNewSp: ServerCode,
): string | undefined =>
  is(isSpUser, 1) && !is(isNewSp, 1) ? promptTexts[isShiMingFlag] : undefined
