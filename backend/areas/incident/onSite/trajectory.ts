/*
 * Answers two requests about an order's history: the whole trajectory, and the detail of one node.
 * Both build their nodes afresh through nodesOf. The trajectory sorts them by time, then groups
 * them by the passes that passesOf cuts from the activity records, so a node shows up through the
 * record it is tied to.
 */
import { dateText, formatDate } from '@/core/values/dates'
import * as api from '@/data/incident/onSite/endpoints'
import { handle, Refusal } from '../../../api'
import { eventsOf } from '../history/events'
import { nameOf } from '../people'
import { incidentOf, type Incident, type StepRecord } from '../records'
import { nodesOf } from './trajectoryNodes'

export const trajectoryRoutes = [
  handle(api.getIncProcessTrajectory, (call) => {
    const incident = incidentOf(call)
    const nodes = nodesOf(incident, call).sort((a, b) => a.time.getTime() - b.time.getTime())
    // Nodes are matched to a stay by object identity, so a node must carry the very record from
    // incident.records, not a copy. Filtering keeps the time order within each stay.
    const data = passesOf(incident).map((stays) => ({
      nodeList: stays
        .flatMap((stay) => nodes.filter(({ record }) => record === stay))
        .map((node) => ({
          nodeId: node.id,
          type: node.type,
          nodeName: node.name,
          operationDate: dateText(node.time),
          operationTime: formatDate(node.time, 'HH:mm:ss'),
          operator: node.user,
          operatorName: nameOf(call, node.user),
          isOpen: node.detail ? 1 : 0,
          activityRecordId: node.detail ? node.record.id : '-1',
          approvalStatus: node.approvalStatus ?? null,
          isLess1Min: node.hurried ? 1 : null,
        })),
    }))
    return { data }
  }),

  handle(api.getIncProcessTrajectoryActivityInfo, (call) => {
    const node = nodesOf(incidentOf(call), call).find(
      ({ id }) => id === call.fields.activityRecordId,
    )
    if (!node) throw new Refusal('流程节点不存在')
    return { data: node.detail ?? null }
  }),
]

/** An order's activity records. A re-dispatch or a return to an earlier step starts a new pass. */
function passesOf(incident: Incident): StepRecord[][] {
  const positionOf = ({ step }: StepRecord) => incident.project.process.steps.indexOf(step)
  const redispatched = eventsOf(incident, 'redispatch').map(({ record }) => record)
  const passes: StepRecord[][] = []
  for (const [index, stay] of incident.records.entries()) {
    const before = incident.records[index - 1]
    // Steps at positions 0, 1, 2, 1 give the passes [0, 1, 2] and [1]. The first record has no
    // predecessor and opens the first pass, so there is a pass to push to.
    const restarts =
      !before || positionOf(stay) < positionOf(before) || redispatched.includes(before)
    if (restarts) passes.push([])
    passes.at(-1)?.push(stay)
  }
  return passes
}
