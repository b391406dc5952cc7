import { randomUUID } from 'node:crypto'
import type { ChangeContractClassNode } from '@/data/fees/appointmentReview'
import { Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { currentOf, move, reappoint, type Incident } from '../incident/records'

/** An appointment or a change of appointment, with its review. */
export interface Booking {
  id: string
  incident: Incident
  kind: 'appointment' | 'change'
  /** Who reviews: 1 the coordination, 2 party A, -1 nobody. */
  approvalNum: 1 | 2 | -1
  applicant: string
  applied: Date
  /** A change without a time returns the order to the appointment step. */
  visitTime?: Date
  /** The time of the visit when the change was asked for. */
  previousTime?: Date
  remarks: string
  /** Why the appointment changes: the reason's id and its path of names. */
  reason?: { id: string; name: string }
  /** `name` is the path of names, `statisticsType` the first of them. */
  changeClass?: { value: string; name: string; statisticsType: string }
  /** 0 waiting, 1 agreed, 2 refused. */
  status: 0 | 1 | 2
  reviewer: string
  opinion: string
  decided?: Date
}

type BookingRequest = Omit<Booking, 'id' | 'applied' | 'status' | 'reviewer' | 'opinion'>

/** Records an appointment or its change. With `approvalNum` -1 it takes effect at once. */
export function requestBooking(world: World, request: BookingRequest): Booking {
  const { incident } = request
  if (waitingBookings(world).some((one) => one.incident === incident)) {
    throw new Refusal('该工单已有待确认的预约或改约')
  }
  const booking: Booking = {
    ...request,
    previousTime: incident.visitTime,
    id: randomUUID(),
    applied: new Date(),
    status: 0,
    reviewer: incident.coordinator,
    opinion: '',
  }
  if (booking.approvalNum === -1) decideBooking(booking, 1, '')
  world.bookings.push(booking)
  return booking
}

/** Agreeing moves the order's visit; refusing leaves it as it was. */
export function decideBooking(booking: Booking, status: 1 | 2, opinion: string): void {
  const { incident, visitTime, kind } = booking
  if (status === 1 && !visitTime) reappoint(incident)
  else if (status === 1) {
    incident.visitTime = visitTime
    delete incident.visitStatus
    if (currentOf(incident).step.appoints) move(incident, 1)
  }
  const form = incident.coordination?.appointment
  if (form && kind === 'appointment') form.approvalStatus = status
  Object.assign(booking, { status, opinion, decided: new Date() })
}

/** The bookings of live orders that wait for their review, newest first. */
export const waitingBookings = (world: World): Booking[] =>
  world.bookings
    .filter(({ status, incident }) => status === 0 && incident.state === 'live')
    .sort((a, b) => b.applied.getTime() - a.applied.getTime())

/** The pending appointment changes that the user has requested or has to review. */
export const ownWaitingChanges = ({ world, user }: Call): Booking[] =>
  waitingBookings(world).filter(
    ({ kind, applicant, reviewer }) =>
      kind === 'change' && [applicant, reviewer].includes(user.username),
  )

const classNames = {
  客户原因: {
    时间变更: ['客户临时有事', '客户要求延期'],
    现场条件: ['现场未就绪', '入场手续未办'],
  },
  服务方原因: { 人员: ['工程师行程冲突', '工程师请假'], 备件: ['备件未到货', '备件到货即损'] },
  不可抗力: { 外部因素: ['恶劣天气', '交通管制'] },
}

/** The classification of changes. A class code lists the positions on its path, as in "112". */
export const changeClasses: ChangeContractClassNode[] = Object.entries(classNames).map(
  ([name, groups], first) => ({
    name,
    value: `${first + 1}`,
    children: Object.entries(groups).map(([group, leaves], second) => ({
      name: group,
      value: `${first + 1}${second + 1}`,
      children: leaves.map((leaf, third) => ({
        name: leaf,
        value: `${first + 1}${second + 1}${third + 1}`,
      })),
    })),
  }),
)
