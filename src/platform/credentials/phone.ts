import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import type { Credentials } from '.'

/** Ignores errors: if the secure storage is locked or damaged, the app runs without it. */
async function orElse<Value>(work: Promise<Value>, value: Value): Promise<Value> {
  try {
    return await work
  } catch (error) {
    console.error(error)
    return value
  }
}

export const phoneCredentials: Credentials = {
  read: async (key) => (await orElse(SecureStorage.getItem(key), null)) ?? '',
  write: (key, secret) => orElse(SecureStorage.setItem(key, secret), undefined),
  remove: (key) => orElse(SecureStorage.removeItem(key), undefined),
}
