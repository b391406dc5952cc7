import { watch } from 'vue'
import { orderMovedText, stepKeyOf } from '@/data/incident/order/incidentDetail'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { toast } from '@/platform/overlays'
import type { Order } from './useGetDetail'

/**
 * Waits for the form of the latest load, and retries once if that failed. If it fails again, or the
 * order has left the step meanwhile, the user is told and the result is `undefined`.
 */
export async function loadedForm({
  detail,
  form,
  formState,
  reloadForm,
}: Order): Promise<ActivityForm | undefined> {
  const step = stepKeyOf(detail.value)
  if (formState.value === 'failed') await reloadForm()
  while (formState.value === 'loading') {
    await new Promise<unknown>((arrived) => watch(formState, arrived, { once: true }))
  }
  if (formState.value !== 'done') return undefined
  if (stepKeyOf(detail.value) === step) return form.value
  toast(orderMovedText, 3000)
  return undefined
}
