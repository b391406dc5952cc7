/*
 * Creates the service state at seeding; the routes use it for keys, updates and logins.
 */
import type { Area } from '../../api'
import { createService, serviceRoutes } from './service'

declare module '../../world' {
  interface World {
    service: ReturnType<typeof createService>
  }
}

export const serviceArea: Area = {
  seed(world) {
    world.service = createService()
  },
  routes: serviceRoutes,
}
