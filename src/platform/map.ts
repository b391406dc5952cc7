import { shell } from './shell'

export interface MapPlace {
  /** In gcj02, the coordinate system of Chinese maps. */
  latitude: number | string
  longitude: number | string
  name: string
}

/** Shows a place in the map app, or on the map's web page where the phone lacks the app. */
export async function openLocation({ latitude, longitude, name }: MapPlace): Promise<void> {
  const query = new URLSearchParams({
    position: `${longitude},${latitude}`,
    name,
    // The map service's name for gcj02. Map apps disagree on the system of a "geo:" address.
    coordinate: 'gaode',
    callnative: '1',
  })
  const { openAddress } = await shell()
  await openAddress(`https://uri.amap.com/marker?${query}`)
}
