import { hasInjectionContext, inject, onScopeDispose, readonly, ref, watch } from 'vue'
import { serverNow } from '@/platform/clock'
import { pageKey } from '@/platform/pages/usePage'

/** Browsers run a timer with a longer delay at once. */
const longestDelay = 2 ** 31 - 1

/**
 * Counts whole seconds down to zero. It reads the clock at every tick, so a late timer or a
 * sleeping phone delays nothing, and it calls `ended` exactly once for each start.
 * On a hidden page it skips the ticks before the last.
 */
export function useCountdown(ended?: () => void, now = serverNow) {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const isVisible = () => page?.visible ?? true
  const left = ref(0)
  let end = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Restarts the countdown; with no time left it ends at once. */
  function start(seconds: number): void {
    end = now() + seconds * 1000
    tick()
  }

  /** Stops without resetting the count. */
  function stop(): void {
    clearTimeout(timer)
    timer = undefined
  }

  function tick(): void {
    stop()
    const remaining = end - now()
    left.value = Math.max(0, Math.ceil(remaining / 1000))
    if (left.value === 0) ended?.()
    else if (isVisible()) timer = setTimeout(tick, remaining - (left.value - 1) * 1000)
    else timer = setTimeout(tick, Math.min(remaining, longestDelay))
  }

  watch(isVisible, (visible) => visible && timer !== undefined && tick(), { flush: 'sync' })
  onScopeDispose(stop)
  return { left: readonly(left), start, stop }
}
