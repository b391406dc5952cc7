import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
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
    const isServiceOn = await Geolocation.checkPermissions().then(
      () => true,
      () => false,
    )
    await NativeSettings.open({
      // The permission is given on the app's own page, not on that of the location service.
      optionAndroid: isServiceOn ? AndroidSettings.ApplicationDetails : AndroidSettings.Location,
      // The App Store rejects apps that open any other settings page.
      optionIOS: IOSSettings.App,
    })
  },
}
