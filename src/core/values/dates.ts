import dayjs, { type Dayjs, type ManipulateType } from 'dayjs'
import { readDate, readMoment } from './readDates'

export { readDate, readMoment }

/** A date, milliseconds or a date text. */
export type DateValue = Date | Dayjs | number | string

/** Formats with a dayjs pattern. A missing, empty or unreadable value gives "". */
export function formatDate(value: DateValue | undefined, pattern: string): string {
  const date = dayjs((typeof value === 'string' ? readMoment(value) : value) ?? NaN)
  return date.isValid() ? date.format(pattern) : ''
}

const formatter =
  (pattern: string) =>
  // A default parameter would show the current time for a field that the server has left out.
  (...given: [value?: DateValue]) =>
    formatDate(given.length ? given[0] : new Date(), pattern)

/** "2025-03-07". Like the three below, it formats the current time when called without an argument. */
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
export function weekdayText(value: DateValue | undefined, prefix: '周' | '星期' = '周'): string {
  const day = formatDate(value, 'd')
  return day && prefix + '日一二三四五六'.charAt(Number(day))
}
