import { deviceSide } from '../system'
import { webShell } from './web'

/** The native shell's functions. In a browser most of them do nothing. */
export interface Shell {
  /** Reports moves to the foreground and background, and presses of the back key. */
  watch: (on: { shown: () => void; hidden: () => void; back: () => void }) => Promise<void>
  /** Moves the app to the background. */
  toBackground: () => Promise<void>
  lockPortrait: () => Promise<void>
  /** Switches between portrait and landscape. */
  turnScreen: () => Promise<void>
  /** Hides the splash screen. */
  hideSplash: () => Promise<void>
  clearIconBadge: () => Promise<void>
  /** Opens an address in the system's browser or app store. */
  openAddress: (url: string) => Promise<void>
  about: () => Promise<DeviceFacts>
}

export interface DeviceFacts {
  appId: string
  imei: string
  brand: string
  model: string
}

export const shell = deviceSide<Shell>({
  phone: async () => (await import('./phone')).phoneShell,
  web: async () => webShell,
})
