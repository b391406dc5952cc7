import type { Call } from '../../api'
import { coordinates } from '../coordination/regions'
import type { Incident } from '../incident/records'

/** The city and district of the customer. */
export const areaOf = ({ customer }: Incident): string => /^.+?区/.exec(customer.address)?.[0] ?? ''

/** The order's coordinators and the supervisor may decide in place of the named reviewer. */
export const mayReview = (call: Call, incident: Incident, reviewer: string): boolean =>
  [reviewer, 'supervisor'].includes(call.user.username) || coordinates(call, incident)
