import { reactive } from 'vue'
import { usePage } from '@/platform/pages'

/** Keeps a control inactive for a moment after its success, so that a double tap does nothing. */
export function useCooldown(ms: number) {
  const page = usePage()
  const cooldown = reactive({
    active: false,
    start() {
      cooldown.active = true
      page.later(ms, () => (cooldown.active = false))
    },
  })
  return cooldown
}
