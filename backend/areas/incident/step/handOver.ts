/*
 * Serves the lookups made before an order is assigned or closed: whom to hand it to, whether it
 * may be closed, and which reasons and solvers to offer. The `receiver` setting of the current
 * step decides the shape of the first answer. receiversOf and refuseToClose are exported, so that
 * posting the step works from the same rules as these pages.
 */
import { closePage, findNextReceiver, validateIsCloseInc } from '@/data/incident/step/endpoints'
import { handle, Refusal, type Call } from '../../../api'
import { pendingPartsOf } from '../../parts/lines'
import { engineers, regionHead, specialists, type Person } from '../people'
import type { Step } from '../process'
import { currentOf, ownIncidentOf, type Incident } from '../records'

const groups: { id: string; name: string; people: (call: Call) => Person[] }[] = [
  { id: 'g1', name: '徐汇服务站', people: () => engineers },
  { id: 'g2', name: '区域协调组', people: ({ world }) => world.accounts.list.slice(1) },
]

/**
 * Sent with one-based positions as values, so 远程指导解决 goes out as '3'. Reordering the list changes
 * what a value means.
 */
const closeReasons = ['维修完成', '更换备件后恢复', '远程指导解决', '客户自行恢复']

/** What the pages that assign and close an order load. */
export const handOverRoutes = [
  handle(findNextReceiver, (call) => {
    const { step } = currentOf(ownIncidentOf(call))
    const receivers = receiversOf(step, call)
    if (step.receiver === 'group') {
      // Without a known groupId the first group is shown. Only that group's people are listed
      // here, whereas receiversOf joins both groups and so accepts a person from either.
      const asked = groups.find(({ id }) => id === call.fields.groupId) ?? groups[0]
      return {
        data: {
          type: '1',
          groupList: groups.map(({ id, name }) => ({ groupId: id, groupName: name })),
          users: asked?.people(call).map(({ username, name }) => ({
            itCode: username,
            userNameCn: name,
          })),
        },
      }
    }
    const [first] = receivers
    // An empty list leaves `first` undefined, and the page then gets null for both.
    const preset = { userId: first?.username ?? null, userName: first?.name ?? null }
    if (step.receiver === 'regionHead') return { data: { type: 5, ...preset } }
    const appoverUsers = receivers.map(({ username, name }) => ({
      userId: username,
      userName: name,
    }))
    return { data: { type: 4, ...preset, appoverUsers } }
  }),

  handle(validateIsCloseInc, (call) => {
    const incident = ownIncidentOf(call)
    // Type '1' looks at unapproved fees alone; any other value blocks on pending parts, even those
    // of code 10719 that a closing lets pass.
    if (call.fields.validateType === '1') refuseWhileFeeWaits(incident)
    else if (pendingPartsOf(incident)) throw new Refusal('工单有未处理的备件，不能撤单', 50007)
  }),

  handle(closePage, (call) => {
    const incident = ownIncidentOf(call)
    refuseWithParts(incident)
    return {
      data: {
        closeTypeList: closeReasons.map((name, index) => ({ value: String(index + 1), name })),
        closeUsers: [call.user, ...engineers].map(({ username, name }) => ({
          itCode: username,
          userNameCn: name,
        })),
      },
    }
  }),
]

export function receiversOf(step: Step, call: Call): Person[] {
  switch (step.receiver) {
    case 'group':
      return groups.flatMap(({ people }) => people(call))
    case 'approver':
      return specialists
    case 'regionHead':
      return [regionHead]
    case undefined:
      // A closing is handed to the supervisor for approval.
      return step.button.type === 4
        ? call.world.accounts.list.filter(({ username }) => username === 'supervisor')
        : []
  }
}

export function refuseToClose(incident: Incident): void {
  // Fees come first, then parts, then delivery, and the first failure is the one reported. An
  // order without a delivery skips the last check.
  refuseWhileFeeWaits(incident)
  refuseWithParts(incident)
  if (incident.delivery && !incident.delivery.record) throw new Refusal('请维护交付信息并暂存')
}

function refuseWhileFeeWaits({ fees }: Incident): void {
  const fee = fees.find(({ status }) => status === 'waiting')
  if (fee) throw new Refusal(`${fee.type.name}尚未审批，暂时不能关单`, 50006)
}

/** Parts that only await their return don't block the closing. */
function refuseWithParts(incident: Incident): void {
  const parts = pendingPartsOf(incident)
  if (parts && parts.code !== 10719) throw new Refusal('工单有未处理的备件，不能关单', 50004)
}
