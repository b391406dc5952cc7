/*
 * Serves the form of an order's current step and saves its draft values and ticked service steps.
 * Both live on the step record: `values` maps field names to values and labels, and `sop` is a set
 * of positions counted from 0. Saving changes that record without moving the order. For display,
 * `filledFieldsOf` merges the field definitions of the step with the saved values and the matching
 * files.
 */
import type { ActivityField } from '@/data/incident/step/activityForm'
import {
  getIncActivityForm,
  getProDicForSelectN,
  modifyIncSop,
  tempSaveStep,
} from '@/data/incident/step/endpoints'
import { handle, Refusal, type Call, type Sent } from '../../../api'
import { sysFileOf } from '../../files/files'
import { fieldDictionaries } from '../process'
import {
  currentIncidentOf,
  currentOf,
  incidentOf,
  ownIncidentOf,
  type Incident,
  type StepRecord,
} from '../records'

/** The form of a step and its service steps. */
export const formRoutes = [
  handle(getIncActivityForm, (call) => {
    const incident = incidentOf(call)
    return {
      data: {
        activityId: currentOf(incident).step.id,
        processInstanceId: `${incident.project.process.id}-${incident.id}`,
        activityFieldInfoList: fieldsOf(incident, call),
      },
    }
  }),

  handle(getProDicForSelectN, ({ fields }) => ({
    data: fieldDictionaries[fields.fieldName] ?? null,
  })),

  handle(tempSaveStep, (call) => {
    const { step, values } = currentOf(currentIncidentOf(call))
    // A step without fields gives an empty set, so that any submitted field is refused.
    const known = new Set(step.fields?.map((field) => field.activityFieldName))
    // Fields that the request leaves out keep their saved values; a field sent without a value is
    // stored as an empty string.
    for (const field of readForm(call.fields.formData)) {
      const { activityFieldName: name, activityFieldValue, selectValueName } = field
      if (!known.has(name)) throw new Refusal(`表单中没有“${name}”`)
      values.set(name, { value: activityFieldValue ?? '', label: selectValueName })
    }
  }),

  handle(modifyIncSop, (call) => {
    const { step, sop } = currentOf(ownIncidentOf(call))
    const { processActivityId, sopList } = call.fields
    // This comes before the set is cleared, so a list made for an earlier step cannot wipe the
    // ticks of the current one.
    if (processActivityId !== step.id) throw new Refusal('服务步骤已更新，请刷新后再操作')
    // The request carries the whole list, so steps that are no longer ticked have to disappear.
    sop.clear()
    for (const { sopId, isSelected } of sopList) {
      // The number after the last hyphen counts from 1: an id ending in -3 is stored as 2.
      // `isSelected` may be the number 1 or its text.
      if (Number(isSelected) === 1) sop.add(Number(sopId.split('-').at(-1)) - 1)
    }
  }),
]

function fieldsOf(incident: Incident, call: Call): Sent<ActivityField>[] {
  const record = currentOf(incident)
  // Under the regional coordination, the appointment has a separate form.
  return incident.coordination && record.step.appoints ? [] : filledFieldsOf(record, call)
}

/** The fields of a step with the values and files that were saved in it. */
export function filledFieldsOf({ step, values }: StepRecord, call: Call): Sent<ActivityField>[] {
  return (step.fields ?? []).map((field) => {
    // A field that was never saved shows null, which differs from one saved as an empty string.
    const { value = null, label = null } = values.get(field.activityFieldName) ?? {}
    // An attachment value such as a,b is split into the ids a and b; other field types look for no
    // files. The files come in the order of the file list, not of the ids.
    const ids = field.activityFieldType === 'attachment' ? (value ?? '').split(',') : []
    const files = call.world.files.list.filter(({ id }) => ids.includes(id))
    return {
      ...field,
      activityFieldValue: value,
      selectValueName: label,
      sysFileList: files.length ? files.map((file) => sysFileOf(file, call)) : null,
    }
  })
}

function readForm(text: string): ActivityField[] {
  try {
    const fields: unknown = JSON.parse(text)
    if (Array.isArray(fields)) return fields as ActivityField[]
  } catch {
    // Invalid JSON is refused below, like JSON that is not a list.
  }
  throw new Refusal('表单数据不正确')
}
