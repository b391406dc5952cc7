import { dateText } from '@/core/values/dates'

/** The opening dates that a status chart is limited to. */
export interface DateRange {
  start: string
  end: string
  /** Whether either date has been picked. */
  isPicked: boolean
  /** The range that was last searched, as it is sent; empty for none. */
  openIncidentTime: string
}

export const newDateRange = (): DateRange => ({
  start: dateText(),
  end: dateText(),
  isPicked: false,
  openIncidentTime: '',
})
