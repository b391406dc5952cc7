import { onScopeDispose, shallowReactive, watch } from 'vue'

export interface Dialog<Input, Answer> {
  /** For `v-model:show` of the pop-up. Hiding it cancels the dialog. */
  show: boolean
  /** What the dialog was last opened with; it stays during the closing animation. */
  input: Input | undefined
  /** Resolves to the answer, or to `undefined` when cancelled. The component exposes this. */
  open: (input: Input) => Promise<Answer | undefined>
  close: (answer?: Answer) => void
}

/** The state of a dialog component. `onOpen` prepares its content at every opening. */
export function useDialog<Input = void, Answer = true>(
  onOpen?: (input: Input) => unknown,
): Dialog<Input, Answer> {
  const dialog: Dialog<Input, Answer> = shallowReactive({
    show: false,
    input: undefined,
    open,
    close,
  })
  let resolve: ((answer?: Answer) => void) | undefined

  function open(input: Input): Promise<Answer | undefined> {
    resolve?.()
    Object.assign(dialog, { input, show: true })
    const answer = new Promise<Answer | undefined>((answered) => (resolve = answered))
    onOpen?.(input)
    return answer
  }

  function close(answer?: Answer): void {
    resolve?.(answer)
    dialog.show = false
  }

  watch(
    () => dialog.show,
    (show) => show || resolve?.(),
    { flush: 'sync' },
  )
  onScopeDispose(() => resolve?.())
  return dialog
}
