import { deviceSide } from '../system'

/** The phone's secure storage: the only place where a password may be saved. */
export interface Credentials {
  read: (key: string) => Promise<string>
  write: (key: string, secret: string) => Promise<void>
  remove: (key: string) => Promise<void>
}

export const credentials = deviceSide<Credentials>({
  phone: async () => (await import('./phone')).phoneCredentials,
  // Browsers have no secure storage, so nothing is saved there.
  web: async () => ({
    read: async () => '',
    write: async () => undefined,
    remove: async () => undefined,
  }),
})
