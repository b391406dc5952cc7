import { computed, shallowReactive, shallowRef, watch, type Ref } from 'vue'
import { $bus } from '@/core/bus'
import { signatureOf } from '@/data/incident/store'
import { is } from '@/core/values'
import {
  faultClassOf,
  faultPathOf,
  fieldsOf,
  type ActivityField,
  type ActivityForm,
  type FieldEdit,
} from '@/data/incident/step/activityForm'
import type { IncidentDetail, SopStep } from '@/data/incident/order/incidentDetail'
import { sopStepsOf, type StepWork } from '@/data/incident/step/stepEngine'
import { is_wx, isEnterpriseWeChat } from '@/platform/system'

/** The browsers of WeChat and enterprise WeChat can't clock in. */
export const canClockIn = !is_wx && !isEnterpriseWeChat

export interface ClockIn {
  time: string
  address: string
}

/** A snapshot of the input at a tap. `saved` is called once the server has stored its fields. */
export interface CurrentWork extends StepWork {
  saved: () => void
}

/** What the user has done on one step of an order. */
interface Draft {
  readonly activityRecordId: string
  readonly edits: Map<string, FieldEdit>
  readonly switches: Map<string, boolean>
  /** The ids of the confirmed fault class, from the top down. */
  faultPath: readonly string[]
  /** `due`: the order has been resumed, so an earlier clock-in no longer counts. */
  clockIn?: ClockIn | 'due'
}

const newDraft = (activityRecordId: string): Draft =>
  shallowReactive({
    activityRecordId,
    edits: shallowReactive(new Map<string, FieldEdit>()),
    switches: shallowReactive(new Map<string, boolean>()),
    faultPath: [],
  })

/** By `incidentId`. They outlive every reload of the step, and the page too. */
const drafts = new Map<string, Draft>()
$bus.on('userGone', () => drafts.clear())

/**
 * The user's input on the current step, over the server's values. A `readOnly` page gets a separate
 * draft, so that nothing changed there is ever posted.
 */
export function useStepWork(
  detail: Readonly<Ref<IncidentDetail | undefined>>,
  loadedForm: Readonly<Ref<ActivityForm | undefined>>,
  { readOnly = false } = {},
) {
  const draft = shallowRef(newDraft(''))
  /** The form as the server has it: as it was loaded, or as it has been saved since. */
  const form = shallowRef<ActivityForm>()

  const atOnce = { flush: 'sync', immediate: true } as const
  watch(loadedForm, (loaded) => (form.value = loaded), atOnce)
  watch(detail, (record) => record && begin(record), atOnce)

  function begin({ incBaseInfo: base, incActivityInfo: activity }: IncidentDetail): void {
    const known = readOnly ? draft.value : drafts.get(base.incidentId)
    const isNew = known?.activityRecordId !== activity.activityRecordId
    draft.value = isNew ? newDraft(activity.activityRecordId) : known
    if (readOnly) return
    drafts.set(base.incidentId, draft.value)

    const signature = signatureOf(base.incidentId)
    if (isNew) signature.isDetailShengMIng = false
    // The customer may have signed while the answer was on its way.
    if (isNew || base.cusSign) {
      signature.qinMinId = base.cusSign ?? ''
      signature.qinMinUrl = base.cusSignOssUrl ?? ''
    }
  }

  const faultPath = computed(() =>
    faultPathOf(detail.value?.incActivityInfo.breakdownClassifyList || [], draft.value.faultPath),
  )
  const sopSteps = computed(() =>
    detail.value ? sopStepsOf(detail.value, draft.value.switches) : [],
  )
  /** The clock-in that counts for this step. */
  const clockIn = computed<ClockIn | undefined>(() => {
    const { clockIn: own } = draft.value
    if (own) return own === 'due' ? undefined : own
    const { incBaseInfo: base, incActivityInfo: activity } = detail.value ?? {}
    if (!is(activity?.isHistoryClockInRecord, 1)) return undefined
    return { time: base?.clockTime ?? '', address: base?.clockAddress ?? '' }
  })

  function current({ incBaseInfo: { incidentId } }: IncidentDetail): CurrentWork {
    const { qinMinId, isDetailShengMIng } = signatureOf(incidentId)
    const { edits } = draft.value
    const sent = { form: form.value, edits: new Map(edits) }
    const fields = fieldsOf(sent.form, sent.edits)
    return {
      fields,
      fault: faultClassOf(faultPath.value),
      sopSteps: sopSteps.value,
      statementAccepted: isDetailShengMIng,
      cusSign: qinMinId,
      clockedIn: clockIn.value !== undefined,
      canClockIn,
      saved() {
        // A form that has been loaded meanwhile may be older than the save.
        if (!sent.form || form.value !== sent.form) return
        form.value = { ...sent.form, activityFieldInfoList: fields.map(storedField) }
        for (const [key, edit] of sent.edits) if (edits.get(key) === edit) edits.delete(key)
      },
    }
  }

  return {
    form,
    edits: computed(() => draft.value.edits),
    edit: (key: string, change: FieldEdit) => void draft.value.edits.set(key, change),
    faultPath,
    handleChange: (path: readonly string[]) => void (draft.value.faultPath = path),
    sopSteps,
    checkSopId: ({ id, isSelected }: SopStep) =>
      void draft.value.switches.set(id, !is(isSelected, 1)),
    clockIn,
    clockedIn: (made: ClockIn) => void (draft.value.clockIn = made),
    /** The order was hung up in between: the step wants a new clock-in. */
    resumed: () => void (draft.value.clockIn = 'due'),
    current,
  }
}

/** A posted field, in the form that the server would return it. */
const storedField = (field: ActivityField): ActivityField =>
  field.activityFieldType === 'attachment'
    ? { ...field, sysFileList: field.uploadPictureList }
    : field
