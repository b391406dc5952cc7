import { legacy, type Area } from '../../api'
import { incidentDetail } from './detail'
import { incidentKnowledge } from './knowledge'
import { incidentLists } from './lists'
import { createIncidents } from './seed'
import { incidentSteps } from './steps'

declare module '../../world' {
  interface World {
    incidents: ReturnType<typeof createIncidents>
  }
}

export const incidentArea: Area = {
  seed(world) {
    world.incidents = createIncidents()
  },
  routes: [
    ...legacy(incidentDetail),
    ...legacy(incidentSteps),
    ...incidentLists,
    ...legacy(incidentKnowledge),
  ],
}
