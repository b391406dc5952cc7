import { answerOf, type ApiResult } from '@/core/http'
import { useAllUploaded } from '../files/useUploads'
import { useSave } from '../useSave'

export interface SheetSaveSteps {
  /** Returns the message for invalid input. */
  validate?: () => string | undefined
  /** Sends the write by `send` of `core/request`. */
  send: () => Promise<ApiResult>
  notice: string
  accepted?: () => void
}

/**
 * The save of a parts pop-up. It waits for the uploads inside the pop-up. `changed` tells the host
 * to reload: after a success, and after a lost answer, since the server may have saved.
 */
export function useSheetSave(changed: () => void) {
  const { busy, save } = useSave()
  const allUploaded = useAllUploaded()

  async function submit({ validate, send, notice, accepted }: SheetSaveSteps): Promise<void> {
    if (!allUploaded()) return
    await save({
      validate,
      notice,
      leave: false,
      async send() {
        const result = await send()
        if (!result[1]) changed()
        return answerOf(result)
      },
      accepted() {
        accepted?.()
        changed()
      },
    })
  }

  return { busy, submit }
}
