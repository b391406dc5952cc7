import { watch } from 'vue'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import type { useGetDetail } from './useGetDetail'

type Order = Pick<ReturnType<typeof useGetDetail>, 'form' | 'formState' | 'reloadForm'>

/**
 * Waits for the form of the latest load, and retries once if that failed. After a second failure it
 * returns `undefined`; the error has been shown.
 */
export async function loadedForm({
  form,
  formState,
  reloadForm,
}: Order): Promise<ActivityForm | undefined> {
  if (formState.value === 'failed') await reloadForm()
  while (formState.value === 'loading') {
    await new Promise<unknown>((arrived) => watch(formState, arrived, { once: true }))
  }
  return formState.value === 'done' ? form.value : undefined
}
