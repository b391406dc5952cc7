/*
 * Adapts the Capacitor biometric plugin to the app's `Biometrics` interface, translating its types
 * and error codes.
 */
import {
  BiometricAuth,
  BiometryErrorType,
  BiometryType,
  type BiometryError,
} from '@aparajita/capacitor-biometric-auth'
import type { BiometricMode, Biometrics } from '.'

/**
 * Partial on purpose: `supported` drops a type that has no entry here.
 */
const modes: Partial<Record<BiometryType, BiometricMode>> = {
  [BiometryType.touchId]: 'fingerPrint',
  [BiometryType.fingerprintAuthentication]: 'fingerPrint',
  [BiometryType.faceId]: 'facial',
  [BiometryType.faceAuthentication]: 'facial',
}

export const phoneBiometrics: Biometrics = {
  supported: async () => {
    const { biometryTypes } = await BiometricAuth.checkBiometry()
    return biometryTypes.flatMap((type) => modes[type] ?? [])
  },
  isEnrolled: async () => {
    const { isAvailable, code, reason } = await BiometricAuth.checkBiometry()
    // A missing enrolment is a plain `false`. With another code the sensor is unavailable for a
    // different reason, so the question has no answer and this throws.
    if (isAvailable || code === BiometryErrorType.biometryNotEnrolled) return isAvailable
    throw new Error(reason)
  },
  prompt: async (reason) => {
    try {
      await BiometricAuth.authenticate({ reason, cancelTitle: '取消' })
      return 'passed'
    } catch (error) {
      const { code } = error as BiometryError
      // Cancelling by the user is kept apart from failures, which hand their code to the caller.
      return code === BiometryErrorType.userCancel ? 'cancelled' : { errCode: code }
    }
  },
}
