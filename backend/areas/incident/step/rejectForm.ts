/*
 * Lets the holder of an order at its closing step send a filled form back. One handler lists the
 * form's fields and files for marking, the other takes the marks and the reason and passes them on
 * to rejectForm. Both depend on mayRejectForm.
 */
import { listOf } from '@/core/values'
import { saveIncFormTask, toRejectFormTask } from '@/data/rejections/endpoints'
import { handle, Refusal, type Call } from '../../../api'
import { filledFormOf, rejectForm } from '../../rejections/tasks'
import { ownIncidentOf, type Incident } from '../records'
import { filledFieldsOf } from './form'

/** Whoever holds an order at its closing can reject a form that somebody else has filled in. */
export const mayRejectForm = (incident: Incident, { user }: Call): boolean =>
  incident.records.at(-1)?.step.button.type === 4 &&
  incident.engineer !== user.username &&
  filledFormOf(incident) !== undefined

export const rejectFormRoutes = [
  handle(toRejectFormTask, (call) => {
    const incident = ownIncidentOf(call)
    // False when rejecting isn't allowed, otherwise the filled record, so one test covers both.
    const record = mayRejectForm(incident, call) && filledFormOf(incident)
    if (!record) throw new Refusal('没有可驳回的表单')
    return {
      data: {
        formTask: { incidentId: incident.id },
        activityName: record.step.name,
        fieldValues: filledFieldsOf(record, call).map((field, index) => ({
          id: `${record.step.id}-${index + 1}`,
          type: field.activityFieldType,
          fieldName: field.activityFieldName,
          fieldValue: field.activityFieldValue,
          selectValueName: field.selectValueName,
          files: field.sysFileList,
        })),
      },
    }
  }),

  handle(saveIncFormTask, (call) => {
    const { incidentId = '', formTaskFields, rejectReson: reason } = call.fields
    // A copy of the call with just the order's id serves the lookup, as the other fields are the
    // marks and the reason.
    const incident = ownIncidentOf({ ...call, fields: { incidentId } })
    if (!mayRejectForm(incident, call)) throw new Refusal('没有可驳回的表单')
    if (!reason) throw new Refusal('请填写驳回原因')
    // Files are gathered from unchecked fields as well, so a single file can be rejected without
    // its field.
    const files = formTaskFields.flatMap((field) => listOf(field.files))
    rejectForm(call.world, incident, {
      reviewer: call.user.username,
      reason,
      fieldNames: formTaskFields.filter(({ checked }) => checked).map(({ fieldName }) => fieldName),
      fileIds: files.filter(({ check }) => check).map(({ id }) => id),
    })
  }),
]
