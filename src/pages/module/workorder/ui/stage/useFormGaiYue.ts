import { computed, shallowReactive } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { $bus } from '@/core/bus'
import { callApi } from '@/core/request'
import { markOrderListsStale } from '@/core/store'
import {
  appointmentBody,
  appointmentDraftOf,
  validateAppointment,
  canEditAppointment,
  reasonsOf,
  visitSlotOf,
  validateVisitTime,
  type AppointmentDraft,
} from '@/data/incident/stage/appointmentForm'
import { changeAppointmentForm } from '@/data/incident/stage/endpoints'
import { modal, toast } from '@/platform/overlays'
import { loadedForm } from '../order/loadedForm'
import type { useGetDetail } from '../order/useGetDetail'

/** What was entered, by `activityRecordId`. It outlives the page until the server has it. */
const entered = shallowReactive(new Map<string, Partial<AppointmentDraft>>())
$bus.on('userGone', () => entered.clear())

/** The appointment form: the stored values, overlaid with the engineer's input. */
export function useFormGaiYue(order: ReturnType<typeof useGetDetail>) {
  const { busy, run } = useBusy()
  const appointment = computed(() => order.detail.value?.appointmentVo)
  const editable = computed(() => canEditAppointment(appointment.value))
  const step = () => order.detail.value?.incActivityInfo.activityRecordId ?? ''

  /** What the card shows, and exactly what is posted. */
  const draft = computed<AppointmentDraft>(() => ({
    ...appointmentDraftOf(appointment.value),
    ...(editable.value && entered.get(step())),
  }))
  const edit = (change: Partial<AppointmentDraft>) =>
    void entered.set(step(), { ...entered.get(step()), ...change })

  const createTime = () => order.detail.value?.incBaseInfo.createTime
  function changeTimes(picked: string) {
    const appointmentDate = picked.replaceAll('-', '/')
    const validationError = validateVisitTime(appointmentDate, createTime())
    if (validationError) toast(validationError, 3000)
    else edit({ appointmentDate })
  }

  /** 0 saves the form, 1 submits it. */
  const newtempSaveAction = (status: 0 | 1) =>
    run(async () => {
      const form = await loadedForm(order)
      const detail = order.detail.value
      if (!form || !detail) return
      const [key, sent] = [step(), entered.get(step())]
      const body = appointmentBody(detail, form, draft.value, status)
      const validationError = validateAppointment(draft.value)
      if (validationError) return toast(validationError)

      const name = status ? '提交' : '暂存'
      if (!(await modal({ content: `请是否确认${name}？` }))) return
      const accepted = await callApi(changeAppointmentForm, body)
      markOrderListsStale()
      // A lost answer may have been a success. The input stays over the reloaded order.
      if (!accepted) return order.resetDetailsRequest()
      toast(`${name}成功`)
      await order.resetDetailsRequest()
      // If the reload failed, the old order is still shown and needs the input.
      const isNews = order.detail.value !== detail
      if (isNews && entered.get(key) === sent) entered.delete(key)
    })

  return {
    draft,
    editable,
    createTime: computed(createTime),
    slot: computed(() => visitSlotOf(draft.value, appointment.value)),
    reasons: computed(() => reasonsOf(appointment.value, draft.value.appointmentStatus)),
    edit,
    changeTimes,
    busy,
    newtempSaveAction,
  }
}
