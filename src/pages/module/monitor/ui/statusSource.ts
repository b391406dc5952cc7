import { readDirect } from '@/core/request'
import { listOf, type ServerCode } from '@/core/values'
import { statusCharts } from '@/data/dashboards/boardCharts'
import type { Chart } from '@/data/dashboards/chart'
import { serviceTypes, unclosedByStatus, type StatusFilter } from '@/data/dashboards/endpoints'

/** What a `StatusCard` loads. Both functions return `undefined` when they have failed. */
export interface StatusSource {
  types: () => Promise<{ name: string; value: ServerCode }[] | undefined>
  charts: (filter: StatusFilter) => Promise<Chart[] | undefined>
}

/** The project's own service types, and for each a pie and columns in the given colour. */
export const projectStatusSource = (projectId: string, color: string): StatusSource => ({
  async types() {
    const answer = await readDirect(serviceTypes, { projectId })
    return answer && listOf(answer.list)
  },
  async charts(filter) {
    const answer = await readDirect(unclosedByStatus, { projectId, ...filter })
    return answer && statusCharts(answer.data, color)
  },
})
