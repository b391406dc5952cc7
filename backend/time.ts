import dayjs from 'dayjs'
import { dateFromToday, dateTimeText } from '../src/core/values/dates'
import { CHINA_OFFSET_MS } from '../src/core/values/readDates'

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

/** "2025-03-07 09:05:30" in China Standard Time, whatever zone this process runs in. */
export const chinaTimeText = (moment = Date.now()): string =>
  new Date(moment + CHINA_OFFSET_MS).toISOString().slice(0, 19).replace('T', ' ')

export const chinaDateText = (moment?: number): string => chinaTimeText(moment).slice(0, 10)

/** The midnight that begins a moment's day in China Standard Time. */
export const chinaDayStart = (moment = Date.now()): number =>
  moment - ((moment + CHINA_OFFSET_MS) % DAY)
