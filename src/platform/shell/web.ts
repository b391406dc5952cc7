/*
 * Gives the shell's functions what a browser can do for them, and lets the others resolve without
 * effect.
 */
import type { Shell } from '.'

export const webShell: Shell = {
  watch: async ({ shown, hidden }) => {
    document.addEventListener('visibilitychange', () =>
      document.visibilityState === 'visible' ? shown() : hidden(),
    )
  },
  toBackground: async () => history.back(),
  lockPortrait: async () => undefined,
  turnScreen: async () => undefined,
  hideSplash: async () => undefined,
  clearIconBadge: async () => {
    // Browsers without the Badging API skip this.
    await navigator.clearAppBadge?.()
  },
  openAddress: async (url) => {
    // An address with another scheme, such as an app store's, is ignored.
    if (/^https?:/.test(url)) window.open(url, '_blank', 'noopener')
  },
  about: async () => ({ appId: '', imei: '', brand: '', model: '' }),
}
