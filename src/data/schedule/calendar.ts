import dayjs from 'dayjs'
import { dateText, formatDate } from '@/core/values/dates'

/* Calendar arithmetic. Every date here is a local day written as YYYY-MM-DD, so texts compare. */

export type CalendarMode = 'month' | 'week'
export type FirstDayOfWeek = 'sunday' | 'monday'

export interface DayInfo {
  date: string
  year: number
  /** 1 to 12. */
  month: number
  day: number
  /** 0 Sunday to 6 Saturday. */
  week: number
  /** Whether the day lies before, in or after the month that its grid was made for. */
  dayType: 'prev' | 'normal' | 'next'
}

export interface CalendarMark {
  /** A date, with or without a time of day. */
  date: string
  title?: string
  /** Shown under the day in place of the dot. */
  text?: string
  /** Shown as a small badge on the day. */
  pointText?: string | number
}

/** A month step keeps the day of the month, or takes the last day of a shorter month. */
export const addToDate = (date: string, count: number, unit: CalendarMode | 'day'): string =>
  dateText(dayjs(date).add(count, unit))

export const monthOf = (date: string): string => date.slice(0, 7)
export const monthTitle = (date: string): string => formatDate(date, 'YYYY年MM月')

const firstColumn = { sunday: 0, monday: 1 }

export function weekdayLabels(firstDay: FirstDayOfWeek = 'sunday'): string[] {
  return [...'日一二三四五六日'].slice(firstColumn[firstDay], firstColumn[firstDay] + 7)
}

/** The first day of the month or week that holds `date`. */
export function startOf(date: string, mode: CalendarMode, firstDay: FirstDayOfWeek): string {
  if (mode === 'month') return `${monthOf(date)}-01`
  return addToDate(date, -((dayjs(date).day() - firstColumn[firstDay] + 7) % 7), 'day')
}

/** A day as a cell in the grid of the month of `gridDate`. */
export function dayInfo(date: string, gridDate = date): DayInfo {
  const day = dayjs(date)
  const inMonth = monthOf(date) === monthOf(gridDate)
  return {
    date,
    year: day.year(),
    month: day.month() + 1,
    day: day.date(),
    week: day.day(),
    dayType: inMonth ? 'normal' : date < gridDate ? 'prev' : 'next',
  }
}

const daysFrom = (start: string, length: number, gridDate: string): DayInfo[] =>
  Array.from({ length }, (_, index) => dayInfo(addToDate(start, index, 'day'), gridDate))

/** The six weeks (42 days) that show the month of `date`. */
export function monthGrid(date: string, firstDay: FirstDayOfWeek = 'sunday'): DayInfo[] {
  return daysFrom(startOf(startOf(date, 'month', firstDay), 'week', firstDay), 42, date)
}

/** The seven days of the week of `date`. */
export function weekGrid(date: string, firstDay: FirstDayOfWeek = 'sunday'): DayInfo[] {
  return daysFrom(startOf(date, 'week', firstDay), 7, date)
}

/** The marks of each day, in list order. A mark with an unreadable date is left out. */
export function marksByDay(marks: readonly CalendarMark[]): Map<string, CalendarMark[]> {
  const byDay = new Map<string, CalendarMark[]>()
  for (const mark of marks) {
    const date = mark.date && dateText(mark.date)
    if (date) byDay.set(date, [...(byDay.get(date) ?? []), mark])
  }
  return byDay
}
