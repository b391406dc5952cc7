/*
 * Reports how orders offered for grabbing fared, as daily statistics and as the attempts behind a
 * day. Both routes select orders by `grabsOn` and `ofType`, so a day's figures match its details.
 * Nothing is stored; the results are worked out from `coordination.grabs` for each request.
 */
import dayjs from 'dayjs'
import { dateText, weekdayText } from '@/core/values/dates'
import * as api from '@/data/coordination/endpoints'
import type { GrabAttempt } from '@/data/coordination/grabs'
import { handle, type Sent } from '../../api'
import { timeText } from '../../time'
import type { World } from '../../world'
import type { Grab, Offer } from './records'

const daysPerPage = 7
const daysKept = 14

/** The states of an order's last offer, by the `type` of the list. */
const statesOfType: Record<string, number[]> = { 1: [0, 1, 2, 3, 4], 2: [2], 3: [3, 4], 4: [0, 1] }

/**
 * The day is that on which the order was created, even if an offer started later.
 */
const grabsOn = ({ coordination }: World, day: string) =>
  coordination.grabs.filter(({ incident }) => dateText(incident.created) === day)

/**
 * The last offer decides, so an order that failed once and was then won counts as won. Without
 * offers the state becomes -1, which belongs to no type.
 */
const ofType = (grabs: Grab[], type: string) =>
  grabs.filter(({ offers }) => statesOfType[type]?.includes(offers.at(-1)?.state ?? -1))

/**
 * `expectedCount` includes orders without offers, while `incTotal` leaves them out. The rate is a
 * fraction of `incTotal`, such as 3 / 4 = 0.75, and null when that is 0, which avoids dividing by
 * zero.
 */
function statisticsOf(world: World, day: string) {
  const grabs = grabsOn(world, day)
  const count = (type: string) => ofType(grabs, type).length
  return {
    grabDay: day,
    weekDay: weekdayText(day),
    expectedCount: grabs.length,
    incTotal: count('1'),
    successCount: count('2'),
    failedCount: count('3'),
    processCount: count('4'),
    successRate: count('1') ? count('2') / count('1') : null,
  }
}

/**
 * The times are derived from `start`: creation 60 seconds before it and the end 30 minutes after
 * it. The winner, the time of success and the time spent are filled in state 2 alone.
 */
function attemptOf({ start, state, engineers, seconds = 0 }: Offer): Sent<GrabAttempt> {
  const after = (offset: number) => timeText(dayjs(start).add(offset, 'second').toDate())
  const won = state === 2
  return {
    createDate: after(-60),
    grabStartTime: after(0),
    grabEndTime: after(30 * 60),
    grabState: state,
    engineers: engineers.join(',') || null,
    grabSuccessPerson: won ? (engineers[0] ?? null) : null,
    grabSuccessTime: won ? after(seconds) : null,
    spendTime: won ? seconds : null,
  }
}

export const grabRoutes = [
  handle(api.snatchOrdersStatistics, ({ world, fields }) => {
    // Day 0 is today. Page 2 starts at (2 - 1) * 7 = 7 and covers 7 to 13 days ago; page 3 would
    // start at 14 and is empty.
    const start = (Number(fields.page) - 1) * daysPerPage
    const days = Array.from({ length: daysKept }, (_, ago) =>
      dateText(dayjs().subtract(ago, 'day')),
    )
    return { data: days.slice(start, start + daysPerPage).map((day) => statisticsOf(world, day)) }
  }),

  handle(api.snatchOrdersStatisticsDetail, ({ world, fields }) => ({
    data: ofType(grabsOn(world, fields.date), fields.type).map(({ incident, price, offers }) => ({
      incidentCode: incident.code,
      orderPrice: price,
      projectShortname: incident.project.name,
      list: offers.map(attemptOf),
    })),
  })),
]
