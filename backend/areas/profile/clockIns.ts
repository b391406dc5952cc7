/*
 * Holds the daily clock-ins and derives the points records from them. The seed covers the last 40
 * days without weekends, since `day()` is 0 on Sunday and 6 on Saturday. The list has to stay
 * newest first, because `clockIn` looks only at the user's first entry to see whether today is
 * taken, and adds new ones at the front.
 */
import dayjs from 'dayjs'
import { dateText, dateTimeText } from '../../../src/core/values/dates'
import * as api from '../../../src/data/profile/endpoints'
import { handle, page, Refusal, type Call } from '../../api'

/** Every daily clock-in, newest first. Each one is also a points record. */
export const createClockIns = () =>
  Array.from({ length: 40 }, (_, index) => dayjs().subtract(index + 1, 'day'))
    .filter((day) => day.day() % 6 !== 0)
    .map((day) => ({ username: 'engineer', time: dateTimeText(day.hour(8).minute(day.date())) }))

const timesOf = ({ world, user }: Call) =>
  world.dailyClockIns.filter(({ username }) => username === user.username).map(({ time }) => time)

export const clockInRoutes = [
  handle(api.clockInRecord, (call) => {
    const { startclockInTime: start, endclockInTime: end } = call.fields
    // Times are compared as text and both bounds are included, so the bounds need the same format
    // as the stored times.
    const times = timesOf(call).filter((time) => time >= start && time <= end)
    return { data: times.map((clockInDate) => ({ clockInDate })) }
  }),

  handle(api.clockIn, (call) => {
    if (timesOf(call)[0]?.startsWith(dateText())) throw new Refusal('今日已签到')
    call.world.dailyClockIns.unshift({ username: call.user.username, time: dateTimeText() })
  }),

  handle(api.geIntegralRecords, (call) => {
    const record = { sourceType: 1, type: 1, integral: 5, remarks: '每日签到' }
    return page(
      call,
      timesOf(call).map((updateDate) => ({ updateDate, ...record })),
    )
  }),
]
