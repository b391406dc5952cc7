/*
 * Looks up what the knowledge base holds for an order, by one of two routes that end in the same
 * `Manual` shape. A flag on the order picks either a single search, or a list request that may be
 * followed by a request for one article. On both routes a falsy answer from a request ends the
 * lookup without a `Manual`.
 */
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, listOf, toCount } from '@/core/values'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { knowledgeQueryOf, type KnowledgeHit } from '@/data/incident/order/knowledge'
import { knowledgeSearch } from '@/data/incident/order/endpoints'
import { getKnowledgeByID, getKnowledgeListByIds } from '@/data/knowledge/endpoints'
import type { KnowledgeItem } from '@/data/knowledge/records'

/** What the knowledge base has for an order. */
export interface Manual {
  hits: readonly KnowledgeHit[]
  /** There are several articles, on a page of their own. */
  listed?: boolean
  article?: KnowledgeItem
}

export const useKnowledge = (order: () => IncidentDetail) =>
  useLoad(() => loadManual(order()), { lazy: true })

async function loadManual(detail: IncidentDetail): Promise<Manual | undefined> {
  if (is(detail.incBaseInfo.isNewKnowledgeBase, 1)) {
    const found = await callApi(knowledgeSearch, knowledgeQueryOf(detail))
    return found && { hits: listOf(found.data) }
  }
  const { incidentId } = detail.incBaseInfo
  const found = await callApi(getKnowledgeListByIds, { pageNo: 0, pageSize: 15, incidentId })
  if (!found) return undefined
  // A positive count wins over `tuid`: with a `dataSum` of 3 the result is just `listed`, and no
  // article is requested.
  if (toCount(found.dataSum) > 0) return { hits: [], listed: true }
  if (!found.tuid) return { hits: [] }
  const answer = await callApi(getKnowledgeByID, { tuid: found.tuid })
  return answer && { hits: [], article: answer.data || undefined }
}
