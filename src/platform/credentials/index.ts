import { deviceSide } from '../system'

/** The phone's protected store: the only place where a password may lie. */
export interface Credentials {
  read: (key: string) => Promise<string>
  write: (key: string, secret: string) => Promise<void>
  remove: (key: string) => Promise<void>
}

export const credentials = deviceSide<Credentials>({
  phone: async () => (await import('./phone')).phoneCredentials,
  // A browser has none, so nothing is remembered there.
  web: async () => ({
    read: async () => '',
    write: async () => undefined,
    remove: async () => undefined,
  }),
})
