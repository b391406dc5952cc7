import type { Area } from '../../api'
import { scheduleRoutes, type OwnEntry } from './schedule'
import { createOwnEntries } from './seed'

declare module '../../world' {
  interface World {
    calendarEntries: OwnEntry[]
  }
}

export const scheduleArea: Area = {
  seed(world) {
    world.calendarEntries = createOwnEntries()
  },
  routes: scheduleRoutes,
}
