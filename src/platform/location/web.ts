import type { LocationDevice } from '.'

const fix = (limit: number) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, {
      enableHighAccuracy: true,
      timeout: limit,
    }),
  )

export const webLocation: LocationDevice = {
  check: async () => {
    if (!('geolocation' in navigator)) return 'serviceOff'
    const permission = await navigator.permissions?.query({ name: 'geolocation' })
    if (permission?.state === 'denied') return 'denied'
    if (permission?.state === 'granted') return undefined
    // Undecided: asking for a fix is how a browser asks its user.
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
  // A browser has no address for its settings page; its own prompt says where they are.
  openSettings: async () => undefined,
}
