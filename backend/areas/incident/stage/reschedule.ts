/*
 * Offers the reasons for changing an appointment, files the change as a booking and lists the
 * appointment history of an order. `reasonGroups` is the single source of reasons: `reasonTree`
 * numbers them for the client, and `reasonOf` turns such a number back into a name and a time
 * requirement. Changes need stage 7 and wait in `world.bookings` for a decision. The history joins
 * those bookings with the attempts kept in the order's coordination.
 */
import dayjs from 'dayjs'
import { minuteText, readDate, timeText as clockText } from '@/core/values/dates'
import type { AppointmentLogEntry } from '@/data/incident/stage/appointmentLog'
import * as api from '@/data/incident/stage/endpoints'
import { handle, Refusal, type Call, type Sent } from '../../../api'
import { timeText } from '../../../time'
import { requestBooking, type Booking } from '../../fees/bookings'
import { nameOf } from '../people'
import { checkStep, incidentOf, type Incident } from '../records'
import { coordinatedOf } from './coordination'

/** Each reason tells whether it requires the time of the next visit. */
const reasonGroups = {
  客户原因: { 客户要求改期: true, 客户时间未定: false },
  备件原因: { 备件在途: true, 备件缺货: false },
  工程师原因: { 上一单未完成: true, 交通或天气: true },
}

/**
 * An id is the position of the group followed by that of the reason, both from 1: 备件缺货 is the
 * second reason of the second group, hence 22. Reordering the table changes the meaning of ids
 * already stored in bookings, and a tenth entry would break the two-digit form.
 */
const reasonTree = Object.entries(reasonGroups).map(([name, reasons], group) => ({
  id: `${group + 1}`,
  name,
  children: Object.keys(reasons).map((leaf, index) => ({
    id: `${group + 1}${index + 1}`,
    name: leaf,
  })),
}))

function reasonOf(id: string) {
  // For 31 the digits become 2 and 0, which select 工程师原因 and 上一单未完成; its `true` gives `isFillTime`
  // 1.
  const [group = 0, index = 0] = [...id].map((digit) => Number(digit) - 1)
  const [groupName, reasons = {}] = Object.entries(reasonGroups)[group] ?? []
  const [name, needsTime] = Object.entries(reasons)[index] ?? []
  // The length has to be tested as well: 1 would otherwise pass as 11 because a missing digit
  // defaults to 0, and 112 would pass because the third digit is ignored. Positions outside the
  // table leave `name` undefined.
  if (id.length !== 2 || !name) throw new Refusal('改约原因不存在')
  return { id, name: `${groupName}/${name}`, isFillTime: needsTime ? 1 : 0 }
}

/** The slot is the hour before the visit. */
const slotStart = (visit: Date) => dayjs(visit).subtract(1, 'hour').toDate()

/**
 * Orders are matched by object identity, and the order of `world.bookings` is kept, on which
 * `at(-1)` below depends.
 */
const bookingsOf = ({ world }: Call, incident: Incident) =>
  world.bookings.filter((booking) => booking.incident === incident)

