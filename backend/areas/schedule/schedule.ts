/*
 * Serves a user's calendar from two sources: visits, derived from the orders on each request, and
 * the user's own entries, stored in world.calendarEntries. entriesOn merges both for one day, and
 * the day view and the range view build on it. The detail request uses the card's type to decide
 * which source to search. Every lookup is limited to the current user, and saving puts that user
 * down as the owner.
 */
import dayjs from 'dayjs'
import { randomUUID } from 'node:crypto'
import { dateText, dateTimeText, minuteText, timeText } from '../../../src/core/values/dates'
import { is } from '../../../src/core/values'
import * as api from '../../../src/data/schedule/endpoints'
import type { CalendarEntry } from '../../../src/data/schedule/records'
import { handle, Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { sysFileOf } from '../files/files'

/** An entry that an engineer has put into the calendar. */
export interface OwnEntry {
  id: string
  owner: string
  /**
   * A value from the occupation_reasons dictionary. reasonName refuses one that isn't there, both
   * on saving and on reading the details.
   */
  occupationReasons: string
  title: string
  content: string
  /** YYYY-MM-DD HH:mm:ss */
  startDate: string
  /**
   * In the same format as startDate.
   */
  endDate: string
  projectName: string
  incidentCode: string
  provinceName: string
  cityName: string
  address: string
  /**
   * Ids of files in world.files; empty if nothing is attached.
   */
  fileIds: string[]
}

const ownEntries = ({ world, user }: Call) =>
  world.calendarEntries.filter(({ owner }) => owner === user.username)

/** The user's orders that have a visit booked. */
const appointments = ({ world, user }: Call) =>
  world.incidents.list.filter(
    ({ visitTime, state, engineer, handler }) =>
      visitTime &&
      (state === 'live' || state === 'closed') &&
      (engineer || handler) === user.username,
  )

/** The cards of a day, each with the time (HH:mm) at which it starts on that day. */
function entriesOn(call: Call, date: string): { time: string; card: CalendarEntry }[] {
  // An order has one visit time, so its card appears on a single day and shows a start without an
  // end.
  const visits = appointments(call)
    .filter(({ visitTime = '' }) => dateText(visitTime) === date)
    .map(({ id, project, code, service, visitTime = '' }) => ({
      time: timeText(visitTime),
      card: {
        id,
        type: api.entryTypes.appointment,
        projectName: project.name,
        incidentCode: code,
        title: service.join('、'),
        makeVisitTime: timeText(visitTime),
      },
    }))
  const own = ownEntries(call).flatMap(
    ({ id, projectName, incidentCode, title, startDate, endDate }) => {
      // Dates in the form YYYY-MM-DD sort as text in the order of time, so plain comparison is
      // enough.
      const [firstDay, lastDay] = [dateText(startDate), dateText(endDate)]
      // An entry that ends before its start still shows on the day of its start.
      if (date !== firstDay && (date < firstDay || date > lastDay)) return []
      // An entry of several days is cut at midnight. One from the 9th at 09:00 to the 11th at
      // 18:00 gives 09:00-23:59, then 00:00-23:59, then 00:00-18:00.
      const time = date === firstDay ? timeText(startDate) : '00:00'
      const makeVisitTime = `${time}-${date < lastDay ? '23:59' : timeText(endDate)}`
      const type = api.entryTypes.own
      return { time, card: { id, type, projectName, incidentCode, title, makeVisitTime } }
    },
  )
  // Times have two-digit hours, so the text order is the order of the day. The day view relies on
  // it for its hours.
  return [...visits, ...own].sort((one, other) => one.time.localeCompare(other.time))
}

/**
 * Finds the name of a reason and also serves as the check of one, since an unknown value throws.
 */
function reasonName({ dictionaries }: World, value: string): string {
  const reason = dictionaries.get('occupation_reasons')?.find((one) => is(one.value, value))
  if (!reason) throw new Refusal('占用原因不正确')
  return reason.name
}

export const scheduleRoutes = [
  // The two lanes of an hour are its two halves.
  handle(api.getCalendarDate, (call) => {
    const entries = entriesOn(call, call.fields.date)
    // The bounds are inclusive and compared as text. An empty lane is null, not an empty list.
    const between = (from: string, to: string) => {
      const lane = entries.filter(({ time }) => time >= from && time <= to)
      return lane.length ? lane.map(({ card }) => card) : null
    }
    // A set keeps the order of insertion and the entries are sorted, so the hours ascend. Only
    // hours in which a card starts are listed; a long entry isn't repeated in later ones.
    const hours = new Set(entries.map(({ time }) => time.slice(0, 2)))
    return {
      data: [...hours].map((hour) => ({
        hours: `${hour}:00`,
        list1: between(`${hour}:00`, `${hour}:29`),
        list2: between(`${hour}:30`, `${hour}:59`),
      })),
    }
  }),

  handle(api.getEngineerCalendarDate, (call) => {
    const { startTime, endTime } = call.fields
    // Both ends count: from the 2nd to the 4th the difference is 2 and the length 3.
    const length = dayjs(endTime).diff(startTime, 'day') + 1
    // An invalid date makes the length NaN, which fails both comparisons. The negated form refuses
    // it, where testing for length <= 0 or length > 366 would let it through.
    if (!(length > 0 && length <= 366)) throw new Refusal('日期范围不正确')
    const dates = Array.from({ length }, (_, index) => dateText(dayjs(startTime).add(index, 'day')))
    return {
      data: dates.flatMap((date) =>
        entriesOn(call, date).map(({ time, card }) => ({
          date: `${date} ${time}:00`,
          title: card.title,
        })),
      ),
    }
  }),

  handle(api.getEngineerCalendarDetail, (call) => {
    const { id, type } = call.fields
    // Searching the user's own appointments means that another engineer's order is not found. With
    // a different type this is false, and the own entries are tried next.
    const order =
      is(type, api.entryTypes.appointment) && appointments(call).find((o) => o.id === id)
    if (order) {
      return {
        data: {
          projectName: order.project.name,
          appointmentTime: minuteText(order.visitTime ?? ''),
          serviceContentList: order.service,
          incidentCode: order.code,
          visitAddress: order.customer.address,
          appointmentNotes: order.notes || null,
        },
      }
    }
    const entry = is(type, api.entryTypes.own) && ownEntries(call).find((one) => one.id === id)
    // An unknown id, another user's entry and an unknown type all end here with the same answer.
    if (!entry) throw new Refusal('日程不存在')
    const { fileIds, ...fields } = entry
    // Filtering the file list, instead of looking up each id, leaves out files that no longer
    // exist.
    const files = call.world.files.list.filter((file) => fileIds.includes(file.id))
    return {
      data: {
        ...fields,
        occupationReasonsName: reasonName(call.world, entry.occupationReasons),
        fileList: files.length ? files.map((file) => sysFileOf(file, call)) : null,
      },
    }
  }),

  handle(api.saveEngineerCalendar, ({ world, user, fields }) => {
    const { files, ...given } = fields
    const [startDate, endDate] = [dateTimeText(given.startDate), dateTimeText(given.endDate)]
    // Called only for its refusal; the name isn't needed here.
    reasonName(world, given.occupationReasons)
    if (!given.title) throw new Refusal('标题不能为空')
    if (!startDate || !endDate) throw new Refusal('时间格式不正确')
    // The ids are resolved before anything is stored, so an unknown file leaves the calendar
    // unchanged.
    const fileIds = files ? files.split(',').map((id) => world.files.find(id).id) : []
    const id = randomUUID()
    // The id, owner and converted dates follow the given fields, so they win over fields of the
    // same name in the request.
    world.calendarEntries.push({ ...given, id, owner: user.username, startDate, endDate, fileIds })
  }),
]
