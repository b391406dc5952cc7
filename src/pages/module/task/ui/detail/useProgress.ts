import { useDraft } from '@/composables/useDraft'
import { useSave } from '@/composables/useSave'
import { write } from '@/core/request/write'
import { toCount, type ServerCode } from '@/core/values'
import { taskKinds, updateField, type TaskKind } from '@/data/tasks/endpoints'

export const wholePercent = (progress: ServerCode): number => Math.trunc(toCount(progress))

interface Owner {
  id: string
  /** The progress as it was last loaded. */
  loaded: () => ServerCode
  reload: () => unknown
  accepted: (value: number) => unknown
}

/** The value on the progress slider of a task or sub-task, and the write that stores it. */
export function useProgress(kind: TaskKind, { id, loaded, reload, accepted }: Owner) {
  const { draft, drop } = useDraft(`progress:${kind}:${id}`, () => ({
    value: wholePercent(loaded()),
  }))
  const { save } = useSave()

  const changeTaskStatus = () =>
    save({
      input: draft,
      send: ({ value }) =>
        write(updateField, { taskType: taskKinds[kind], updateType: 1, id, value }),
      reload,
      isDone: ({ value }) => toCount(loaded()) === value,
      accepted: (_, { value }) => accepted(value),
      leave: false,
    })

  return { draft, drop, changeTaskStatus }
}
