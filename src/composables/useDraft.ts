import { reactive } from 'vue'
import { $bus } from '@/core/bus'

const drafts = new Map<string, object>()
$bus.on('userChanged', () => drafts.clear())

/**
 * What the user enters on a page. It outlives the page, also when an expired login has closed it,
 * until `drop` says that the server has it.
 */
export function useDraft<Entered extends object>(key: string, blank: Entered) {
  const draft = reactive(drafts.get(key) ?? blank) as Entered
  drafts.set(key, draft)
  return { draft, drop: () => void drafts.delete(key) }
}
