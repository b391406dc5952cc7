import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Device } from '@capacitor/device'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { Badge } from '@capawesome/capacitor-badge'
import type { Shell } from '.'

/** Either way round, depending on how the tablet is held. */
const turned: Partial<Record<OrientationType, OrientationType>> = {
  'portrait-primary': 'landscape-primary',
  'landscape-primary': 'portrait-primary',
  'portrait-secondary': 'landscape-secondary',
  'landscape-secondary': 'portrait-secondary',
}

export const phoneShell: Shell = {
  watch: async ({ shown, hidden, back }) => {
    await App.addListener('resume', shown)
    await App.addListener('pause', hidden)
    await App.addListener('backButton', back)
  },
  toBackground: () => App.minimizeApp(),
  lockPortrait: () => ScreenOrientation.lock({ orientation: 'portrait-primary' }),
  turnScreen: async () => {
    const { type } = await ScreenOrientation.orientation()
    const orientation = turned[type]
    if (orientation) await ScreenOrientation.lock({ orientation })
  },
  clearIconBadge: () => Badge.clear(),
  openAddress: async (url) => {
    await AppLauncher.openUrl({ url })
  },
  about: async () => {
    const [app, device] = await Promise.all([App.getInfo(), Device.getInfo()])
    // The system gives no app the IMEI any more; the update endpoint accepts an empty one.
    return { appId: app.id, imei: '', brand: device.manufacturer, model: device.model }
  },
}
