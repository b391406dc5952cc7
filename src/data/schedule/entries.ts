import { is, listOf, type ServerCode } from '@/core/values'
import type { CalendarEntry, HourRow, NewCalendarEntry } from './records'

export interface ShownHour {
  hours: string
  lanes: CalendarEntry[][]
}

const firstWorkingHour = 8

/** The hours of a day from its first entry to midnight; of an empty day, from 08:00. */
export function shownHours(rows: readonly HourRow[]): ShownHour[] {
  const day = Array.from({ length: 24 }, (_, hour) => {
    const hours = `${String(hour).padStart(2, '0')}:00`
    const row = rows.find((one) => one.hours === hours)
    return { hours, lanes: [listOf(row?.list1), listOf(row?.list2)] }
  })
  const first = day.findIndex(({ lanes }) => lanes.flat().length > 0)
  return day.slice(first < 0 ? firstWorkingHour : first)
}

/** Whether an occupation reason is a visit, which has a project, an order number and a place. */
export const isVisit = (reason: ServerCode | undefined): boolean => is(reason, 1) || is(reason, 2)

/** In the order of the form: the field, its message, and whether only a visit needs it. */
const requiredFields: [field: keyof NewCalendarEntry, message: string, visitOnly?: true][] = [
  ['occupationReasons', '请选择占用原因'],
  ['projectName', '请输入项目名称', true],
  ['incidentCode', '请输入单号', true],
  ['title', '请输入内容标题'],
  ['content', '请输入内容描述'],
  ['provinceName', '请选择上门省市', true],
  ['address', '请输入详细地址', true],
  ['startDate', '请选择开始时间'],
  ['endDate', '请选择结束时间'],
]

/** The message for the first required field that is empty. */
export function validateCalendarEntry(entry: NewCalendarEntry): string | undefined {
  return requiredFields.find(
    ([field, , visitOnly]) =>
      entry[field] === '' && (!visitOnly || isVisit(entry.occupationReasons)),
  )?.[1]
}
