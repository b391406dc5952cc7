import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { biometrics, type BiometricMode } from '@/platform/biometrics'
import { modal } from '@/platform/overlays'
import { readClientId } from './clientId'
import * as api from './endpoints'
import { agreementMissing } from './rules'
import { failed, signInByPassword, type SignInOutcome } from './signIn'

const texts = {
  fingerPrint: {
    loginType: 1,
    verify: '请用指纹验证',
    unlock: '请用指纹解锁',
    failed: '指纹验证失败',
    notEnrolled: '您未录用指纹',
    unchecked: '未录入指纹',
    turnOff: '确认关闭指纹识别?',
  },
  facial: {
    loginType: 2,
    verify: '请用人脸验证',
    unlock: '请用人脸解锁',
    failed: 'FaceID验证失败',
    notEnrolled: '未录入人脸',
    unchecked: '未录入人脸',
    turnOff: '确认关闭人脸识别?',
  },
} as const

/**
 * The phone's biometric mode. With several there is none, because it is unknown which one the phone
 * would prompt for.
 */
export async function supportedMode(): Promise<BiometricMode | undefined> {
  try {
    const modes = await (await biometrics()).supported()
    return modes.length === 1 ? modes[0] : undefined
  } catch {
    return undefined
  }
}

const tell = async (content: string) => void (await modal({ content, cancel: false }))

/** Whether a finger or face is enrolled; tells the user when not. */
async function isEnrolled(mode: BiometricMode): Promise<boolean> {
  try {
    if (await (await biometrics()).isEnrolled()) return true
    await tell(texts[mode].notEnrolled)
  } catch {
    await tell(texts[mode].unchecked)
  }
  return false
}

/** Shows the biometric prompt, and returns whether it was passed. */
async function isOwner(mode: BiometricMode, text: string): Promise<boolean> {
  const outcome = await (await biometrics()).prompt(text)
  if (typeof outcome === 'object') await tell(`${texts[mode].failed}，errCode：${outcome.errCode}`)
  return outcome === 'passed'
}

/** Lets the phone verify its owner before a mode is turned on. */
export const verifyOwner = async (mode: BiometricMode): Promise<boolean> =>
  (await isEnrolled(mode)) && isOwner(mode, texts[mode].verify)

/**
 * The question before a mode is switched; without one, `verifyOwner` decides. `other` is another
 * account that is already bound to this phone.
 */
export function switchQuestion(mode: BiometricMode, on: boolean, other: string): string {
  if (!on) return texts[mode].turnOff
  return other && `是否覆盖${other}的绑定信息?`
}

/** The biometric sign-in settings of the user on this phone. */
export async function getUserLoginMethod() {
  const answer = await callApi(api.getUserLoginMethod, { clientid: await readClientId() })
  if (!answer?.data) return undefined
  const { isFingerprint, isFace, isBindOther } = answer.data
  return {
    isOn: { fingerPrint: is(isFingerprint, 1), facial: is(isFace, 1) },
    other: isBindOther || '',
  }
}

export async function saveUserLoginMethod(isOn: Record<BiometricMode, boolean>) {
  return write(api.saveUserLoginMethod, {
    clientid: await readClientId(),
    isFingerprint: isOn.fingerPrint ? 1 : 0,
    isFace: isOn.facial ? 1 : 0,
  })
}

/** Signs in the account bound to this phone. `isAgreed` is the sign-in page's agreement tick. */
export async function quickSignIn(mode: BiometricMode, isAgreed: boolean): Promise<SignInOutcome> {
  if (!isAgreed) return failed(agreementMissing)
  const { loginType, unlock } = texts[mode]
  const clientid = await readClientId()
  // An empty id would match any phone that has none.
  if (!clientid) return failed('未获取到手机标识，请稍后重试')
  const answer = await callApi(api.verifyLoginMethod, { loginType, clientid })
  if (!answer?.data) return failed(answer && '加载失败')
  if (!(await isEnrolled(mode)) || !(await isOwner(mode, unlock))) return failed()
  // A one-time credential, which is never stored.
  const { userId: username, password } = answer.data
  return signInByPassword({ username, password, loginType })
}
