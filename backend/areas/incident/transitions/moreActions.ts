/*
 * Handles the ways an order leaves its normal course, namely refusal, cancellation, return to the
 * pool, a step back or a new appointment, and also takes notes and ratings. The handlers that
 * change an order check the reason or the settlement first, then alter the order and record an
 * event. A rating is instead stored on the record of the current step.
 */
import {
  againAppointment,
  cancelInc,
  cancelIncCause,
  doEvaluate,
  prevStep,
  refuseInc,
  returnActivityConfig,
  returnToSoc,
  serviceLog,
  serviceLogPage,
} from '@/data/incident/transitions/endpoints'
import { handle, Refusal } from '../../../api'
import { numbered } from '../../dictionaries'
import { addEvent } from '../history/events'
import { processes } from '../process'
import {
  currentIncidentOf,
  currentOf,
  dropAppointment,
  end,
  incidentOf,
  move,
  ownIncidentOf,
  reappoint,
  refuse,
} from '../records'
import { checkSettled } from '../settlement/settlement'

const cancelCauses = numbered('客户取消报修', '重复报修', '远程已解决')
const stepBackReasons = numbered('操作失误', '客户改期', '信息填写有误')
const noteTypes = numbered('客户沟通', '现场情况', '备件情况', '其他')

/** The entries of the "more" menu, and the ratings. */
export const moreActionRoutes = [
  handle(refuseInc, (call) => {
    const incident = currentIncidentOf(call)
    if (!call.fields.describe) throw new Refusal('请填写拒单原因')
    addEvent(incident, call.user, 'refuse', { text: call.fields.describe })
    refuse(incident, call.fields.describe)
  }),

  handle(cancelIncCause, (call) => {
    incidentOf(call)
    return { data: { cancelIncCause: cancelCauses } }
  }),

  handle(cancelInc, (call) => {
    const incident = currentIncidentOf(call)
    const { cause: reason, describe: text } = call.fields
    if (!reason) throw new Refusal('请选择撤单原因')
    addEvent(incident, call.user, 'cancel', { reason, text })
    end(incident, 'cancelled')
  }),

  handle(returnToSoc, (call) => {
    const incident = currentIncidentOf(call)
    // Runs first, so that a refusal here leaves neither an event nor an ended order.
    checkSettled(incident)
    addEvent(incident, call.user, 'returnToSoc')
    end(incident, 'pool')
  }),

  // The appointment step has no list of reasons: there the reason is typed.
  handle(returnActivityConfig, ({ fields }) => {
    // Only the step's id is used, not the order, so the search covers all processes.
    const steps = Object.values(processes).flatMap((process) => process.steps)
    if (steps.find(({ id }) => id === fields.activityId)?.appoints) {
      return { showRollbackReason: '0', rollbackReasonOption: null }
    }
    const children = stepBackReasons.map(({ value, name }) => ({ id: value, text: name }))
    return { showRollbackReason: 1, rollbackReasonOption: { id: '0', text: '回退原因', children } }
  }),

  handle(prevStep, (call) => {
    const incident = currentIncidentOf(call)
    const { returnReasonSelected: reason, rollbackReason: text } = call.fields
    if (!reason && !text) throw new Refusal('请填写原因')
    // Kept from before the move, so that the event refers to the step being left and not the one
    // returned to.
    const record = currentOf(incident)
    move(incident, -1)
    addEvent(incident, call.user, 'stepBack', { record, reason, text })
    // By now this is the earlier step. If the visit is agreed there, the old appointment has to
    // go.
    if (currentOf(incident).step.appoints) dropAppointment(incident)
  }),

  handle(againAppointment, (call) => {
    const incident = currentIncidentOf(call)
    const text = call.fields.changeAppointmentReason
    if (!text) throw new Refusal('请填写原因')
    // reappoint changes the current step, so the record left behind is remembered for the event.
    const record = currentOf(incident)
    reappoint(incident)
    addEvent(incident, call.user, 'reappoint', { record, text })
  }),

  handle(serviceLogPage, (call) => {
    incidentOf(call)
    const types = noteTypes.map(({ value, name }) => ({ id: value, proDicName: name }))
    return { data: { types } }
  }),

  handle(serviceLog, (call) => {
    const incident = currentIncidentOf(call)
    const { typeId, content } = call.fields
    const type = noteTypes.find(({ value }) => value === typeId)
    // The note stores the type's name, not its number, so a typeId without a match has nothing to
    // record.
    if (!type) throw new Refusal('请选择类型')
    if (!content) throw new Refusal('请输入随手记内容')
    addEvent(incident, call.user, 'note', { reason: type.name, text: content })
  }),

  handle(doEvaluate, (call) => {
    const record = currentOf(ownIncidentOf(call))
    // A step without an evaluation holds undefined, which equals no number, so each type is
    // refused there.
    if (record.step.evaluation !== Number(call.fields.type)) throw new Refusal('当前环节不能评价')
    if (record.rating) throw new Refusal('该工单已评价')
    // Stores a copy of the fields; once set, the check above refuses a second rating.
    record.rating = { ...call.fields }
  }),
]
