/*
 * Shows a waiting appointment or change to its reviewer, takes the decision, and lists the changes
 * that concern the user. Everything is looked up through waitingBookings, so a booking drops out
 * of these routes once it is decided or its order is no longer live. The audit route makes all its
 * checks before it changes the booking, and leaves the effect on the order to decideBooking.
 */
import dayjs from 'dayjs'
import * as api from '@/data/fees/endpoints'
import type { OrderId } from '@/data/incident/order/incidentDetail'
import { handle, page, Refusal, type Call } from '../../api'
import { timeText } from '../../time'
import { nameOf } from '../incident/people'
import { incidentOf, stateOf } from '../incident/records'
import { stationOf } from '../incident/stations'
import { changeClasses, decideBooking, ownWaitingChanges, waitingBookings } from './bookings'
import type { Booking } from './bookings'
import { areaOf, mayReview } from './orderFacts'

/** The review of appointments and of their changes. */
export const bookingReviewRoutes = [
  handle(api.changeContractReview, (call) => reviewOf(call, 'change')),
  handle(api.appointmentReview, (call) => reviewOf(call, 'appointment')),
  handle(api.changeContractClassList, () => ({ data: changeClasses })),

  handle(api.appointmentApprovalAudit, (call) => {
    const { fields } = call
    // A decided booking is no longer in the waiting list, so a second decision ends in the refusal
    // below.
    const booking = waitingBookings(call.world).find(({ id }) => id === fields.id)
    if (!booking) throw new Refusal('该申请已审核或不存在')
    if (!mayReview(call, booking.incident, booking.reviewer)) throw new Refusal('您无权审核该申请')
    // The form sends text. 1 agrees and 2 refuses; anything else, including text that becomes NaN,
    // is turned down.
    const status = Number(fields.approvalStatus)
    if (status !== 1 && status !== 2) throw new Refusal('审核状态不正确')
    // Each reviewing side fills its own field: with approvalNum 1 the coordination's text is read,
    // otherwise that of party A.
    const opinion =
      booking.approvalNum === 1
        ? fields.coordinationApprovalDescription
        : fields.firstPartyApprovalDescription
    if (!opinion) throw new Refusal('请填写审核意见')
    // A class is required only for agreeing to a change. A refusal or an appointment may come
    // without one, but one that is sent is stored in either case.
    if (fields.changeContractClass) {
      booking.changeClass = {
        value: fields.changeContractClass,
        name: fields.changeContractClassName,
        statisticsType: fields.changeContractStatisticsType,
      }
    } else if (booking.kind === 'change' && status === 1) throw new Refusal('请选择改约分类')
    // The reviewer was the order's coordinator by default; from here on it names the user who
    // decided.
    booking.reviewer = call.user.username
    decideBooking(booking, status, opinion)
  }),

  handle(api.changeContractToConfirmList, (call) =>
    page(
      call,
      ownWaitingChanges(call).map(({ incident, applied, reviewer }) => ({
        id: incident.id,
        orderNum: incident.code,
        title: incident.service.join('、'),
        projectShortname: incident.project.name,
        statusText: stateOf(incident),
        type: '现场维修',
        changeContractApplyTime: timeText(applied),
        approvalPersonName: nameOf(call, reviewer),
      })),
    ),
  ),
]

function reviewOf(call: Call<OrderId>, kind: Booking['kind']) {
  const incident = incidentOf(call)
  // The kind must match too, so a waiting change is not shown on the appointment page.
  // requestBooking refuses a second waiting booking for an order, so the first match is enough.
  const booking = waitingBookings(call.world).find(
    (one) => one.incident === incident && one.kind === kind,
  )
  // Having nothing to review is a normal answer with empty fields, not a refusal.
  if (!booking) return { incident: null, changeContractClassList: null }
  const { visitTime } = booking
  const station = stationOf(incident)
  // The class tree is sent only for a change. For a visit at 10:00, startTime is 09:00 and endTime
  // 10:00. A change that sends the order back to the appointment step has no visitTime, and the
  // guard keeps dayjs from reading undefined as the current time.
  return {
    changeContractClassList: kind === 'change' ? changeClasses : null,
    incident: {
      approvalId: booking.id,
      approvalNum: String(booking.approvalNum),
      projectName: incident.project.name,
      incidentCode: incident.code,
      partyaNo: incident.partyaNo || null,
      stationName: station.name,
      veltraCode: station.code,
      approvalTypeName: booking.approvalNum === 1 ? '协调审核' : '甲方审核',
      cusUserName: incident.customer.contact,
      applicationTime: timeText(booking.applied),
      applicant: nameOf(call, booking.applicant),
      area: areaOf(incident),
      visitAddress: incident.customer.address,
      appointmentTime: timeText(visitTime),
      // The slot is the hour before the visit.
      startTime: timeText(visitTime && dayjs(visitTime).subtract(1, 'hour').toDate()),
      endTime: timeText(visitTime),
      changeAppointmentReason: booking.reason?.name ?? null,
      appointmentRemarks: booking.remarks,
    },
  }
}