/** Changes of an appointment, which the coordination reviews, and the history of appointments. */
export const rescheduleRoutes = [
  handle(api.changeContractReasonList, () => ({ data: reasonTree })),

  handle(api.changeContractReasonListByPro, ({ fields }) => ({
    data: { isFillTime: reasonOf(fields.changeContractReasonId).isFillTime },
  })),

  // A refused change is offered again, to be corrected.
  handle(api.changeContractReasonReview, (call) => {
    // Only the latest booking counts. A first appointment has no reason, and a change that is
    // pending or approved has another status than 2, so these return an empty form.
    const last = bookingsOf(call, incidentOf(call)).at(-1)
    if (!last?.reason || last.status !== 2) {
      return { contract: null, isFillTime: null, approvalNum: 1 }
    }
    // Whether a time is needed is read here from the stored visit time, not looked up again in the
    // reason table.
    const { reason, visitTime, changeClass } = last
    return {
      approvalNum: 1,
      isFillTime: visitTime ? 1 : 0,
      contract: {
        changeAppointmentReason: reason.id,
        changeAppointmentReasonName: reason.name,
        appointmentDate: timeText(visitTime),
        startTime: timeText(visitTime && slotStart(visitTime)),
        remarks: last.remarks,
        changeContractClass: changeClass?.value ?? null,
        changeContractClassName: changeClass?.name ?? null,
        changeContractStatisticsType: changeClass?.statisticsType ?? null,
      },
    }
  }),

  handle(api.changeContract, (call) => {
    const { fields } = call
    const { incident } = coordinatedOf(call, 7)
    checkStep(incident, fields.processActivityId)
    // `isFillTime` is split off so that the booking stores just the id and name of the reason.
    const { isFillTime, ...reason } = reasonOf(fields.changeAppointmentReason)
    // For a reason that needs no time, a submitted date is ignored and the booking has no visit
    // time.
    const visitTime = isFillTime ? readDate(fields.appointmentDate) : undefined
    if (isFillTime && !visitTime) throw new Refusal('请选择下次上门时间')
    if (!fields.remarks) throw new Refusal('请填写备注')
    requestBooking(call.world, {
      incident,
      kind: 'change',
      approvalNum: 1,
      applicant: call.user.username,
      visitTime,
      remarks: fields.remarks,
      reason,
      changeClass: {
        value: fields.changeContractClass,
        name: fields.changeContractClassName,
        statisticsType: fields.changeContractStatisticsType,
      },
    })
  }),

  handle(api.queryAppointmentLog, (call) => {
    const incident = incidentOf(call)
    const attempts = (incident.coordination?.attempts ?? []).map(
      ({ time, user, outcome, reason, explanation }) => ({
        createDate: timeText(time),
        createUserName: nameOf(call, user),
        appointmentStatus: outcome,
        appointmentStatusName: outcome === 1 ? '联系失败' : '已联系未预约',
        reason,
        remarks: explanation,
      }),
    )
    const entries = [...attempts, ...bookingsOf(call, incident).map((one) => entryOf(one, call))]
    // Sorting the texts upwards and then reversing puts the newest first. Entries with equal times
    // also change places, so a booking comes before an attempt of the same moment.
    return { data: entries.sort((a, b) => a.createDate.localeCompare(b.createDate)).reverse() }
  }),
]

function entryOf(booking: Booking, call: Call): Sent<AppointmentLogEntry> & { createDate: string } {
  // `status` doubles as the index into the three status names. `approvalNum` selects where the
  // opinion and its time go: 2 fills the first-party fields, other values the coordination fields,
  // and -1 also leaves the reviewer empty.
  const { kind, visitTime, status, approvalNum, opinion } = booking
  const decided = timeText(booking.decided)
  return {
    createDate: timeText(booking.applied),
    createUserName: nameOf(call, booking.applicant),
    appointmentStatus: kind === 'change' ? 4 : '3',
    appointmentStatusName: kind === 'change' ? '改约' : '已联系已预约',
    appointmentTimeStr: visitTime ? minuteText(visitTime) : null,
    appointmentTimePeriod: visitTime
      ? `${clockText(slotStart(visitTime))}~${clockText(visitTime)}`
      : null,
    changeContractClass: booking.changeClass?.name ?? null,
    changeAppointmentReason: booking.reason?.name ?? null,
    remarks: booking.remarks,
    approvalStatus: status,
    approvalStatusName: ['待审核', '审核通过', '审核不通过'][status],
    approvalNum,
    reviewer: approvalNum === -1 ? null : nameOf(call, booking.reviewer),
    ...(approvalNum === 2
      ? { firstPartyApprovalDescription: opinion, firstPartyApprovalTime: decided }
      : { coordinationApprovalDescription: opinion, coordinationApprovalTime: decided }),
  }
}
