import { shell } from './shell'

export interface MapPlace {
  /** In gcj02, as Chinese maps count. */
  latitude: number | string
  longitude: number | string
  name: string
}

/** Shows a place in the map app, or on the map's web page where the phone lacks the app. */
export async function openLocation({ latitude, longitude, name }: MapPlace): Promise<void> {
  const query = new URLSearchParams({
    position: `${longitude},${latitude}`,
    name,
    // The map's own name for gcj02. A "geo:" address leaves the system open.
    coordinate: 'gaode',
    callnative: '1',
  })
  const { openAddress } = await shell()
  await openAddress(`https://uri.amap.com/marker?${query}`)
}
