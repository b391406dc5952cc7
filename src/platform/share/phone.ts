/*
 * Shares through Capacitor's plugin, where a rejected share, cancelled or failed, still resolves.
 */
import { Share } from '@capacitor/share'
import type { ShareDevice } from '.'

export const phoneShare: ShareDevice = {
  isThere: async () => (await Share.canShare()).value,
  send: async (message) => {
    await Share.share(message).catch(() => undefined)
  },
}
