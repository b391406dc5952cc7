import { computed, shallowRef, watch, type Ref } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { $store } from '@/core/store'
import { is, listOf } from '@/core/values'
import {
  statementOf,
  stepKeyOf,
  type IncidentDetail,
  type SopStep,
} from '@/data/incident/order/incidentDetail'
import {
  faultClassOf,
  faultPathOf,
  fieldsOf,
  valuesOf,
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
export function useStepWork(detail: Detail, form: () => ActivityForm | undefined) {
  /** The clock-in made since the order was loaded, which its record lacks. */
  const madeClockIn = shallowRef<ClockIn>()
  watch(
    detail,
    (record) => {
      madeClockIn.value = undefined
      if (record) begin(record)
    },
    { flush: 'sync', immediate: true },
  )

  const stored = computed(() => valuesOf(form()))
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
    const record = detail.value
    if (!record || shownStepOf(record)?.isClockInDue) return undefined
    return madeClockIn.value ?? storedClockInOf(record)
  })

  /** Call once the server has accepted a clock-in on the step of `record`. */
  function clockedIn(record: IncidentDetail, made: ClockIn): void {
    const step = shownStepOf(record)
    if (!step) return
    step.isClockInDue = false
    madeClockIn.value = made
  }

  /** The input as it is now. `workOn` lays it over the order, which may first have to reload. */
  function entered() {
    const [draft, choices] = [snapshot(), snapshotOfChoices()]
    function workOn(record: IncidentDetail): StepWork {
      const { qinMinId, isDetailShengMIng } = signatureOf(record.incBaseInfo.incidentId)
      const { confirmed, faultIds } = choices()
      return {
        fields: fieldsOf(form(), draft()),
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

  return {
    ...chosen,
    values,
    edit: (key: string, value: FieldValue) => void (values[key] = value),
    clockIn,
    clockedIn,
    entered,
  }
}

/** Each step starts with the signature that the server has. */
function begin(record: IncidentDetail): void {
  const { incidentId, cusSign, cusSignOssUrl } = record.incBaseInfo
  const statement = statementOf(record.incActivityInfo)
  const step = shownStepOf(record)
  if (step) step.statement = statement
  else {
    $store.shownSteps[incidentId] = { key: stepKeyOf(record), statement }
    delete $store.signatures[incidentId]
  }
  // Without one, the customer may have signed while the answer was on its way.
  if (cusSign) {
    const signature = signatureOf(incidentId)
    signature.qinMinId = cusSign
    signature.qinMinUrl = cusSignOssUrl ?? ''
  }
}

function shownStepOf(record: IncidentDetail) {
  const step = $store.shownSteps[record.incBaseInfo.incidentId]
  return step?.key === stepKeyOf(record) ? step : undefined
}

/** Call once the order of `record` is resumed: its step then needs a new clock-in. */
export function requireClockIn(record: IncidentDetail): void {
  const step = shownStepOf(record)
  if (step) step.isClockInDue = true
}

export function storedClockInOf({
  incBaseInfo: base,
  incActivityInfo: activity,
}: IncidentDetail): ClockIn | undefined {
  if (!is(activity.isHistoryClockInRecord, 1)) return undefined
  return { time: base.clockTime ?? '', address: base.clockAddress ?? '' }
}
