import { onScopeDispose, readonly, ref } from 'vue'

/**
 * Counts whole seconds down to zero. It reads the clock at every tick, so a late timer or a
 * sleeping phone delays nothing, and it calls `ended` exactly once for each start.
 */
export function useCountdown(ended?: () => void, now = () => Date.now()) {
  const left = ref(0)
  let end = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Restarts the countdown; with no time left it ends at once. */
  function start(seconds: number): void {
    stop()
    end = now() + seconds * 1000
    tick()
  }

  /** Stops without resetting the count. */
  function stop(): void {
    clearTimeout(timer)
  }

  function tick(): void {
    const remaining = end - now()
    left.value = Math.max(0, Math.ceil(remaining / 1000))
    if (left.value === 0) ended?.()
    else timer = setTimeout(tick, remaining - (left.value - 1) * 1000)
  }

  onScopeDispose(stop)
  return { left: readonly(left), start, stop }
}
