import { useLoad, type Load } from '@/composables/useLoad'
import type { Chart } from '@/data/dashboards/chart'

/** Loads an answer and turns it into the charts of a `ChartCard`. */
export const useCharts = <Answer>(
  request: () => Promise<Answer | undefined>,
  chartsOf: (answer: Answer) => Chart | Chart[],
): Load<Chart[]> =>
  useLoad(async () => {
    const answer = await request()
    return answer === undefined ? undefined : [chartsOf(answer)].flat()
  })
