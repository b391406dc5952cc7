import type { Area } from '../../api'
import { reminderRoutes } from './history/reminders'
import { incidentLists } from './lists'
import { evidenceRoutes } from './onSite/evidence'
import { detailRoutes } from './order/detail'
import { knowledgeRoutes } from './order/knowledge'
import { lookupRoutes } from './order/lookups'
import { reasonDictionaries } from './process'
import { createIncidents } from './seed'
import { coordinationRoutes } from './stage/coordination'
import { formRoutes } from './step/form'
import { handOverRoutes } from './step/handOver'
import { hangUpRoutes } from './step/hangUp'
import { localPartRoutes } from './step/localParts'
import { nextStepRoutes } from './step/nextStep'
import { moreActionRoutes } from './transitions/moreActions'

declare module '../../world' {
  interface World {
    incidents: ReturnType<typeof createIncidents>
  }
}

export const incidentArea: Area = {
  seed(world) {
    world.incidents = createIncidents()
    for (const [type, entries] of Object.entries(reasonDictionaries)) {
      world.dictionaries.set(type, entries)
    }
  },
  routes: [
    ...detailRoutes,
    ...knowledgeRoutes,
    ...lookupRoutes,
    ...reminderRoutes,
    ...coordinationRoutes,
    ...evidenceRoutes,
    ...formRoutes,
    ...handOverRoutes,
    ...hangUpRoutes,
    ...localPartRoutes,
    ...moreActionRoutes,
    ...nextStepRoutes,
    ...incidentLists,
  ],
}
