import type { Dayjs } from 'dayjs'
import type { Measures } from '@/data/reports/records'
import { figure } from '../dashboards/counts'
import type { Project } from '../incident/process'

/* Invented orders and settlements. Every figure of the statistics is summed from them. */

export type Span = readonly [first: Dayjs, last: Dayjs]

/** The month or week the given number of periods ago. The current one ends with the report day. */
export function spanOf(day: Dayjs, unit: 'month' | 'week', back: number): Span {
  const within = day.subtract(back, unit)
  const first =
    unit === 'month' ? within.startOf('month') : within.subtract((day.day() + 6) % 7, 'day')
  return [first, back ? first.add(1, unit).subtract(1, 'day') : day]
}

export const quarterOf = (day: Dayjs): Span => [
  day.startOf('month').subtract(day.month() % 3, 'month'),
  day,
]

export const spanText = (span: Span) => span.map((day) => day.format('YYYY/MM/DD')).join('-')

/** Up to two orders per project and day, the highest amount first. */
export function ledgerOf(projects: Project[], [first, last]: Span) {
  const days = Array.from({ length: last.diff(first, 'day') + 1 }, (_, index) =>
    first.add(index, 'day').format('YYMMDD'),
  )
  return projects
    .flatMap(({ id }) =>
      days.flatMap((day) =>
        Array.from({ length: figure(0, 2, id, day) }, (_, index) => {
          const incidentCode = `GD${day}${id.slice(-2)}${index + 1}`
          const isBack = figure(0, 7, incidentCode) ? 1 : 0
          const costUp = isBack * figure(18, 160, incidentCode) * 10
          const costDifference = Math.round((costUp * figure(15, 55, incidentCode, 'gap')) / 100)
          return { incidentCode, isBack, costUp, costDifference }
        }),
      ),
    )
    .sort((a, b) => b.costUp - a.costUp)
}

export function measuresOf(projects: Project[], span: Span) {
  const orders = ledgerOf(projects, span)
  const sum = (field: 'isBack' | 'costUp' | 'costDifference') =>
    orders.reduce((total, order) => total + order[field], 0)
  return {
    openCount: orders.length,
    closeCount: sum('isBack'),
    costUp: sum('costUp'),
    settlementDifference: `${((100 * sum('costDifference')) / (sum('costUp') || 1)).toFixed(1)}%`,
  } satisfies Measures
}
