import { shallowRef, watch } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { onShow } from '@/platform/pages'

/**
 * Loads a drill-down page whenever it is shown. `head` keeps the last answer while `load.reset()`
 * empties the list for another choice, so that the controls in the head stay.
 */
export function useListBelowHead<Answer>(request: () => Promise<Answer | undefined>) {
  const load = useLoad(request, { lazy: true })
  onShow(load.reload)
  const head = shallowRef<Answer>()
  watch(
    () => load.data,
    (answer) => (head.value = answer ?? head.value),
  )
  return { load, head }
}
