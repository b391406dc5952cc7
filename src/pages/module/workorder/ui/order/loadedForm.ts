import { watch } from 'vue'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import type { useGetDetail } from './useGetDetail'

type Order = Pick<ReturnType<typeof useGetDetail>, 'form' | 'formState' | 'reloadForm'>

/**
 * The form of the newest load, for an action that names its step: waited for, and asked for once
 * more if it didn't come. Nothing when it fails again; the user has then been told.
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
