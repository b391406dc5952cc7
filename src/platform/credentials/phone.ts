import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import type { Credentials } from '.'

export const phoneCredentials: Credentials = {
  read: async (key) => (await SecureStorage.getItem(key)) ?? '',
  write: (key, secret) => SecureStorage.setItem(key, secret),
  remove: (key) => SecureStorage.removeItem(key),
}
