import { loadCode } from './code'

const agent = navigator.userAgent.toLowerCase()

/** Inside WeChat's own browser; enterprise WeChat names itself "micromessenger" too. */
export const is_wx = agent.includes('micromessenger') && !agent.includes('wxwork')
export const isEnterpriseWeChat = agent.includes('wxwork')

export const is_ios =
  /iphone|ipad|ipod/.test(agent) || (agent.includes('macintosh') && navigator.maxTouchPoints > 1)
const isIpad = is_ios && !/iphone|ipod/.test(agent)
export const is_android = agent.includes('android')

/** The width of the app, which in a desktop window is less than the window's. */
export const appWidth = (): number => document.body.clientWidth

export const isTablet = (): boolean => innerWidth > 500

export const hasMouse = (): boolean => matchMedia('(hover: hover) and (pointer: fine)').matches

/** The global that the native shell injects into its web view. */
interface Shell {
  isNativePlatform: () => boolean
}

/** Whether the app runs in its own shell on a phone, and not in a browser. */
export const isPhoneApp = Boolean(
  (globalThis as { Capacitor?: Shell }).Capacitor?.isNativePlatform(),
)

/** Only the phone app can rotate the screen. */
export const canTurnScreen = isPhoneApp && isIpad

/** Lazily loads the phone or the web implementation of a device service, and only that one. */
export function deviceSide<Service>(sides: {
  phone: () => Promise<Service>
  web: () => Promise<Service>
}): (options?: { quiet: boolean }) => Promise<Service> {
  let side: Service | undefined
  return async (options) => (side ??= await loadCode(isPhoneApp ? sides.phone : sides.web, options))
}
