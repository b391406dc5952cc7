import type { Area } from '../../api'
import type { StoredFile } from '../files/files'
import { detailRoute } from './detail'
import { pendingListRoutes } from './pendingLists'
import { seedParts } from './seed'
import { stepRoutes } from './steps'
import { stockRoutes, type StockItem } from './stock'

declare module '../../world' {
  interface World {
    /** The part lines are not here: each order has its own, as `partLines`. */
    parts: {
      stock: StockItem[]
      /** The return attachments, by order id. */
      returnFiles: Map<string, StoredFile[]>
      /** The sample photo of the return templates. */
      samplePhotoId: string
    }
  }
}

export const partsArea: Area = {
  seed: seedParts,
  routes: [...pendingListRoutes, detailRoute, ...stepRoutes, ...stockRoutes],
}
