import { AppLauncher } from '@capacitor/app-launcher'
import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings'
import { is_android } from '../system'
import type { LocationDevice } from '.'
import { browserPosition } from './web'

/** Maximum age of a cached position, in milliseconds. */
const MAX_AGE = 30_000

async function webViewPosition(options: PositionOptions) {
  // Without the permission the web view would show a second prompt beside the plugin's.
  const { location } = await Geolocation.checkPermissions()
  if (location !== 'granted') throw new Error('No permission to locate the phone')
  return browserPosition({ ...options, enableHighAccuracy: false })
}

/**
 * Without Google services the plugin may use GPS alone, which finds nothing indoors. The web view
 * also uses the network, but is less precise: its position counts only once the plugin has failed
 * or half the time has passed.
 */
function position(limit: number) {
  const options = { timeout: limit, maximumAge: MAX_AGE }
  const precise = Geolocation.getCurrentPosition({ ...options, enableHighAccuracy: true })
  if (!is_android) return precise
  const headStart = new Promise((resolve) => {
    setTimeout(resolve, limit / 2)
    precise.catch(resolve)
  })
  const rough = Promise.all([webViewPosition(options), headStart]).then(([found]) => found)
  return Promise.any([precise, rough])
}

export const phoneLocation: LocationDevice = {
  check: async () => {
    try {
      // Both calls reject when the phone's location service is off.
      const { location } = await Geolocation.checkPermissions()
      if (location === 'granted') return undefined
      const asked = await Geolocation.requestPermissions()
      return asked.location === 'granted' ? undefined : 'denied'
    } catch {
      return 'serviceOff'
    }
  },
  fix: async (limit) => {
    const { coords } = await position(limit)
    return { latitude: coords.latitude, longitude: coords.longitude }
  },
  openSettings: async () => {
    if (!is_android) {
      // The App Store rejects apps that open any settings page but their own.
      await AppLauncher.openUrl({ url: 'app-settings:' })
      return
    }
    const isServiceOn = await Geolocation.checkPermissions().then(
      () => true,
      () => false,
    )
    await NativeSettings.openAndroid({
      // The permission is given on the app's own page, not on that of the location service.
      option: isServiceOn ? AndroidSettings.ApplicationDetails : AndroidSettings.Location,
    })
  },
}
