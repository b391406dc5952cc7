import { deviceSide } from '../system'

export type BiometricMode = 'fingerPrint' | 'facial'

/** The phone's fingerprint and face recognition. */
export interface Biometrics {
  supported: () => Promise<BiometricMode[]>
  /** Whether a finger or a face has been enrolled; rejects when the phone can't say. */
  isEnrolled: () => Promise<boolean>
  /** Prompts for a fingerprint or face. On failure, gives the reason. */
  prompt: (text: string) => Promise<'passed' | 'cancelled' | { errCode: string }>
}

export const biometrics = deviceSide<Biometrics>({
  phone: async () => (await import('./phone')).phoneBiometrics,
  // Browsers have no access to the biometric sensors.
  web: async () => ({
    supported: async () => [],
    isEnrolled: async () => false,
    prompt: async () => ({ errCode: 'biometryNotAvailable' }),
  }),
})
