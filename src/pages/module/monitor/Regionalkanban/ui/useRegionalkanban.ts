import type { Ref } from 'vue'
import type { ScollerSimple } from '@/composables/scollerSimple'
import { useLoad, waitUntilCurrent } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, type ServerCode } from '@/core/values'
import type { BoardIncidentRow } from '@/data/coordination/boardRow'
import { getDictMap, type RowInHand } from '@/data/coordination/endpoints'
import { targetOf, type RowControl } from '@/data/coordination/toDo'
import { orderMovedText } from '@/data/incident/store'
import { toast } from '@/platform/overlays'
import { onShow, usePage } from '@/platform/pages'

const reviewPages = {
  feeReview: 'pages/module/workerQuYu/guanDan-teFei-shenHe/teShuJInFeiShenPiPage',
  appointmentReview: 'pages/module/workerQuYu/guanDan-teFei-shenHe/gaiyuequerenpage',
} as const

/** What `RowDialogs.vue` exposes. */
interface Dialogs {
  followUp: (incidentId: string) => void
  assign: (row: RowInHand, incidentCode: string) => void
}

/** What the city board and the to-do page do with a row: follow it up, open it or assign it. */
export function useRegionalkanban(
  list: ScollerSimple<BoardIncidentRow>,
  dialogs: Readonly<Ref<Dialogs | null>>,
) {
  const page = usePage()
  /** The row that was last acted on; the dictionary request names it. */
  let inHand: RowInHand = { incidentId: '', currentActivity: '', operationType: '1' }
  const take = ({ id, processActivityId = '' }: BoardIncidentRow) =>
    (inHand = { ...inHand, incidentId: id, currentActivity: processActivityId })

  const dictMap = useLoad(() => callApi(getDictMap, inHand), { lazy: true })
  onShow(() => void dictMap.reload())

  function gendanclick(row: BoardIncidentRow) {
    take(row)
    dialogs.value?.followUp(row.id)
  }
  function ocIncidentSaveclick(incidentId: string, count: ServerCode) {
    const row = list.scrollerData.find(({ id }) => is(id, incidentId))
    if (row) row.supervisorCount = count
  }

  async function goDetails(
    tapped: BoardIncidentRow,
    toDoCode: ServerCode | undefined,
    control: RowControl,
  ): Promise<void> {
    take(tapped)
    const { id } = tapped
    const target = targetOf(toDoCode, control)
    if (target === 'detail') return page.open('pages/module/workorder/detail', { id: { id } })
    // The others start from the row, and after a return the list still shows what was just decided.
    if (!(await waitUntilCurrent(list))) return
    const row = list.scrollerData.find((listed) => is(listed.id, id))
    if (!row) return toast(orderMovedText, 3000)
    take(row)
    const { incidentCode, specialCostId, isAppointment } = row
    if (target === 'assignment') dialogs.value?.assign(inHand, incidentCode)
    else page.open(reviewPages[target], { param: { specialCostId, incidentId: id, isAppointment } })
  }

  return { dictMap, gendanclick, ocIncidentSaveclick, goDetails }
}
