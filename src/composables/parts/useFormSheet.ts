import { shallowRef, watch } from 'vue'
import { useDialog } from '../useDialog'
import { useDraft } from '../oldDraft'
import { useSheetSave, type SheetSaveSteps } from './useSheetSave'

/** One opening of a pop-up. `key` gives each its own uploaders. */
export interface Opening<Input, Form> {
  key: number
  input: Input
  form: Form
}

interface FormSheetOptions<Input, Form> {
  /** Names the record that the form is about. */
  draftKey: (input: Input) => string
  blank: (input: Input) => Form
  /** See `useSheetSave`. */
  changed: (confirmed: boolean) => void
}

/**
 * A pop-up with a form that saves itself. Closing it drops the input; if an expired login closes
 * its page, the next opening for the same record has the input again.
 */
export function useFormSheet<Input, Form extends object>(options: FormSheetOptions<Input, Form>) {
  const opening = shallowRef<Opening<Input, Form> & { drop: () => void }>()
  const dialog = useDialog<Input>((input) => {
    const { draft, drop } = useDraft(options.draftKey(input), options.blank(input))
    opening.value = { key: (opening.value?.key ?? 0) + 1, input, form: draft, drop }
  })
  watch(
    () => dialog.show,
    (show) => show || opening.value?.drop(),
    { flush: 'sync' },
  )
  const save = useSheetSave(options.changed)

  /** Saves the present opening, and closes the pop-up unless it has been opened anew meanwhile. */
  async function submit(stepsOf: (input: Input, form: Form) => SheetSaveSteps): Promise<void> {
    const saved = opening.value
    if (!saved || !dialog.show) return
    const steps = stepsOf(saved.input, saved.form)
    await save.submit({
      ...steps,
      accepted() {
        saved.drop()
        steps.accepted?.()
        if (opening.value === saved) dialog.close(true)
      },
    })
  }

  return { dialog, opening, busy: save.busy, submit }
}
