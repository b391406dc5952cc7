/*
 * Joins everything about orders into one area: the data it puts into the world and the routes that
 * work on it. The log, the reminders and the lists read world.incidents without a check, so the
 * seed has to run before a call is served.
 */
import type { Area } from '../../api'
import { deliveryRoutes } from './delivery/delivery'
import { logRoutes } from './history/log'
import { reminderRoutes } from './history/reminders'
import { incidentLists } from './lists'
import { evidenceRoutes } from './onSite/evidence'
import { detailRoutes } from './order/detail'
import { lookupRoutes } from './order/lookups'
import { reasonDictionaries } from './process'
import { createIncidents } from './seed'
import { settlementRoutes } from './settlement/settlement'
import { coordinationRoutes } from './stage/coordination'
import { preDispatchRoutes } from './stage/preDispatch'
import { rescheduleRoutes } from './stage/reschedule'
import { formRoutes } from './step/form'
import { handOverRoutes } from './step/handOver'
import { hangUpRoutes } from './step/hangUp'
import { localPartRoutes } from './step/localParts'
import { nextStepRoutes } from './step/nextStep'
import { rejectFormRoutes } from './step/rejectForm'
import { moreActionRoutes } from './transitions/moreActions'
import { transferRoutes } from './transitions/transfer'
import { upgradeRoutes } from './upgrade/upgrade'

/**
 * Adds the orders to the shared World type by declaration merging. The type follows from
 * createIncidents, so a change there reaches every user of world.incidents.
 */
declare module '../../world' {
  interface World {
    incidents: ReturnType<typeof createIncidents>
  }
}

export const incidentArea: Area = {
  seed(world) {
    world.incidents = createIncidents()
    // Each entry becomes a dictionary under its own key; one that already has this key is
    // replaced.
    for (const [type, entries] of Object.entries(reasonDictionaries)) {
      world.dictionaries.set(type, entries)
    }
  },
  routes: [
    ...detailRoutes,
    ...lookupRoutes,
    ...reminderRoutes,
    ...logRoutes,
    ...coordinationRoutes,
    ...preDispatchRoutes,
    ...rescheduleRoutes,
    ...settlementRoutes,
    ...deliveryRoutes,
    ...upgradeRoutes,
    ...rejectFormRoutes,
    ...evidenceRoutes,
    ...formRoutes,
    ...handOverRoutes,
    ...hangUpRoutes,
    ...localPartRoutes,
    ...moreActionRoutes,
    ...transferRoutes,
    ...nextStepRoutes,
    ...incidentLists,
  ],
}
