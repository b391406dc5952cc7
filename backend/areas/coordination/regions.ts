import type { Call } from '../../api'
import type { World } from '../../world'
import type { Incident } from '../incident/records'
import { placeOf } from '../incident/stations'
import type { Region } from './records'

export const regionOf = ({ coordination }: World, incident: Incident): Region | undefined =>
  coordination.regions.find(({ cityIds }) => cityIds.includes(placeOf(incident).city?.id ?? ''))

/** Whether the user is the order's coordinator or the backup person of its region. */
export const coordinates = ({ world, user }: Call, incident: Incident): boolean =>
  [incident.coordinator, regionOf(world, incident)?.backupUser].includes(user.username)
