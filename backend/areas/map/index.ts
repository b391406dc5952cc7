import { outsideRoute, Reply, type Area } from '../../api'
import { addressAt } from './addresses'
import { drawTile } from './tiles'

/** Stands in for the tile server and the address service. */
export const mapArea: Area = {
  routes: [
    outsideRoute<'z' | 'x' | 'y'>(
      'mapTile',
      'get',
      'map/tiles/:z/:x/:y',
      ({ fields: { z, x, y } }) =>
        new Reply(drawTile(Number(z), Number(x), Number(y)), 'image/svg+xml'),
    ),
    outsideRoute<'latitude' | 'longitude'>('mapAddress', 'get', 'map/address', ({ fields }) => ({
      address: addressAt(Number(fields.latitude), Number(fields.longitude)),
    })),
  ],
}
