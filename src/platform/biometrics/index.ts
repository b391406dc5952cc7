import { deviceSide } from '../system'

export type BiometricMode = 'fingerPrint' | 'facial'

/** How the phone tells its owner from others. */
export interface Biometrics {
  supported: () => Promise<BiometricMode[]>
  /** Whether a finger or a face has been enrolled; rejects when the phone can't say. */
  isEnrolled: () => Promise<boolean>
  /** Asks the owner to show himself; otherwise tells why he hasn't. */
  prompt: (text: string) => Promise<'passed' | 'cancelled' | { errCode: string }>
}

export const biometrics = deviceSide<Biometrics>({
  phone: async () => (await import('./phone')).phoneBiometrics,
  // A browser keeps the phone's sensors to itself.
  web: async () => ({
    supported: async () => [],
    isEnrolled: async () => false,
    prompt: async () => ({ errCode: 'biometryNotAvailable' }),
  }),
})
