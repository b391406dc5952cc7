import { deviceSide } from '../system'

/** The phone around the app, as far as a browser has one. */
export interface Shell {
  /** Reports the app's coming and going and the phone's back key. */
  watch: (on: { shown: () => void; hidden: () => void; back: () => void }) => Promise<void>
  /** Leaves the app without ending it. */
  toBackground: () => Promise<void>
  lockPortrait: () => Promise<void>
  /** Turns the screen from upright to lying, or back. */
  turnScreen: () => Promise<void>
  /** Takes away what the phone shows while the app starts. */
  hideSplash: () => Promise<void>
  clearIconBadge: () => Promise<void>
  /** Hands an address to the system: its browser or its store. */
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
  web: async () => (await import('./web')).webShell,
})
