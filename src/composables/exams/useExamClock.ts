import { reactive, ref } from 'vue'
import { createServerClock } from '@/data/exams/attempt'
import { onHide, onShow } from '@/platform/pages'
import { useCountdown } from '../useCountdown'

/**
 * The time left of an exam, by the server's clock. `timeup` runs once when it is over; if the page
 * is hidden then, when it shows again.
 */
export function useExamClock(timeup?: () => void) {
  const server = createServerClock()
  /** `idle`: not set yet, or the exam has no limit. */
  const state = ref<'idle' | 'running' | 'ended'>('idle')
  let end = 0

  const countdown = useCountdown(() => {
    if (state.value === 'ended') return
    state.value = 'ended'
    timeup?.()
  })
  const count = () => countdown.start((end - server.now()) / 1000)
  onHide(countdown.stop)
  onShow(() => state.value === 'running' && count())

  /** Takes the server's time and the end of the exam, in milliseconds. */
  function set(serverTime?: number, endTime = 0): void {
    server.sync(serverTime)
    end = endTime
    if (!end) return
    if (end > server.now()) state.value = 'running'
    count()
  }

  /** Hides the countdown, without a time-up: the paper has been handed in. */
  function stop(): void {
    countdown.stop()
    if (state.value === 'running') state.value = 'idle'
  }

  return reactive({ state, left: countdown.left, set, stop })
}
