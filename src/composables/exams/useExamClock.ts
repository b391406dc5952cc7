import { reactive, ref, watch } from 'vue'
import { createServerClock } from '@/platform/clock'
import { usePage } from '@/platform/pages'
import { useCountdown } from '../useCountdown'

/** Milliseconds by the server's clock. Without an `end` the exam has no limit. */
export interface ExamTimes {
  now?: number
  end?: number
}

const RETRY_MS = 5000

/**
 * The time left of an exam, by the server's clock. `timeup` runs once when it is over, also on a
 * covered page. After a sleep or a change of the phone's clock, `fetchTimes` asks the server again
 * in the background.
 */
export function useExamClock(
  fetchTimes: () => Promise<ExamTimes | undefined>,
  timeup?: () => void,
) {
  const page = usePage()
  const server = createServerClock()
  /** `idle`: not set yet, or the exam has no limit. */
  const state = ref<'idle' | 'running' | 'ended'>('idle')
  let isSyncing = false

  const countdown = useCountdown(() => {
    if (state.value === 'ended') return
    state.value = 'ended'
    timeup?.()
  }, server.now)

  function set(times: ExamTimes): void {
    server.sync(times.now)
    if (!times.end) return
    const secondsLeft = (times.end - server.now()) / 1000
    if (secondsLeft > 0 || state.value === 'idle') state.value = 'running'
    if (state.value === 'running') countdown.start(secondsLeft)
  }

  async function syncIfDrifted(): Promise<void> {
    if (!server.hasDrifted() || isSyncing || state.value !== 'running') return
    isSyncing = true
    const times = await fetchTimes()
    if (!times?.now) return page.later(RETRY_MS, () => (isSyncing = false))
    isSyncing = false
    if (state.value === 'running') set(times)
  }

  /** Hides the countdown after the hand-in, without calling `timeup`. */
  function stop(): void {
    countdown.stop()
    if (state.value === 'running') state.value = 'idle'
  }

  watch(countdown.left, syncIfDrifted)

  return reactive({ state, left: countdown.left, set, stop })
}
