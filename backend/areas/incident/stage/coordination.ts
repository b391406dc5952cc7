/*
 * Takes the engineer's acceptance or refusal of a coordinated order, then its appointment and
 * visit results. The routes get their order through `coordinatedOf`, which checks the user, the
 * live state and the stage. Acceptance raises the stage from 6 to 7, the stage that the
 * appointment and visit routes require. Contact attempts gather in `coordination.attempts`, while
 * an agreed time becomes a booking.
 */
import type { OrderId } from '@/data/incident/order/incidentDetail'
import {
  changeAppointmentForm,
  markIncVisitStatus,
  refuseIncByEngineer,
  sureAcceptByEngineer,
} from '@/data/incident/stage/endpoints'
import { handle, Refusal, type Call } from '../../../api'
import { coordinates } from '../../coordination/regions'
import { requestBooking } from '../../fees/bookings'
import { addEvent } from '../history/events'
import { appointmentReasons } from '../process'
import {
  checkStep,
  currentOf,
  incidentOf,
  move,
  reappoint,
  refuse,
  type Coordination,
} from '../records'

/** Acceptance, appointment and visit under the regional coordination. */
export const coordinationRoutes = [
  handle(sureAcceptByEngineer, (call) => {
    const { incident, coordination } = coordinatedOf(call, 6)
    // Once the stage is 7, a repeated acceptance or a late refusal no longer passes
    // `coordinatedOf`.
    coordination.stage = 7
    // The handler becomes the engineer even if a coordinator sends the acceptance, since
    // `coordinatedOf` admits both.
    incident.engineer = incident.handler
    addEvent(incident, call.user, 'engineerAccept')
    move(incident, 1)
  }),

  handle(refuseIncByEngineer, (call) => {
    const { incident } = coordinatedOf(call, 6)
    checkStep(incident, call.fields.activityId)
    if (!call.fields.rejectionReasons) throw new Refusal('请填写拒单原因')
    const reason = reasonNameOf(call, 'inc_refuse_reason', call.fields.rejectionReasons)
    const text = call.fields.rejectionDescription
    addEvent(incident, call.user, 'engineerRefuse', { reason, text })
    refuse(incident, text, reason)
  }),

  handle(changeAppointmentForm, (call) => {
    const { fields } = call
    const { incident, coordination } = coordinatedOf(call, 7)
    checkStep(incident, fields.processActivityId)
    // Stage 7 covers the visit as well as the appointment, so the stage alone does not show that
    // the current step takes one.
    if (!currentOf(incident).step.appoints) throw new Refusal('当前环节不能预约')
    const outcome = fields.appointmentStatus
    // The form is replaced as a whole, for a draft as well as for a submission.
    coordination.appointment = {
      appointmentStatus: outcome,
      approvalStatus: -1,
      appointmentDate: fields.appointmentDate,
      remarks: fields.remarks,
      noAppointmentReason: fields.noAppointmentReason,
      noAppointmentExplain: fields.noAppointmentExplain,
      failReason: fields.failReason,
      failExplain: fields.failExplain,
    }
    // Other status values only save the form: they create no booking and no attempt.
    if (fields.status !== '1') return
    const user = call.user.username
    if (outcome === '3') {
      // Slashes become hyphens before parsing, so 2030/05/06 14:00 is read as 2030-05-06 14:00.
      // Text that is no date gives NaN and is refused.
      const visitTime = new Date(fields.appointmentDate.replaceAll('/', '-'))
      if (Number.isNaN(visitTime.getTime())) throw new Refusal('请选择预约时间')
      const booking = { incident, applicant: user, visitTime, remarks: fields.remarks }
      requestBooking(call.world, { ...booking, kind: 'appointment', approvalNum: -1 })
      return
    }
    // Outcome '1' reads the failure fields; what remains after '3' and '1' counts as contacted
    // without an appointment and is stored as 2.
    const [reasons, value, explanation] =
      outcome === '1'
        ? [appointmentReasons.failed, fields.failReason, fields.failExplain]
        : [appointmentReasons.notAppointed, fields.noAppointmentReason, fields.noAppointmentExplain]
    const reason = reasons.find((one) => one.value === value)?.name ?? ''
    coordination.attempts ??= []
    coordination.attempts.push({
      time: new Date(),
      user,
      outcome: outcome === '1' ? 1 : 2,
      reason,
      explanation,
    })
  }),

  handle(markIncVisitStatus, (call) => {
    const { incident } = coordinatedOf(call, 7)
    // '2' marks the visit without a step check or a reason. Other values take the path of a failed
    // visit, which needs a reason and ends with status 3.
    if (call.fields.visitStatus === '2') {
      incident.visitStatus = 2
      return
    }
    checkStep(incident, call.fields.activityId)
    if (!call.fields.unableVisitReason) throw new Refusal('请选择无法上门原因')
    addEvent(incident, call.user, 'noVisit', {
      reason: reasonNameOf(call, 'visit_failure_reason', call.fields.unableVisitReason),
      text: call.fields.unableVisitDescription,
    })
    reappoint(incident)
    incident.visitStatus = 3
  }),
]

/**
 * An unknown dictionary or code yields '其他' instead of an error.
 */
const reasonNameOf = ({ world }: Call, dictType: string, code: string): string =>
  world.dictionaries.get(dictType)?.find(({ value }) => value === code)?.name ?? '其他'

/** An order at a stage of the regional coordination, for its engineer or its coordinator. */
export function coordinatedOf(call: Call<OrderId>, stage: Coordination['stage']) {
  const incident = incidentOf(call)
  const { coordination, state, handler } = incident
  if (handler !== call.user.username && !coordinates(call, incident)) {
    throw new Refusal('当前工单不由您处理')
  }
  // An order without coordination fails this test too, so callers can use the returned
  // `coordination` without a check.
  if (state !== 'live' || coordination?.stage !== stage) {
    throw new Refusal('工单状态已变化，请刷新后再操作')
  }
  return { incident, coordination }
}
