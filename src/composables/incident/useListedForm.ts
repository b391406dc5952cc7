import type { ScollerSimple } from '@/composables/scollerSimple'
import { waitUntilCurrent } from '@/composables/useLoad'
import { isSame } from '@/core/values/plain'
import { orderMovedText } from '@/data/incident/store'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import type { PageLink } from '@/platform/pages/routes'

/**
 * Opens the form that a row of a list leads to. After a return the list still shows what the user
 * has just dealt with, so this waits until it has reloaded, and opens only what it still offers.
 */
export function useListedForm<Row extends object>(
  list: () => ScollerSimple<Row>,
  linkOf: (row: Row) => PageLink | undefined,
) {
  const page = usePage()
  return async (row: Row): Promise<void> => {
    const link = linkOf(row)
    if (!link || !(await waitUntilCurrent(list()))) return
    if (list().scrollerData.some((listed) => isSame(linkOf(listed), link))) page.open(link)
    else toast(orderMovedText, 3000)
  }
}
