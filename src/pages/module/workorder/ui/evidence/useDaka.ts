/*
 * Sends a clock-in with the device's position, and opens the map of the clock-in target. A
 * clock-in first passes the order's own preparation, then finds the position, then writes. The
 * outcome is handed to `work`, which holds a clock-in that the loaded record may not show yet. The
 * returned `busy` is true while either action runs.
 */
import { computed } from 'vue'
import { locationAllowed } from '@/composables/incident/stepPosition'
import { useBusy } from '@/composables/useBusy'
import { useSave } from '@/composables/useSave'
import { dateTimeText } from '@/core/values/dates'
import { write } from '@/core/request/write'
import { stepIdsOf, stepKeyOf } from '@/data/incident/order/incidentDetail'
import { clockInMapLink } from '@/data/incident/onSite/routes'
import { activityClockIn } from '@/data/incident/onSite/endpoints'
import { noPosition } from '@/data/incident/step/stepEngine'
import { serverNow } from '@/platform/clock'
import { locate } from '@/platform/location'
import { toast, withLoading } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import type { Order } from '../order/useGetDetail'
import { canClockIn, storedClockInOf, type useStepWork } from '../step/useStepWork'

/** The clock-in at the customer's site. */
export function useDaka(order: Order, work: ReturnType<typeof useStepWork>) {
  const { detail } = order
  const page = usePage()
  const { busy: isSaving, save } = useSave()
  const { busy: isOpeningMap, run } = useBusy()

  async function findPlace() {
    // The permission question takes time, and the user may have moved to another page meanwhile.
    // Then this ends without a toast.
    if (!(await locationAllowed(page)) || !page.isInFront()) return undefined
    const place = await withLoading('正在定位...', () => locate('wgs84', 15_000))
    if (!place) toast('请开启手机定位功能,并允许青梧云修使用位置信息,进行打卡', 3000)
    return place
  }

  /** `source` 1 replaces an earlier clock-in. */
  function dakaEv(source: 0 | 1) {
    // Kept from the moment of the tap: a reload replaces `detail`, but the write and the checks
    // below must stay with this step.
    const shown = detail.value
    if (!shown) return
    if (!canClockIn) return toast('h5暂时不支持打卡 请到App打卡', 3000)
    // Reads the current record at each call, so the same function gives the state before the write
    // and, after a reload, the state behind it.
    const stored = () => detail.value && storedClockInOf(detail.value)
    const before = stored()
    // The loaded record lacks a clock-in made since, so a reload can't tell that one from this.
    const isRepeated = work.clockIn.value && work.clockIn.value.time !== before?.time
    void save({
      ...order.writing,
      // Stands after the spread to replace the order's `prepare`, which it still runs first. No
      // position is looked up if the order has left its step.
      prepare: async () => (await order.writing.prepare()) && findPlace(),
      creates: true,
      send: (_, { latitude, longitude }) =>
        write(activityClockIn, { ...stepIdsOf(shown), latitude, longitude, address: '', source }),
      isDone() {
        // Undefined means that the record can't tell, which differs from a plain no. If `work`
        // holds 10:05 and the record 09:00, the reload might show either clock-in.
        if (isRepeated || stepKeyOf(detail.value) !== stepKeyOf(shown)) return undefined
        // From no clock-in to 10:05 is done, and so is 09:00 to 10:05. An unchanged 09:00 isn't.
        return stored() !== undefined && stored()?.time !== before?.time
      },
      accepted(answer) {
        // The time comes from the server's clock, not from the answer. Without an answer, the
        // clock-in is taken from the loaded record.
        const made = answer
          ? { time: dateTimeText(serverNow()), address: answer.address ?? '' }
          : stored()
        if (made) work.clockedIn(shown, made)
      },
      leave: false,
    })
  }

  /** Opens the map of the clock-in target, also without a position. */
  const chaWeiEv = () =>
    run(async () => {
      if (!canClockIn) return toast('h5暂时不支持查看', 3000)
      // Map services in China use GCJ-02 coordinates, whereas the clock-in sends WGS-84. The two
      // must not be mixed, since they differ by up to some hundred metres.
      const place = await withLoading('正在定位...', () => locate('gcj02', 5000))
      if (!detail.value) return
      page.open(clockInMapLink(detail.value, place ?? noPosition))
    })

  return { busy: computed(() => isSaving.value || isOpeningMap.value), dakaEv, chaWeiEv }
}
