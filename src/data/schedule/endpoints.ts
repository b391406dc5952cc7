/*
 * Describes the requests of the engineer's calendar: the hours of one day, the marks of a date
 * range, the detail of an entry and the saving of a new one.
 */
import { form, type Data } from '@/core/request/endpoint'
import type { CalendarMark } from './calendar'
import type { CalendarEntry, CalendarEntryDetail, HourRow, NewCalendarEntry } from './records'

/** The values of a calendar entry's `type`. */
export const entryTypes = { appointment: 1, own: 2 } as const

export const getCalendarDate = form<{ date: string }, Data<HourRow[]>>('getCalendarDate')
export const getEngineerCalendarDate = form<
  { startTime: string; endTime: string },
  Data<CalendarMark[]>
>('getEngineerCalendarDate')
/**
 * The `id` goes together with the `type`, which tells appointments from own entries.
 */
export const getEngineerCalendarDetail = form<
  Pick<CalendarEntry, 'id' | 'type'>,
  Data<CalendarEntryDetail>
>('getEngineerCalendarDetail')
export const saveEngineerCalendar = form<NewCalendarEntry>('saveEngineerCalendar')
