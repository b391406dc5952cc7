import type { LocationDevice } from '.'

/** The position from the browser or the web view. */
export const browserPosition = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )

const fix = (limit: number) => browserPosition({ enableHighAccuracy: true, timeout: limit })

export const webLocation: LocationDevice = {
  check: async () => {
    if (!('geolocation' in navigator)) return 'serviceOff'
    // eslint-disable-next-line project/old-browsers -- web views have no `permissions`
    const permission = (await navigator.permissions?.query({ name: 'geolocation' }))?.state
    if (permission === 'denied') return 'denied'
    if (permission === 'granted') return undefined
    // Permission not decided yet: requesting a position triggers the browser's prompt.
    try {
      await fix(10_000)
      return undefined
    } catch (error) {
      return (error as GeolocationPositionError).code === 1 ? 'denied' : undefined
    }
  },
  fix: async (limit) => {
    const { coords } = await fix(limit)
    return { latitude: coords.latitude, longitude: coords.longitude }
  },
  // A web page can't open the browser's settings.
  openSettings: async () => undefined,
}
