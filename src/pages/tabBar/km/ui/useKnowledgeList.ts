import { useScollerSimple } from '@/composables/scollerSimple'
import type { PageFields } from '@/core/request/endpoint'
import type { Received } from '@/core/values'
import type { KnowledgeListResult, KnowledgeRow } from '@/data/knowledge/records'

/** A list of knowledge entries, started at once. Its pages hold 15 rows and count from 0. */
export function useKnowledgeList(
  request: (page: PageFields) => Promise<Received<KnowledgeListResult> | undefined>,
) {
  const list = useScollerSimple<KnowledgeRow>(
    async ({ pageNo, pageSize }) => {
      const answer = await request({ pageNo: pageNo - 1, pageSize })
      return answer && { rows: answer.data, total: answer.dataSum }
    },
    undefined,
    { pageSize: 15 },
  )
  void list.reset()
  return list
}
