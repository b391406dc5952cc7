/// <reference types="@capacitor/local-notifications" />
/// <reference types="@capacitor/splash-screen" />
import { readFileSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'

const ground = '#F8F8F8'

const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as {
  dependencies: Record<string, string>
}

const config: CapacitorConfig = {
  appId: process.env.PHONE_APP_ID || 'qingwu.yunxiu',
  appName: '青梧云修',
  webDir: 'dist/phone',
  backgroundColor: ground,
  // Its log would show tokens and passwords on their way to the phone.
  loggingBehavior: 'none',
  // The viewport's maximum scale keeps every page but the document viewers from zooming.
  zoomEnabled: true,
  ios: {
    // The settings plugin contains private "App-prefs:" addresses, for which Apple rejects an app.
    includePlugins: Object.keys(dependencies).filter(
      (name) => name !== 'capacitor-native-settings',
    ),
  },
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
