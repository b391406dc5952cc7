import dayjs, { type Dayjs, type ManipulateType } from 'dayjs'

/**
 * Reads a date text as local time from its parts. iOS refuses "YYYY-MM-DD HH:mm:ss", and every
 * browser takes a bare "YYYY-MM-DD" for UTC.
 */
export function readDate(text: string): Date | undefined {
  const parts =
    /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2}))?)?/.exec(
      text.trim(),
    )
  if (!parts) return undefined
  const [year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0] = parts
    .slice(1)
    .map((part) => Number(part ?? 0))
  return new Date(year, month - 1, day, hour, minute, second)
}

/** Converts a server timestamp (milliseconds, seconds or a date text) to milliseconds. */
export function readMoment(value: unknown): number | undefined {
  const number = Number(value)
  if (value !== '' && value !== null && Number.isFinite(number)) {
    return number < 100_000_000_000 ? number * 1000 : number
  }
  if (typeof value !== 'string') return undefined
  if (/Z$|[+-]\d\d:?\d\d$/.test(value)) {
    const moment = Date.parse(value)
    if (!Number.isNaN(moment)) return moment
  }
  return readDate(value)?.getTime()
}

/** A date, milliseconds or a date text. */
export type DateValue = Date | Dayjs | number | string

/** Formats with a dayjs pattern. An empty or unreadable value gives "". */
export function formatDate(value: DateValue, pattern: string): string {
  const date = dayjs(typeof value === 'string' ? (readMoment(value) ?? NaN) : value)
  return date.isValid() ? date.format(pattern) : ''
}

const formatter =
  (pattern: string) =>
  (value: DateValue = new Date()) =>
    formatDate(value, pattern)

/** "2025-03-07". Like the three below, it formats the current time when given no value. */
export const dateText = formatter('YYYY-MM-DD')
/** "09:05" */
export const timeText = formatter('HH:mm')
/** "2025-03-07 09:05" */
export const minuteText = formatter('YYYY-MM-DD HH:mm')
/** "2025-03-07 09:05:30" */
export const dateTimeText = formatter('YYYY-MM-DD HH:mm:ss')

/** The date some time from today, as `dateText`: tomorrow, or the bound of a picker. */
export const dateFromToday = (amount: number, unit: ManipulateType): string =>
  dateText(dayjs().add(amount, unit))

/** "周五", or "星期五" with that prefix. */
export function weekdayText(value: DateValue, prefix: '周' | '星期' = '周'): string {
  const day = formatDate(value, 'd')
  return day && prefix + '日一二三四五六'.charAt(Number(day))
}
