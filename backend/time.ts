import dayjs from 'dayjs'
import { dateFromToday, dateTimeText } from '../src/core/values/dates'

/** Durations in milliseconds. */
export const MINUTE = 60 * 1000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

export const hoursAgo = (hours: number): Date => dayjs().subtract(hours, 'hour').toDate()
export const daysAgo = (days: number): Date => dayjs().subtract(days, 'day').toDate()

/** The date text of every answer; "" without a date. */
export const timeText = (time?: Date): string => (time ? dateTimeText(time) : '')

/** The date text for a time of day ("09:30"), some days from today. */
export const timeTextIn = (days: number, time: string): string =>
  `${dateFromToday(days, 'day')} ${time}:00`
