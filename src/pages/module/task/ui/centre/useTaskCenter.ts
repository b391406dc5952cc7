import { useScollerSimple } from '@/composables/scollerSimple'
import { useLoad } from '@/composables/useLoad'
import type { Data, Endpoint, NoFields } from '@/core/request/endpoint'
import { callApi } from '@/core/request'
import { signedInUser } from '@/core/session/user'
import { listOf } from '@/core/values'
import { getMyTaskCount } from '@/data/home/endpoints'
import { getKanbanCount, getMyTeam, listMyTask, wkStatus } from '@/data/tasks/endpoints'
import { onShow } from '@/platform/pages'

/** What the task centre shows. Each part is loaded on its own, whenever the page shows. */
export function useTaskCenter() {
  const assigned = useScollerSimple(
    listMyTask,
    () => ({ taskStatus: `${wkStatus.open},${wkStatus.replied}` }),
    {
      uniqueBy: (row) => row.taskDetailId,
    },
  )
  const counts = useLoad(
    async () =>
      (await callApi(getMyTaskCount, { loginUser: signedInUser().itCode }))?.data || undefined,
    { lazy: true },
  )
  const boards = {
    person: useRows(getKanbanCount.person),
    team: useRows(getKanbanCount.team),
    other: useRows(getKanbanCount.other),
  }
  const teams = useRows(getMyTeam)

  onShow(assigned.renew)
  for (const { reload } of [counts, ...Object.values(boards), teams]) onShow(reload)
  return { assigned, counts, boards, teams }
}

function useRows<Row>(endpoint: Endpoint<NoFields, Data<Row[]>>) {
  return useLoad(
    async () => {
      const answer = (await callApi(endpoint)) as Data<Row[] | ''> | undefined
      return answer && listOf(answer.data)
    },
    { lazy: true },
  )
}
