import { form, type Data } from '@/core/endpoint'
import type { CalendarMark } from './calendar'
import type { CalendarEntry, CalendarEntryDetail, HourRow, NewCalendarEntry } from './records'

export const getCalendarDate = form<{ date: string }, Data<HourRow[]>>('getCalendarDate')
export const getEngineerCalendarDate = form<
  { startTime: string; endTime: string },
  Data<CalendarMark[]>
>('getEngineerCalendarDate')
export const getEngineerCalendarDetail = form<
  Pick<CalendarEntry, 'id' | 'type'>,
  Data<CalendarEntryDetail>
>('getEngineerCalendarDetail')
export const saveEngineerCalendar = form<NewCalendarEntry>('saveEngineerCalendar')
