import type { Load } from '@/composables/useLoad'
import { provesAdded } from '@/core/request/write'

/**
 * The steps that all writes which add a named row to a loaded list have in common, for `useSave`.
 * After a lost answer, the reloaded names are compared with those from before the write.
 */
export function addingTo<Value>(load: Load<Value>, namesIn: (value: Value) => string[]) {
  const names = () => (load.data === undefined ? [] : namesIn(load.data))
  let before: string[] = []
  return {
    creates: true,
    async prepare() {
      const isLoaded = await load.current()
      before = names()
      return isLoaded
    },
    reload: load.reload,
    isDone: ({ name }: { name: string }) => provesAdded(before, names(), (one) => one === name),
  }
}
