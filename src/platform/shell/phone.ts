import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Device } from '@capacitor/device'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { Badge } from '@capawesome/capacitor-badge'
import type { Shell } from '.'

export const phoneShell: Shell = {
  watch: async ({ shown, hidden, back }) => {
    await App.addListener('resume', shown)
    await App.addListener('pause', hidden)
    await App.addListener('backButton', back)
  },
  toBackground: () => App.minimizeApp(),
  lockPortrait: () => ScreenOrientation.lock({ orientation: 'portrait-primary' }),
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
