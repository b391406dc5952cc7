import type { Area } from '../../api'
import { createHome, home } from './home'

declare module '../../world' {
  interface World {
    home: ReturnType<typeof createHome>
  }
}

export const homeArea: Area = {
  seed(world) {
    world.home = createHome()
  },
  routes: home,
}
