import { ref, shallowReactive, shallowRef } from 'vue'
import type { ScollerSimple } from '@/composables/scollerSimple'
import { useBusy } from '@/composables/useBusy'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import type { ServerCode } from '@/core/values'
import type { AssignmentSeed } from '@/data/coordination/assignment'
import type { BoardIncidentRow } from '@/data/coordination/boardRow'
import { appointmentAssign, getDictMap, type RowInHand } from '@/data/coordination/endpoints'
import { targetOf, type RowControl } from '@/data/coordination/toDo'
import { onShow, usePage } from '@/platform/pages'

const reviewPages = {
  feeReview: 'pages/module/workerQuYu/guanDan-teFei-shenHe/teShuJInFeiShenPiPage',
  appointmentReview: 'pages/module/workerQuYu/guanDan-teFei-shenHe/gaiyuequerenpage',
} as const

/** What the city board and the to-do page do with a row: follow it up, open it or assign it. */
export function useRegionalkanban(list: ScollerSimple<BoardIncidentRow>) {
  const page = usePage()
  const inHand = shallowReactive<RowInHand>({
    incidentId: '',
    currentActivity: '',
    operationType: '1',
  })
  const take = ({ id, processActivityId = '' }: BoardIncidentRow) =>
    Object.assign(inHand, { incidentId: id, currentActivity: processActivityId })

  const dictMap = useLoad(() => callApi(getDictMap, { ...inHand }), { lazy: true })
  onShow(() => void dictMap.reload())

  const popgendan = ref(false)
  function gendanclick(row: BoardIncidentRow) {
    take(row)
    popgendan.value = true
  }
  function ocIncidentSaveclick(incidentId: string, count: ServerCode) {
    const row = list.scrollerData.find(({ id }) => id === incidentId)
    if (row) row.supervisorCount = count
  }

  /** Set while the assignment wizard is shown. */
  const assignment = shallowRef<{ incidentId: string; fenpeiObJ: AssignmentSeed }>()
  const { run } = useBusy()
  async function startAssignment({ incidentId }: RowInHand) {
    const fenpeiObJ = await callApi(appointmentAssign, { ...inHand }, { loading: true })
    if (fenpeiObJ) assignment.value = { incidentId, fenpeiObJ }
  }

  function goDetails(row: BoardIncidentRow, toDoCode: ServerCode | undefined, control: RowControl) {
    take(row)
    const { id, specialCostId, isAppointment } = row
    const target = targetOf(toDoCode, control)
    if (target === 'assignment') void run(() => startAssignment(inHand))
    else if (target === 'detail') page.open('pages/module/workorder/detail', { id: { id } })
    else page.open(reviewPages[target], { param: { specialCostId, incidentId: id, isAppointment } })
  }

  return {
    dictMap,
    inHand,
    popgendan,
    gendanclick,
    ocIncidentSaveclick,
    renewRows: list.renew,
    assignment,
    goDetails,
  }
}

export type RowActions = ReturnType<typeof useRegionalkanban>
