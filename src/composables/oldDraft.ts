import { onScopeDispose, reactive } from 'vue'
import { $bus } from '@/core/bus'
import { $cache } from '@/core/cache'

const drafts = new Map<string, object>()
$bus.on('userGone', () => drafts.clear())

/**
 * What the user enters on a page. It outlives the page, also when an expired login has closed it,
 * until `drop` says that the server has it. With `dropOnLeave` it outlives only an expired login:
 * for pages that edit a stored value, and must show that value again at the next visit.
 */
export function useDraft<Entered extends object>(
  key: string,
  blank: Entered,
  { dropOnLeave = false } = {},
) {
  const draft = reactive(drafts.get(key) ?? blank) as Entered
  drafts.set(key, draft)
  const drop = () => void drafts.delete(key)
  if (dropOnLeave) onScopeDispose(() => $cache.get('userinfo') && drop())
  return { draft, drop }
}
