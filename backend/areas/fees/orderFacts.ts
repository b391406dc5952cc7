import type { Call } from '../../api'
import { coordinates } from '../coordination/records'
import type { Incident } from '../incident/records'

/** The service station of all orders. */
export const station = { name: '上海徐汇服务站', code: '31010401', area: '上海市徐汇区' }

/** The city and district of the customer. */
export const areaOf = ({ customer }: Incident): string => /^.+?区/.exec(customer.address)?.[0] ?? ''

/** The order's coordinators and the supervisor may decide in place of the named reviewer. */
export const mayReview = (call: Call, incident: Incident, reviewer: string): boolean =>
  [reviewer, 'supervisor'].includes(call.user.username) || coordinates(call, incident)
