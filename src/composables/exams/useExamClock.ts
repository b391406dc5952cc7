import { reactive, ref, watch } from 'vue'
import { createServerClock } from '@/data/exams/attempt'
import { onHide, onShow, usePage } from '@/platform/pages'
import { useCountdown } from '../useCountdown'

/** Milliseconds by the server's clock. Without an `end` the exam has no limit. */
export interface ExamTimes {
  now?: number
  end?: number
}

const MAX_DRIFT_MS = 2000
const RETRY_MS = 5000

/**
 * The time left of an exam, by the server's clock. `timeup` runs once when it is over; if the page
 * is hidden then, when it shows again.
 *
 * It counts by the monotonic clock, which the user can't set but which stops while the phone
 * sleeps. From here a sleep looks the same as a changed phone clock, so after either `fetchTimes`
 * asks the server, in the background.
 */
export function useExamClock(
  fetchTimes: () => Promise<ExamTimes | undefined>,
  timeup?: () => void,
) {
  const page = usePage()
  const server = createServerClock(() => performance.now())
  const byPhoneClock = createServerClock()
  /** `idle`: not set yet, or the exam has no limit. */
  const state = ref<'idle' | 'running' | 'ended'>('idle')
  let end = 0
  let isSyncing = false

  const countdown = useCountdown(() => {
    if (state.value === 'ended') return
    state.value = 'ended'
    timeup?.()
  }, server.now)

  function count(): void {
    if (state.value === 'running' && page.isVisible()) countdown.start((end - server.now()) / 1000)
  }

  function set(times: ExamTimes): void {
    for (const clock of [server, byPhoneClock]) clock.sync(times.now || byPhoneClock.now())
    end = times.end ?? 0
    if (!end) return
    if (end > server.now() || state.value === 'idle') state.value = 'running'
    count()
  }

  async function syncIfDrifted(): Promise<void> {
    const hasDrifted = Math.abs(byPhoneClock.now() - server.now()) > MAX_DRIFT_MS
    if (!hasDrifted || isSyncing || state.value !== 'running') return
    isSyncing = true
    const times = await fetchTimes()
    if (!times?.now) return page.later(RETRY_MS, () => (isSyncing = false))
    isSyncing = false
    if (state.value === 'running') set(times)
  }

  /** Hides the countdown, without a time-up: the paper has been handed in. */
  function stop(): void {
    countdown.stop()
    if (state.value === 'running') state.value = 'idle'
  }

  onHide(countdown.stop)
  onShow(count)
  watch(countdown.left, syncIfDrifted)

  return reactive({ state, left: countdown.left, set, stop })
}
