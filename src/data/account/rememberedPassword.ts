import { credentials } from '@/platform/credentials'

const KEY = 'userpwd'

/** The password that the sign-in page fills in. Only a phone keeps one. */
export const rememberedPassword = {
  read: async () => (await credentials()).read(KEY),
  keep: async (password: string) => (await credentials()).write(KEY, password),
  forget: async () => (await credentials()).remove(KEY),
}
