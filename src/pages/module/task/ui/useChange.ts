import { useDraft } from '@/composables/useDraft'
import { useSave } from '@/composables/useSave'
import type { Endpoint } from '@/core/request/endpoint'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { changeTypes, type Change } from '@/data/tasks/endpoints'

interface NamedList {
  /** The key of the draft that holds the typed names. */
  key: string
  rows: () => readonly { id: string; name: string }[]
  reload: () => unknown
  /** By default the list is reloaded. */
  accepted?: (change: Change) => unknown
  notice?: string
}

/** Renames, deletes and archives the rows of a list of boards, teams, columns or sub-tasks. */
export function useChange(
  endpoint: Endpoint<Change>,
  { key, rows, reload, accepted = () => reload(), notice }: NamedList,
) {
  /** The typed names of the rows that are being renamed, by id. */
  const { draft: names, drop } = useDraft<Record<string, string | undefined>>(key, {})
  const { save } = useSave()

  function isDone({ id, type, name }: Change): boolean | undefined {
    // An archived column stays listed.
    if (type === changeTypes.archive) return undefined
    const row = rows().find((one) => is(one.id, id))
    return type === changeTypes.delete ? !row : row?.name === name
  }

  const change = (input: Change, confirm?: string) =>
    save({
      row: input.id,
      // The name stands in a field, which must not change until it is saved.
      holds: input.type === changeTypes.rename,
      input,
      confirm,
      send: (fields) => write(endpoint, fields),
      reload,
      isDone,
      accepted: (_, fields) => accepted(fields),
      notice,
      leave: false,
    })
  const rename = (id: string, name: string) => change({ id, type: changeTypes.rename, name })

  return { names, endRenaming: () => drop(), change, rename }
}
