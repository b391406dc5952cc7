import { computed, ref } from 'vue'
import { waitFor } from '@/platform/overlays'
import { useAllUploaded } from '../files/useUploads'
import { useDialog } from '../useDialog'
import { useDraft } from '../useDraft'
import { useSave, type SaveSteps } from '../useSave'

/**
 * A pop-up whose form depends on the record that it is opened with. `draftKey` names that record,
 * and `base` gives the form's starting values. `draft` is empty before the first opening.
 * `carriedOver` picks what `open` takes over from the previous opening, unless that was saved.
 */
export function useFormSheet<Input extends object, Form extends object>(
  draftKey: (input: Input) => string,
  base: (input: Input) => Form,
  carriedOver?: (previous: Partial<Form>) => Partial<Form>,
) {
  /** Counts the openings. As a `key`, it gives each opening its own uploaders. */
  const opening = ref(0)
  const dialog = useDialog<Input>(() => opening.value++)
  const key = () => (dialog.show && dialog.input ? draftKey(dialog.input) : undefined)
  const { draft } = useDraft(key, () => (dialog.input ? base(dialog.input) : ({} as Form)))
  const { isBusy, save } = useSave()
  const allUploaded = useAllUploaded()

  let wasSaved = false
  function open(input: Input) {
    const unsent = wasSaved ? undefined : carriedOver?.(draft)
    wasSaved = false
    const closed = dialog.open(input)
    Object.assign(draft, unsent)
    return closed
  }

  /** Opens once the input has loaded, behind the loading indicator. */
  async function openLoaded(load: () => Promise<Input | undefined>): Promise<void> {
    const input = await waitFor(load)
    if (input) void open(input)
  }

  /** Saves the record together with the form, and closes the pop-up if it still shows that record. */
  async function submit(steps: Omit<SaveSteps<Input & Form>, 'input' | 'leave'>): Promise<void> {
    const savedKey = key()
    if (!dialog.input || !savedKey || !allUploaded()) return
    await save({
      row: savedKey,
      holds: true,
      draft,
      ...steps,
      input: { ...dialog.input, ...draft },
      leave: false,
      accepted(answer, input) {
        if (key() === savedKey) dialog.close(true)
        wasSaved = !dialog.show
        steps.accepted?.(answer, input)
      },
    })
  }

  return {
    dialog,
    open,
    openLoaded,
    opening,
    draft,
    busy: computed(() => isBusy(key())),
    submit,
  }
}
