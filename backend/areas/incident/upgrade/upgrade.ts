/*
 * Serves the upgrade form of an order, creates the upgrade as a new order that points to its
 * parent, and hands orders on to another person. The constant tables hold the modes, processes and
 * service directories. Creation checks its fields against the tables that also fill the form: the
 * handler must belong to the chosen mode, and the SLA id must fit the chosen process. The parent
 * order is only read; its customer, project and services go into the new one.
 */
import * as api from '@/data/incident/upgrade/endpoints'
import { handle, notFound, Refusal, type Call } from '../../../api'
import { addEvent } from '../history/events'
import { personOf } from '../people'
import { processes } from '../process'
import { currentIncidentOf, currentOf, enter, newRecord, ownIncidentOf } from '../records'
import { order } from '../seed'

/**
 * `handlers` holds user names. They decide both whom the form offers and whom creation accepts.
 */
const modes = [
  { code: 1, name: '远程支持', handlers: ['liumin', 'gaoyuan', 'supervisor'] },
  { code: 2, name: '现场支持', handlers: ['zhaolei', 'sunqian', 'engineer'] },
]

/** The last one has no SLA, so it can't be submitted. */
const upgradeProcesses = [
  { name: '二线技术支持流程', sla: '30 分钟内响应，8 小时内解决' },
  { name: '紧急故障升级流程', sla: '10 分钟内响应，4 小时内解决' },
  { name: '原厂支持流程', sla: null },
].map((process, index) => ({ ...process, id: `sj${index + 1}` }))

/**
 * Keyed by parent id. A child's id is the parent's plus its place in the list, so under '0' the
 * second name becomes '0-2'. Reordering names therefore changes ids and breaks the link to the
 * deeper keys, and also the '0-1-1' that the form preselects. '0-3' has no key and answers with an
 * empty list.
 */
const serviceDirs: Record<string, string[]> = {
  0: ['硬件支持', '软件支持', '网络支持'],
  '0-1': ['服务器', '存储设备'],
  '0-2': ['操作系统', '数据库'],
}

/**
 * Leaves the handlers out, since they are fetched separately for one mode.
 */
export const upgradeModes = modes.map(({ code, name }) => ({ code, name }))

/**
 * The mode may come as text from a form field, hence `Number`: '2' finds mode 2. An unknown mode
 * gives an empty list, so no handler passes the check on creation.
 */
export const handlersOf = (call: Call, mode: string | number = 1) =>
  (modes.find(({ code }) => code === Number(mode))?.handlers ?? []).map((userId) => ({
    userId,
    value: `${personOf(call, userId)?.name}(${userId})`,
  }))

/** The technical upgrade of an order, and the transfer of an upgraded one. */
export const upgradeRoutes = [
  handle(api.getUpgradeFormInfo, (call) => {
    ownIncidentOf(call)
    return {
      processList: upgradeProcesses.map(({ id, name }) => ({
        processId: id,
        serviceTypeId: '3',
        processName: name,
        value: name,
      })),
      upgradeModes,
      userList: handlersOf(call),
      priorityId: 2,
      priorityName: '高',
      incidentServiceDirectory: '0-1-1',
      incidentServiceDirectoryName: '硬件支持/服务器',
    }
  }),

  handle(api.getUpgradeSlaInfo, ({ fields }) => {
    const { id, sla } = processOf(fields.processId)
    // Built from the process id alone, such as 'sj1-s1', so creation can compute the id again
    // without storing it.
    const ids = { sla1Id: `${id}-s1`, kpi1Id: `${id}-k1`, sla2Id: `${id}-s2`, kpi2Id: `${id}-k2` }
    return { data: { slaText: sla, ...ids } }
  }),

  handle(api.getUpgradeHandler, (call) => ({ data: handlersOf(call, call.fields.upgradeMode) })),

  handle(api.getUpgradeServiceDir, ({ fields: { parentId } }) => ({
    data: (serviceDirs[parentId] ?? []).map((serviceDirName, index) => ({
      serviceDirId: `${parentId}-${index + 1}`,
      serviceDirName,
    })),
  })),

  handle(api.incUpgradeCreate, (call) => {
    const { fields, user, world } = call
    const parent = ownIncidentOf(call)
    const { id, name, sla } = processOf(fields.processId)
    // Refuses a process without an SLA, and also an SLA id fetched for another process: 'sj1-s1'
    // does not pass with process 'sj2'.
    if (!sla || fields.sla1Id !== `${id}-s1`) throw new Refusal('SLA考核信息不正确')
    const handler = fields.receivePerson
    // `liumin` is accepted with mode 1 but refused with mode 2.
    if (!handlersOf(call, fields.upgradeMode).some(({ userId }) => userId === handler)) {
      throw new Refusal('处理人与处理方式不符')
    }
    const { list } = world.incidents
    // The first text joins the process name with the parent's services. The filter drops the notes
    // if they are empty.
    const service = [`${name}：${parent.service.join('、')}`, fields.notes].filter(Boolean)
    // The properties after the spread replace those from `order`, so 'office' does not stay the
    // project: the parent's project is used, with the repair process. The records begin again with
    // the first step of that process.
    list.push({
      ...order(9000 + list.length, 'office', parent.customer, service, { hoursOld: 0, handler }),
      project: { ...parent.project, process: processes.repair },
      created: new Date(),
      records: processes.repair.steps.slice(0, 1).map((step) => newRecord(step)),
      parent: parent.id,
      upgradeCreator: user.username,
    })
  }),

  handle(api.interForward, (call) => {
    const incident = currentIncidentOf(call)
    const receiver = personOf(call, call.fields.newReceivePerson)
    if (!receiver) throw new Refusal('请选择处理人')
    addEvent(incident, call.user, 'transfer', { receiver: receiver.username })
    // Keeps the step and changes the person. Unlike the transfer within a station, this leaves
    // `engineer` alone and takes any person that `personOf` finds.
    enter(incident, currentOf(incident).step, receiver.username)
  }),
]

function processOf(processId: string) {
  return upgradeProcesses.find(({ id }) => id === processId) ?? notFound('升级单流程不存在')
}
