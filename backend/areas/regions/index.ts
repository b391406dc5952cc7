import { legacy, type Area } from '../../api'
import { regions } from './regions'

export const regionsArea: Area = {
  routes: [...legacy(regions)],
}
