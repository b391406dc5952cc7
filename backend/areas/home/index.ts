import type { Area } from '../../api'
import { agreementRoutes, createPendingAgreements } from './agreements'
import { orderRoutes } from './orders'
import { createReading, readingRoutes } from './reading'
import { seedNewEngineers } from './seed'
import { serviceAreaRoutes, type Review } from './serviceArea'

declare module '../../world' {
  interface World {
    home: ReturnType<typeof createReading> & {
      /** The districts that each user serves. Users without an entry serve those near the station. */
      districts: Map<string, string[]>
      /** The receiving information of new service-provider engineers, by user name. */
      reviews: Map<string, Review>
      pendingAgreements: ReturnType<typeof createPendingAgreements>
    }
  }
}

export const homeArea: Area = {
  seed(world) {
    world.home = {
      ...createReading(world),
      districts: new Map(),
      reviews: new Map(),
      pendingAgreements: createPendingAgreements(),
    }
    seedNewEngineers(world)
  },
  routes: [...serviceAreaRoutes, ...agreementRoutes, ...readingRoutes, ...orderRoutes],
}
