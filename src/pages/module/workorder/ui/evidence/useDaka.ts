import type { Ref } from 'vue'
import { locationAllowed } from '@/composables/incident/stepPosition'
import { useBusy } from '@/composables/useBusy'
import { dateTimeText } from '@/core/values/dates'
import { callApi } from '@/core/request'
import { markOrderListsStale } from '@/core/store'
import { stepIdsOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import { clockInMapLink } from '@/data/incident/onSite/routes'
import { activityClockIn } from '@/data/incident/onSite/endpoints'
import { noPosition } from '@/data/incident/step/stepEngine'
import { locate } from '@/platform/location'
import { toast, withLoading } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { canClockIn, type ClockIn } from '../step/useStepWork'

/** The clock-in at the customer's site. */
export function useDaka(
  detail: Readonly<Ref<IncidentDetail | undefined>>,
  clockedIn: (made: ClockIn) => void,
) {
  const page = usePage()
  const { busy, run } = useBusy()

  /** `source` 1 replaces an earlier clock-in. */
  const dakaEv = (source: 0 | 1) =>
    run(async () => {
      if (!canClockIn) return toast('h5暂时不支持打卡 请到App打卡', 3000)
      if (!(await locationAllowed())) return
      const place = await withLoading('正在定位...', () => locate('wgs84', 15_000))
      if (!place) {
        return toast('请开启手机定位功能,并允许青梧云修使用位置信息,进行打卡', 3000)
      }
      if (!detail.value) return
      const { latitude, longitude } = place
      const ids = stepIdsOf(detail.value)
      const answer = await callApi(activityClockIn, {
        ...ids,
        latitude,
        longitude,
        address: '',
        source,
      })
      if (!answer) return
      markOrderListsStale()
      clockedIn({ time: dateTimeText(), address: answer.address ?? '' })
    })

  /** Opens the map of the clock-in target, also without a position. */
  const chaWeiEv = () =>
    run(async () => {
      if (!canClockIn) return toast('h5暂时不支持查看', 3000)
      const place = await withLoading('正在定位...', () => locate('gcj02', 5000))
      if (!detail.value) return
      page.open(clockInMapLink(detail.value, place ?? noPosition))
    })

  return { busy, dakaEv, chaWeiEv }
}
