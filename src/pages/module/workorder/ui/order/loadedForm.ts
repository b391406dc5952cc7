import { orderMovedText, stepKeyOf } from '@/data/incident/order/incidentDetail'
import type { ActivityForm } from '@/data/incident/step/activityForm'
import { toast } from '@/platform/overlays'
import type { Order } from './useGetDetail'

/**
 * The step's form, once the order is current. If it can't be loaded, or the order has left the step
 * meanwhile, the user is told and the result is `undefined`.
 */
export async function loadedForm(order: Order): Promise<ActivityForm | undefined> {
  const step = stepKeyOf(order.detail.value)
  await order.current()
  if (order.formState.value !== 'done') return undefined
  if (stepKeyOf(order.detail.value) === step) return order.form.value
  toast(orderMovedText, 3000)
  return undefined
}
