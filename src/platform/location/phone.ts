import { AppLauncher } from '@capacitor/app-launcher'
import { Geolocation } from '@capacitor/geolocation'
import { is_ios } from '../system'
import type { LocationDevice } from '.'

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
    const { coords } = await Geolocation.getCurrentPosition({
      enableHighAccuracy: true,
      timeout: limit,
    })
    return { latitude: coords.latitude, longitude: coords.longitude }
  },
  openSettings: async () => {
    if (is_ios) await AppLauncher.openUrl({ url: 'app-settings:' })
  },
}
