import { computed, shallowRef, watch, type Ref } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { $store } from '@/core/store'
import { is, listOf } from '@/core/values'
import { stepKeyOf, type IncidentDetail, type SopStep } from '@/data/incident/order/incidentDetail'
import {
  faultClassOf,
  faultPathOf,
  fieldsOf,
  savedForm,
  valuesOf,
  type ActivityField,
  type ActivityForm,
  type FieldValue,
} from '@/data/incident/step/activityForm'
import { confirmedSopIds, sopStepsOf, type StepWork } from '@/data/incident/step/stepEngine'
import { signatureOf, type ClockIn } from '@/data/incident/store'
import { is_wx, isEnterpriseWeChat } from '@/platform/system'

/** The browsers of WeChat and enterprise WeChat can't clock in. */
export const canClockIn = !is_wx && !isEnterpriseWeChat

type Detail = Readonly<Ref<IncidentDetail | undefined>>

const chosenPathOf = (record: IncidentDetail | undefined, ids: readonly string[]) =>
  faultPathOf(listOf(record?.incActivityInfo.breakdownClassifyList), ids)

/**
 * The service steps and the fault class that the user has chosen on the current step. A `readOnly`
 * page gets a separate draft, so that nothing changed there is ever posted.
 */
export function useStepChoices(detail: Detail, { readOnly = false } = {}) {
  const { draft: choices, snapshot } = useDraft(
    () => `${readOnly ? 'viewed' : 'step'} choices ${stepKeyOf(detail.value)}`,
    () => ({ confirmed: confirmedSopIds(detail.value), faultIds: [] as string[] }),
    { lists: ['confirmed'], outlivesPage: !readOnly || undefined },
  )

  function checkSopId({ id, isSelected }: SopStep): void {
    const others = choices.confirmed.filter((each) => !is(id, each))
    choices.confirmed = is(isSelected, 1) ? others : [...others, String(id)]
  }

  return {
    choices,
    snapshot,
    faultPath: computed(() => chosenPathOf(detail.value, choices.faultIds)),
    handleChange: (path: readonly string[]) => void (choices.faultIds = [...path]),
    sopSteps: computed(() => sopStepsOf(detail.value, choices.confirmed)),
    checkSopId,
  }
}

/** All that the user has done on the current step: form, choices, signature and clock-in. */
export function useStepWork(detail: Detail, loadedForm: Readonly<Ref<ActivityForm | undefined>>) {
  /** The form as the server has it: as it was loaded, or as it has been saved since. */
  const form = shallowRef<ActivityForm>()
  const atOnce = { flush: 'sync', immediate: true } as const
  watch(loadedForm, (loaded) => (form.value = loaded), atOnce)
  watch(detail, (record) => record && begin(record), atOnce)

  const stored = computed(() => valuesOf(form.value))
  const { draft: values, snapshot } = useDraft(
    () => `step form ${stepKeyOf(detail.value)}`,
    stored,
    {
      lists: (key) => Array.isArray(stored.value[key]),
      outlivesPage: true,
    },
  )
  const { snapshot: snapshotOfChoices, ...chosen } = useStepChoices(detail)

  /** The clock-in that counts for this step. */
  const clockIn = computed<ClockIn | undefined>(() => {
    const own = detail.value && shownStepOf(detail.value)?.clockIn
    if (own) return own === 'due' ? undefined : own
    return detail.value && storedClockInOf(detail.value)
  })

  /** The input as it is now. `workOn` lays it over the order, which may first have to reload. */
  function entered() {
    const [draft, choices] = [snapshot(), snapshotOfChoices()]
    function workOn(record: IncidentDetail): StepWork {
      const { qinMinId, isDetailShengMIng } = signatureOf(record.incBaseInfo.incidentId)
      const { confirmed, faultIds } = choices()
      return {
        fields: fieldsOf(form.value, draft()),
        fault: faultClassOf(chosenPathOf(record, faultIds)),
        sopSteps: sopStepsOf(record, confirmed),
        statementAccepted: isDetailShengMIng,
        cusSign: qinMinId,
        clockedIn: clockIn.value !== undefined,
        canClockIn,
      }
    }
    return { draft, workOn }
  }

  /** Call once the server has stored these fields for the step of `record`. */
  function saved(record: IncidentDetail, fields: readonly ActivityField[]): void {
    const isShown = stepKeyOf(record) === stepKeyOf(detail.value)
    if (isShown && form.value) form.value = savedForm(form.value, fields)
  }

  return {
    ...chosen,
    form,
    values,
    edit: (key: string, value: FieldValue) => void (values[key] = value),
    clockIn,
    entered,
    saved,
  }
}

/** Each step starts with the signature that the server has, and without a clock-in of its own. */
function begin(record: IncidentDetail): void {
  const { incidentId, cusSign, cusSignOssUrl } = record.incBaseInfo
  const signature = signatureOf(incidentId)
  const isNew = !shownStepOf(record)
  if (isNew) {
    $store.shownSteps[incidentId] = { key: stepKeyOf(record) }
    signature.isDetailShengMIng = false
  }
  // The customer may have signed while the answer was on its way.
  if (isNew || cusSign) {
    signature.qinMinId = cusSign ?? ''
    signature.qinMinUrl = cusSignOssUrl ?? ''
  }
}

export function shownStepOf(record: IncidentDetail) {
  const step = $store.shownSteps[record.incBaseInfo.incidentId]
  return step?.key === stepKeyOf(record) ? step : undefined
}

/** Records a clock-in, or that a new one is due, unless the order has left the step of `record`. */
export function setClockIn(record: IncidentDetail, clockIn: ClockIn | 'due'): void {
  const step = shownStepOf(record)
  if (step) step.clockIn = clockIn
}

export function storedClockInOf({
  incBaseInfo: base,
  incActivityInfo: activity,
}: IncidentDetail): ClockIn | undefined {
  if (!is(activity.isHistoryClockInRecord, 1)) return undefined
  return { time: base.clockTime ?? '', address: base.clockAddress ?? '' }
}
