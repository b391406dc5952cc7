/*
 * Backs the appointment form with two layers: the values stored on the order, and a draft of the
 * engineer's input. While the appointment can be edited the draft is what the card shows,
 * otherwise the stored values are. Saving and submitting share one function, which validates the
 * draft, asks for confirmation, posts it and then has the order loaded again.
 */
import { computed } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { useSave } from '@/composables/useSave'
import { write } from '@/core/request/write'
import { isSame } from '@/core/values/plain'
import { conditionsOf, stepKeyOf } from '@/data/incident/order/incidentDetail'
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
import { toast } from '@/platform/overlays'
import type { Order } from '../order/useGetDetail'

/** The appointment form: the stored values, overlaid with the engineer's input. */
export function useFormGaiYue(order: Order) {
  const appointment = computed(() => order.detail.value?.appointmentVo)
  const editable = computed(() => canEditAppointment(appointment.value))

  const stored = computed(() => appointmentDraftOf(appointment.value))
  // The key contains the order's step, so input entered on one step is not offered on another.
  const { draft: entered } = useDraft(
    () => `appointment ${stepKeyOf(order.detail.value)}`,
    stored,
    { outlivesPage: true },
  )

  /** What the card shows, and exactly what is posted. */
  const draft = computed(() => (editable.value ? entered : stored.value))
  // Writes into the existing draft object, so fields that are missing from `change` keep what was
  // entered.
  const edit = (change: Partial<AppointmentDraft>) => void Object.assign(entered, change)

  const createTime = () => order.detail.value?.incBaseInfo.createTime
  function changeTimes(picked: string) {
    // Dashes become slashes before the check, so `2024-05-06 09:00` is validated and kept as
    // `2024/05/06 09:00`.
    const appointmentDate = picked.replaceAll('-', '/')
    const validationError = validateVisitTime(appointmentDate, createTime())
    // A refused time only shows the message; the draft keeps the time it had.
    if (validationError) toast(validationError, 3000)
    else edit({ appointmentDate })
  }

  const { busy, save } = useSave()

  /** 0 saves the form, 1 submits it. */
  function send(status: 0 | 1) {
    // Taken once at the tap, so the body is built from this order even if another one loads while
    // the question is open.
    const detail = order.detail.value
    if (!detail) return
    const name = status ? '提交' : '暂存'
    void save({
      ...order.writing,
      input: entered,
      validate: validateAppointment,
      prepare: order.loadedForm,
      confirm: `请是否确认${name}？`,
      // Each submission adds an entry to the appointment log.
      creates: status === 1,
      send: (values, form) =>
        write(changeAppointmentForm, appointmentBody(detail, form, values, status)),
      isDone(values) {
        // A saved form is proven by its content: the values that were sent must equal those now
        // stored on the order.
        if (!status) return isSame(values, stored.value)
        // After a failed contact the form stays editable, which proves nothing.
        const isAsked = editable.value && order.shows((now) => conditionsOf(now).appointmentMode)
        // Undefined leaves the outcome open. It is true once the form can no longer be edited, or
        // the order has stopped asking for an appointment.
        return isAsked ? undefined : true
      },
      notice: `${name}成功`,
      accepted: order.resetDetailsRequest,
      leave: false,
    })
  }

  return {
    draft,
    editable,
    createTime: computed(createTime),
    slot: computed(() => visitSlotOf(draft.value, appointment.value)),
    reasons: computed(() => reasonsOf(appointment.value, draft.value.appointmentStatus)),
    edit,
    changeTimes,
    busy,
    saveForNow: () => send(0),
    submit: () => send(1),
  }
}
