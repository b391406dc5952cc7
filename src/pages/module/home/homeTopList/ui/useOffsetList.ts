import { useScollerSimple } from '@/composables/scollerSimple'
import type { ServerCode } from '@/core/values'
import type { OffsetFields } from '@/data/home/endpoints'
import { onShow } from '@/platform/pages'

/** A list that is paged by `offset` and `limit`, and reloads whenever its page is shown. */
export function useOffsetList<Row extends object>(
  request: (fields: OffsetFields) => Promise<{ list: Row[] | ''; total: ServerCode } | undefined>,
) {
  const list = useScollerSimple<Row>(async ({ pageNo, pageSize }) => {
    const answer = await request({ offset: pageNo, limit: pageSize })
    return answer && { rows: answer.list, total: answer.total }
  })
  onShow(list.renew)
  return list
}
