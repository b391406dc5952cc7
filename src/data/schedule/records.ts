import type { Received, ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'

export interface CalendarEntry {
  id: string
  /** 1 a work-order appointment, 2 an own entry. */
  type: ServerCode
  projectName: string
  incidentCode: string
  title: string
  makeVisitTime: string
}

export type HourRow = Received<{
  /** The hour, from "00:00" to "23:00". */
  hours: string
  /** The upper and the lower lane. */
  list1: CalendarEntry[]
  list2: CalendarEntry[]
}>

export type CalendarEntryDetail = Received<{
  projectName: string
  incidentCode: string

  // Appointments only.
  appointmentTime?: string
  serviceContentList?: string[]
  visitAddress?: string
  appointmentNotes?: string

  // Own entries only.
  title?: string
  startDate?: string
  endDate?: string
  content?: string
  occupationReasons?: ServerCode
  occupationReasonsName?: string
  provinceName?: string
  cityName?: string
  address?: string
  fileList?: SysFile[]
}>

export interface NewCalendarEntry {
  /** A value of the dictionary "occupation_reasons". */
  occupationReasons: ServerCode
  projectName: string
  incidentCode: string
  title: string
  content: string
  provinceName: string
  cityName: string
  provinceId: string
  cityId: string
  address: string
  /** 1 all day, 2 a period. */
  dateType: 1 | 2
  /** YYYY-MM-DD HH:mm */
  startDate: string
  endDate: string
  /** File ids, joined by ",". */
  files: string
}
