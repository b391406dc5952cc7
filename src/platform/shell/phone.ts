import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Device } from '@capacitor/device'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { SplashScreen } from '@capacitor/splash-screen'
import { Badge } from '@capawesome/capacitor-badge'
import { is_android } from '../system'
import type { Shell } from '.'

/** Both directions are allowed, depending on how the tablet is held. */
const turned: Partial<Record<OrientationType, OrientationType>> = {
  'portrait-primary': 'landscape-primary',
  'landscape-primary': 'portrait-primary',
  'portrait-secondary': 'landscape-secondary',
  'landscape-secondary': 'portrait-secondary',
}

export const phoneShell: Shell = {
  watch: async ({ shown, hidden, back }) => {
    await App.addListener('backButton', back)
    if (!is_android) {
      await App.addListener('resume', shown)
      await App.addListener('pause', hidden)
      return
    }
    // Android also pauses the app for permission prompts, although the app stays visible.
    let isHidden = false
    await App.addListener('appStateChange', ({ isActive }) => {
      if (isActive !== isHidden) return
      isHidden = !isActive
      if (isHidden) hidden()
      else shown()
    })
  },
  toBackground: async () => {
    // iOS doesn't let an app move itself to the background.
    if (is_android) await App.minimizeApp()
  },
  lockPortrait: () => ScreenOrientation.lock({ orientation: 'portrait-primary' }),
  hideSplash: () => SplashScreen.hide(),
  turnScreen: async () => {
    const { type } = await ScreenOrientation.orientation()
    const orientation = turned[type]
    if (orientation) await ScreenOrientation.lock({ orientation })
  },
  clearIconBadge: async () => {
    // iOS would ask for the badge permission just as the user leaves the app.
    const { display } = await Badge.checkPermissions()
    if (display === 'granted') await Badge.clear()
  },
  openAddress: async (url) => {
    await AppLauncher.openUrl({ url })
  },
  about: async () => {
    const [app, device] = await Promise.all([App.getInfo(), Device.getInfo()])
    // The system gives no app the IMEI any more; the update endpoint accepts an empty one.
    return { appId: app.id, imei: '', brand: device.manufacturer, model: device.model }
  },
}
