import { loadCode } from '../code'
import { inTime } from '../inTime'
import { deviceSide } from '../system'

/** gcj02 is the coordinate system of Chinese maps; wgs84 is that of GPS. */
export type CoordinateSystem = 'gcj02' | 'wgs84'

export interface Place {
  latitude: number
  longitude: number
  /** The street address, where the phone knows it. */
  address: string
}

export type LocationFailure = 'serviceOff' | 'denied' | 'noFix'

export interface LocationDevice {
  /** Whether the app may ask for the position; asks the user when that is undecided. */
  check: () => Promise<Exclude<LocationFailure, 'noFix'> | undefined>
  /** The current position in wgs84. Rejects on timeout. */
  fix: (limit: number) => Promise<Omit<Place, 'address'>>
  openSettings: () => Promise<void>
}

const device = deviceSide<LocationDevice>({
  phone: async () => (await import('./phone')).phoneLocation,
  web: async () => (await import('./web')).webLocation,
})

const converter = () => loadCode(() => import('gcoord'))

/** The phone's position, or nothing when it can't be had within `limit` milliseconds. */
export async function locate(
  system: CoordinateSystem = 'gcj02',
  limit = 12_000,
): Promise<Place | undefined> {
  try {
    // A permission prompt that nobody answers must not hold up the work.
    return await inTime(find(system, limit), limit)
  } catch {
    return undefined
  }
}

async function find(system: CoordinateSystem, limit: number): Promise<Place> {
  const { fix } = await device()
  const place = await fix(limit)
  if (system === 'wgs84') return { ...place, address: '' }
  const { default: gcoord } = await converter()
  const [longitude, latitude] = gcoord.transform(
    [place.longitude, place.latitude],
    gcoord.WGS84,
    gcoord.GCJ02,
  )
  return { latitude, longitude, address: '' }
}

/** Why the position is unavailable, or `undefined` if it may be requested. */
export async function checkLocationAccess() {
  // With the converter, so that a step which needs a position stops if either code is missing.
  const [{ check }] = await Promise.all([device(), converter()])
  // A prompt waits for its answer without a limit, and some browsers never report one.
  return inTime(check(), 15_000).catch(() => 'denied' as const)
}

export const openLocationSettings = async () => (await device()).openSettings()
