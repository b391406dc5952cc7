import { useLoad } from '@/composables/useLoad'
import { answerOf } from '@/core/http'
import { is, toCount } from '@/core/values'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import type { KnowledgeHit, KnowledgeItem } from '@/data/incident/order/knowledge'
import { getKnowledgeByID, getKnowledgeListByIds, knowledgeSearch } from '@/data/incident/requests'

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
    const found = await answerOf(knowledgeSearch(detail))
    return found && { hits: found.data || [] }
  }
  const found = await answerOf(getKnowledgeListByIds(detail.incBaseInfo.incidentId))
  if (!found) return undefined
  if (toCount(found.dataSum) > 0) return { hits: [], listed: true }
  if (!found.tuid) return { hits: [] }
  const answer = await answerOf(getKnowledgeByID(found.tuid))
  return answer && { hits: [], article: answer.data || undefined }
}
