import { latest } from '@/core/latest'
import { callApi } from '@/core/request'
import { toCount } from '@/core/values'
import { getAppMenuCount } from '@/data/incident/lists/endpoints'
import { setTabBadge } from '@/platform/pages'

const ask = latest()

/** Refreshes the badges of the work-order tab and the parts tab. */
export async function renewTabBadges(): Promise<void> {
  const isLatest = ask()
  const answer = await callApi(getAppMenuCount)
  if (!answer || !isLatest()) return
  setTabBadge(1, toCount(answer.incCount))
  setTabBadge(2, toCount(answer.partsCount))
}
