/*
 * Serves the parts overview of one work order and gathers the routes that change those parts.
 * Station parts come from the applications, all other kinds from the order's own part lines, and
 * the two lists stay separate in the answer.
 */
import { getParts } from '@/data/parts/order/endpoints'
import type { EngineerAddress } from '@/data/profile/records'
import { handle, type Area } from '../../../api'
import { incidentOf } from '../../incident/records'
import { partsRulesOf } from '../catalogue'
import { localRoutes, type PrePositionedUnit } from './localParts'
import { localRelationOf } from './localRelations'
import { personalRoutes } from './personalStock'
import { seedOrderParts } from './seed'
import { applyRelationsOf, stationRoutes, type Registration } from './stationParts'

/**
 * Merges this area's state into the shared `World` type, so the routes reach it through
 * `call.world`.
 */
declare module '../../../world' {
  interface World {
    orderParts: {
      registrations: Registration[]
      prePositioned: PrePositionedUnit[]
      /** The delivery address as it was when it was chosen, by order id. */
      addresses: Map<string, EngineerAddress>
    }
  }
}

const partsRoute = handle(getParts, (call) => {
  const incident = incidentOf(call)
  const { partsMode, requiresBarcode } = partsRulesOf(incident.project)
  // Only modes 2 and 3 let the user add and delete local parts by hand.
  const isLocal = partsMode === 2 || partsMode === 3
  const applied = applyRelationsOf(call, incident)
  // The filter goes by the line's kind, not the project's mode, so personal stock (kind 4) is
  // listed here too.
  const local = incident.partLines
    .filter(({ kind }) => kind !== 1)
    .map((line) => localRelationOf(call, incident, line))
  // An empty list is sent as null, not as an empty array.
  return {
    data: {
      partsMode,
      isOpenPartsSn: requiresBarcode ? '1' : '0',
      isAddLocalParts: Number(isLocal),
      isDeleteLocalParts: Number(isLocal),
      partsApplyRelations: applied.length ? applied : null,
      partsLocalRelations: local.length ? local : null,
    },
  }
})

/** The parts of one work order. */
export const orderPartsArea: Area = {
  seed: seedOrderParts,
  routes: [partsRoute, ...stationRoutes, ...localRoutes, ...personalRoutes],
}
