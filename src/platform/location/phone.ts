import { AppLauncher } from '@capacitor/app-launcher'
import { Geolocation, type PermissionStatus } from '@capacitor/geolocation'
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings'
import { is_android } from '../system'
import type { LocationDevice } from '.'
import { browserPosition } from './web'

/** Maximum age of a cached position, in milliseconds. */
const MAX_AGE = 30_000

/** Since Android 12 the user can allow the approximate position only. */
const isAllowed = ({ location, coarseLocation }: PermissionStatus) =>
  [location, coarseLocation].includes('granted')

/**
 * Without Google services the plugin may use GPS alone, which finds nothing indoors. The web view
 * also uses the network, but is less precise: its position counts only once the plugin has failed
 * or half the time has passed.
 */
async function position(limit: number) {
  const options = { timeout: limit, maximumAge: MAX_AGE }
  // Rejects when the location service is off, which the plugin can then offer to switch on.
  const permissions = await Geolocation.checkPermissions().catch(() => undefined)
  const isPrecise = permissions?.location === 'granted'
  // High accuracy would ask again for the precise position, which the user has denied.
  const enableHighAccuracy = isPrecise || permissions?.coarseLocation !== 'granted'
  const found = Geolocation.getCurrentPosition({ ...options, enableHighAccuracy })
  // Without the permission the web view would show a second prompt beside the plugin's.
  if (!is_android || !isPrecise) return found
  const headStart = new Promise((resolve) => {
    setTimeout(resolve, limit / 2)
    found.catch(resolve)
  })
  const rough = Promise.all([browserPosition(options), headStart]).then(([place]) => place)
  return Promise.any([found, rough])
}

export const phoneLocation: LocationDevice = {
  check: async () => {
    try {
      // Both calls reject when the phone's location service is off.
      if (isAllowed(await Geolocation.checkPermissions())) return undefined
      return isAllowed(await Geolocation.requestPermissions()) ? undefined : 'denied'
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
