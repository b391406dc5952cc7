import { onUnmounted } from 'vue'
import { modal, toast } from '@/platform/overlays'
import { onHide, onShow, usePage } from '@/platform/pages'
import { useBusy } from './useBusy'

export interface SaveSteps<Answer> {
  /** Returns the message for invalid input. It is shown, and nothing is sent. */
  validate?: () => string | undefined
  /** A question to confirm before sending. */
  confirm?: string
  /** Sends the write, usually by `callApi`. On failure it shows why and returns a falsy value. */
  send: () => Promise<Answer | undefined | false>
  /** Runs at the answer, even if the page has closed: drop the draft, set refresh flags. */
  accepted?: (answer: Answer) => unknown
  /** Runs after a failure. The server may have saved all the same, so reload what is shown. */
  failed?: () => unknown
  /** The toast after success. */
  notice?: string
  /** Navigates away after success; by default one page back. `false` stays on the page. */
  leave?: (() => unknown) | false
  /** Milliseconds between the toast and leaving. */
  delay?: number
}

/**
 * Validate, confirm, send, toast, leave. `busy` lasts from the tap until the page has gone or the
 * attempt has ended; further calls meanwhile do nothing. Only a visible page is left, so a late
 * answer never moves the user away from another one.
 */
export function useSave() {
  const page = usePage()
  const { busy, run } = useBusy()

  let wake: (() => void) | undefined
  for (const hook of [onShow, onHide, onUnmounted]) hook(() => wake?.())
  /** Resolves when the page is next shown, hidden or closed. */
  const pageChange = () => new Promise<void>((resolve) => (wake = resolve))

  const save = <Answer>(steps: SaveSteps<Answer>): Promise<void> =>
    run(async () => {
      const { notice, leave = () => page.back(), delay = 0 } = steps
      const validationError = steps.validate?.()
      if (validationError) return toast(validationError)
      if (steps.confirm && !(await modal({ content: steps.confirm }))) return

      const answer = await steps.send()
      if (!answer) return steps.failed?.()
      if (notice) toast(notice)
      await steps.accepted?.(answer)
      if (!leave) return

      if (delay) await new Promise((resolve) => setTimeout(resolve, delay))
      while (page.isOpen() && !page.isVisible()) await pageChange()
      if (page.isOpen()) await Promise.all([pageChange(), leave()])
    })

  return { busy, save }
}
