/*
 * Joins the profile calls into one area and sets up the state they share on `World`. The module
 * declaration gives the four fields their types, and `seed` fills them.
 */
import type { Area } from '../../api'
import { addressRoutes, createAddresses } from './addresses'
import { cardRoutes } from './cards'
import { clockInRoutes, createClockIns } from './clockIns'
import { invitationRoutes } from './invitations'
import { createProfiles, profileRoutes } from './profiles'
import { rangeRoutes } from './range'
import { createSkills, skillRoutes } from './skills'

declare module '../../world' {
  interface World {
    profiles: ReturnType<typeof createProfiles>
    addresses: ReturnType<typeof createAddresses>
    skills: ReturnType<typeof createSkills>
    dailyClockIns: ReturnType<typeof createClockIns>
  }
}

export const profileArea: Area = {
  seed(world) {
    // `world.files` must exist by now, as this stores a portrait; the addresses below read
    // `world.accounts`.
    world.profiles = createProfiles(world)
    world.addresses = createAddresses(world)
    world.skills = createSkills()
    world.dailyClockIns = createClockIns()
  },
  routes: [
    ...profileRoutes,
    ...rangeRoutes,
    ...skillRoutes,
    ...addressRoutes,
    ...cardRoutes,
    ...invitationRoutes,
    ...clockInRoutes,
  ],
}
