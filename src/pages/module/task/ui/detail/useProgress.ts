import { ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { callApi } from '@/core/request'
import { toCount, type ServerCode } from '@/core/values'
import { taskKinds, updateField, type TaskKind } from '@/data/tasks/endpoints'

export const wholePercent = (progress: ServerCode): number => Math.trunc(toCount(progress))

/** The value on a progress slider, and its saving. */
export function useProgress(
  kind: TaskKind,
  { id, progress }: { id: string; progress: ServerCode },
) {
  const chosen = ref(wholePercent(progress))
  const { run } = useBusy()

  /** Resolves to whether the server accepted the value. */
  async function changeTaskStatus(value: number): Promise<boolean> {
    let isAccepted = false
    await run(async () => {
      isAccepted = !!(await callApi(updateField, {
        taskType: taskKinds[kind],
        updateType: 1,
        id,
        value,
      }))
    })
    return isAccepted
  }

  return { chosen, changeTaskStatus }
}
