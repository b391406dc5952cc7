import { listOf, type OrEmpty, type Received, type ServerCode } from '@/core/values'

export interface UpgradeProcess {
  processId: string
  serviceTypeId: string
  processName: string
  /** The text that the picker shows. */
  value: string
}

/** A way to handle an upgrade. It decides who can be its handler. */
export interface UpgradeMode {
  code: ServerCode
  name: string
}

export interface UpgradeHandler {
  userId: string
  /** The text that the picker shows. */
  value: string
}

/** What the server offers and proposes for the upgrade of an order. */
export type UpgradeForm = Received<{
  processList: UpgradeProcess[]
  upgradeModes: UpgradeMode[]
  /** The handlers of the first mode. */
  userList: UpgradeHandler[]
  priorityId: ServerCode
  priorityName: string
  incidentServiceDirectory: string
  incidentServiceDirectoryName: string
}>

interface SlaIds {
  sla1Id: ServerCode
  kpi1Id: ServerCode
  sla2Id: ServerCode
  kpi2Id: ServerCode
}

export interface UpgradeSla extends SlaIds {
  /** Empty where no SLA is configured. */
  slaText: string
}

export interface ServiceDir {
  serviceDirId: string
  serviceDirName: string
}

export interface UpgradeRecord extends SlaIds {
  incidentId: string
  processId: string
  priorityId: ServerCode
  serviceTypeId: string
  upgradeMode: ServerCode
  serviceDirId: string
  receivePerson: string
  serviceDirNames: string
  notes: string
}

/** The handler belongs to the mode. */
export interface Handling {
  /** Empty until a mode is tapped; the first mode applies meanwhile. */
  mode: ServerCode
  handler: string
}

export const modeOf = ({ mode }: Handling, modes: OrEmpty<UpgradeMode[]>): ServerCode =>
  mode === '' ? (listOf(modes)[0]?.code ?? '') : mode

export interface UpgradeDraft {
  process?: UpgradeProcess
  /** The SLA of `process`, once it has arrived. */
  sla?: UpgradeSla
  handling: Handling
  notes: string
}

export const missingSlaText = '请根据系统正确配置SLA考核信息'
export const missingProcessText = '请选择升级单流程'
export const missingHandlerText = '请选择处理人'

/** The request for a complete draft, or else the text that says what is missing. */
export function upgradeBody(
  incidentId: string,
  form: UpgradeForm,
  { process, sla, handling, notes }: UpgradeDraft,
): UpgradeRecord | string {
  if (!process) return missingProcessText
  if (!sla?.slaText) return missingSlaText
  if (!handling.handler) return missingHandlerText
  const { sla1Id, kpi1Id, sla2Id, kpi2Id } = sla
  return {
    incidentId,
    processId: process.processId,
    priorityId: form.priorityId,
    serviceTypeId: process.serviceTypeId,
    upgradeMode: modeOf(handling, form.upgradeModes),
    serviceDirId: form.incidentServiceDirectory,
    receivePerson: handling.handler,
    serviceDirNames: form.incidentServiceDirectoryName,
    notes,
    sla1Id,
    kpi1Id,
    sla2Id,
    kpi2Id,
  }
}
