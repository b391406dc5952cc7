import { useSave } from '@/composables/oldSave'
import type { Endpoint } from '@/core/request/endpoint'
import { callApi } from '@/core/request'
import type { Change } from '@/data/tasks/endpoints'

/**
 * Renames, deletes or archives a row of a list, after the question `confirm` if there is one, and
 * resolves to whether the server accepted. A failure reloads too: the answer may just be lost.
 */
export function useChange(
  endpoint: Endpoint<Change>,
  { reload, notice }: { reload?: () => unknown; notice?: string } = {},
) {
  const { save } = useSave()
  return async (change: Change, confirm?: string): Promise<boolean> => {
    let isAccepted = false
    await save({
      confirm,
      send: async () => (isAccepted = !!(await callApi(endpoint, change))),
      accepted: reload,
      failed: () => void reload?.(),
      notice,
      leave: false,
    })
    return isAccepted
  }
}
