import type { LocationDevice } from '.'

/** The position from the browser or the web view. */
export const browserPosition = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )

/** Undefined where the browser can't tell. */
const permissionState = () =>
  // eslint-disable-next-line project/old-browsers -- web views have no `permissions`
  navigator.permissions?.query({ name: 'geolocation' }).then(
    ({ state }) => state,
    () => undefined,
  )

/** The codes of `GeolocationPositionError` that come only after the user has allowed the request. */
const isAllowed = (error: unknown) => [2, 3].includes((error as GeolocationPositionError).code)

export const webLocation: LocationDevice = {
  check: async () => {
    if (!('geolocation' in navigator)) return 'serviceOff'
    const permission = await permissionState()
    if (permission === 'denied') return 'denied'
    if (permission === 'granted') return undefined
    // Permission not decided yet: requesting a position, however old, triggers the browser's prompt.
    try {
      await browserPosition({ timeout: 10_000, maximumAge: Infinity })
      return undefined
    } catch (error) {
      return isAllowed(error) ? undefined : 'denied'
    }
  },
  fix: async (limit) => {
    const { coords } = await browserPosition({ enableHighAccuracy: true, timeout: limit })
    return { latitude: coords.latitude, longitude: coords.longitude }
  },
  // A web page can't open the browser's settings.
  openSettings: async () => undefined,
}
