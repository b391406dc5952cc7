import { onUnmounted } from 'vue'
import { $cache } from '@/core/cache'
import { onBack } from '@/platform/pages'

/**
 * Sends a page's last report, once. On "back" it goes out before the page below reloads what the
 * report changes. After the login has ended nothing is sent.
 */
export function onLeave(report: () => unknown): void {
  let hasLeft = false
  function leave() {
    if (!hasLeft && $cache.get('userinfo')) report()
    hasLeft = true
    return false
  }
  onBack(leave)
  onUnmounted(leave)
}
