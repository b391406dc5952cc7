import { answerOf, type ApiResult } from '@/core/request/http'
import { useAllUploaded } from '../files/useUploads'
import { useSave } from '../oldSave'

export interface SheetSaveSteps {
  /** Returns the message for invalid input. */
  validate?: () => string | undefined
  /** Sends the write by `send` of `core/request`. */
  send: () => Promise<ApiResult>
  notice: string
  accepted?: () => void
}

/**
 * Reads the answer to a write. `lost` runs when the server has neither accepted nor refused it, as
 * after a dropped connection or a gateway's error page: it may have saved all the same.
 */
export function answerOfWrite(result: ApiResult, lost: () => unknown) {
  if (result[1]?.data?.code === undefined) lost()
  return answerOf(result)
}

/**
 * The save of a parts pop-up. It waits for the uploads inside the pop-up. `changed` tells the host
 * to reload: after a success (`confirmed`), and after a lost answer.
 */
export function useSheetSave(changed: (confirmed: boolean) => void) {
  const { busy, save } = useSave()
  const allUploaded = useAllUploaded()

  async function submit({ validate, send, notice, accepted }: SheetSaveSteps): Promise<void> {
    if (!allUploaded()) return
    await save({
      validate,
      notice,
      leave: false,
      send: async () => answerOfWrite(await send(), () => changed(false)),
      accepted() {
        accepted?.()
        changed(true)
      },
    })
  }

  return { busy, submit }
}
