import { computed, reactive, ref } from 'vue'
import { onShow } from '@/platform/pages'
import { useSave, type SaveSteps } from '../useSave'

/** Hands a paper in: at the user's tap, or by itself when the time is up. */
export function useHandIn<Answer>(steps: SaveSteps<undefined, undefined, Answer>) {
  const { busy, save } = useSave()
  const isHandedIn = ref(false)
  const isTimeUp = ref(false)
  let attempt: Promise<unknown> = Promise.resolve()

  function submit(): void {
    if (busy.value) return
    attempt = save({
      ...steps,
      evenIfCovered: isTimeUp.value,
      accepted(answer, input) {
        isHandedIn.value = true
        return steps.accepted?.(answer, input)
      },
    })
  }

  /** Waits for a hand-in that is under way, since that one may still fail. */
  async function submitAtTimeUp(): Promise<void> {
    isTimeUp.value = true
    await attempt
    if (!isHandedIn.value) submit()
  }

  /** The time is up, and the hand-in has failed so far. */
  const isOverdue = computed(() => isTimeUp.value && !isHandedIn.value && !busy.value)
  onShow(() => isOverdue.value && submit())

  return reactive({ busy, isHandedIn, isOverdue, submit, submitAtTimeUp })
}
