import { shell } from './shell'

export interface MapPlace {
  /** In gcj02, the coordinate system of Chinese maps. */
  latitude?: number | string
  longitude?: number | string
  name: string
}

/**
 * Shows a place in the map app, or on the map's web page where the phone lacks the app. A place
 * without coordinates is searched by its name.
 */
export async function openLocation({ latitude, longitude, name }: MapPlace): Promise<void> {
  const marker = {
    position: `${longitude},${latitude}`,
    name,
    // The map service's name for gcj02. Map apps disagree on the system of a "geo:" address.
    coordinate: 'gaode',
  }
  const [view, place] = latitude && longitude ? ['marker', marker] : ['search', { keyword: name }]
  const query = new URLSearchParams({ ...place, callnative: '1' })
  const { openAddress } = await shell()
  await openAddress(`https://uri.amap.com/${view}?${query}`)
}
