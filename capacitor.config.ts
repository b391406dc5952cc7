/// <reference types="@capacitor/local-notifications" />
/// <reference types="@capacitor/splash-screen" />
import type { CapacitorConfig } from '@capacitor/cli'

const ground = '#F8F8F8'

const config: CapacitorConfig = {
  appId: process.env.PHONE_APP_ID || 'qingwu.yunxiu',
  appName: '青梧云修',
  webDir: 'dist/phone',
  backgroundColor: ground,
  // Its log would show tokens and passwords on their way to the phone.
  loggingBehavior: 'none',
  // The viewport's maximum scale keeps every page but the document viewers from zooming.
  zoomEnabled: true,
  plugins: {
    SplashScreen: { launchAutoHide: false, backgroundColor: ground },
    // "Light" is dark text. The page lies under the bars and keeps their place free itself.
    SystemBars: {
      style: 'LIGHT',
      insetsHandling: 'native',
      initialViewportFitValueHint: 'cover',
    },
    LocalNotifications: { smallIcon: 'ic_notice', iconColor: '#369D71' },
  },
}

export default config
