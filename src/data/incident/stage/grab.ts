import { readDate } from '@/core/values/dates'
import { is } from '@/core/values'
import { serverNow } from '@/platform/clock'
import type { IncidentDetail } from '../order/incidentDetail'

const stateTexts = ['待抢单', '抢单中', '抢单成功', '无人抢单']

/** The grab status of an order as text. */
export function grabTextOf({ grabInfo }: IncidentDetail): string {
  return stateTexts.find((_, state) => grabInfo && is(grabInfo.grabState, state)) ?? ''
}

/** Whether an order can be grabbed at the moment `now`; none for an order that isn't offered. */
export function grabPhaseOf(
  { incBaseInfo: { grabStartTiem = '', grabEndTime = '' } }: IncidentDetail,
  now = new Date(serverNow()),
): 'before' | 'open' | 'over' | undefined {
  const start = readDate(grabStartTiem)
  const end = readDate(grabEndTime)
  if (!end) return undefined
  if (now >= end) return 'over'
  return start && now < start ? 'before' : 'open'
}
