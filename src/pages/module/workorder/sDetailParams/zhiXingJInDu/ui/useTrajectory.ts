/*
 * Loads an order's passes as lists of nodes and lets each node be opened and closed on its own. A
 * tap moves a node from closed through loading to open, and the next tap closes it. Both requests
 * take their ids from the same route parameter.
 */
import { shallowReactive } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, listOf } from '@/core/values'
import {
  getIncProcessTrajectory,
  getIncProcessTrajectoryActivityInfo,
} from '@/data/incident/onSite/endpoints'
import type { TrajectoryRouteParam } from '@/data/incident/onSite/routes'
import {
  detailLinesOf,
  type DetailLine,
  type ProcessTrajectoryNode,
} from '@/data/incident/onSite/trajectory'

export interface ShownNode extends ProcessTrajectoryNode {
  state: 'closed' | 'loading' | 'open'
  /** Present once the detail has been loaded. */
  lines?: DetailLine[]
}

/** The passes of an order. A node loads its detail when it is first opened. */
export function useTrajectory(param: TrajectoryRouteParam) {
  const { orderId: incidentId, isGuanDan: isBack, appointmentActivityId } = param

  const passes = useLoad(async () => {
    const { projectId, processId, activityRecordId } = param
    const fields = { isBack, incidentId, projectId, processId, activityRecordId }
    const answer = await callApi(getIncProcessTrajectory, fields)
    if (!answer) return undefined
    // Shallow reactivity is enough to redraw a node, because `state` and `lines` are replaced as a
    // whole. Reloading the passes builds new nodes, all closed and without lines.
    return listOf(answer.data).map(({ nodeList }) =>
      listOf(nodeList).map((node) => shallowReactive<ShownNode>({ ...node, state: 'closed' })),
    )
  })

  async function loadLines(node: ShownNode): Promise<DetailLine[] | undefined> {
    const fields = { incidentId, activityRecordId: node.nodeId, isBack, nodeFlag: node.type }
    const answer = await callApi(getIncProcessTrajectoryActivityInfo, fields)
    return answer && detailLinesOf({ node, detail: answer.data || {}, appointmentActivityId })
  }

  async function togStepAct(node: ShownNode): Promise<void> {
    // A tap during loading is ignored, so it can't start a second request for the same node.
    if (!is(node.isOpen, 1) || node.state === 'loading') return
    if (node.state === 'open') {
      node.state = 'closed'
      return
    }
    // Closing keeps the lines, so opening again needs no request. Without an answer they stay
    // undefined: the node closes, and the next tap asks anew. An empty list still counts as
    // loaded.
    if (!node.lines) {
      node.state = 'loading'
      node.lines = await loadLines(node)
    }
    node.state = node.lines ? 'open' : 'closed'
  }

  return { passes, togStepAct }
}
