import type { BoardIncidentRow } from '@/data/coordination/boardRow'
import type { NamedNode, SysRegion } from '@/data/coordination/records'
import type { PageFields } from '@/core/request/endpoint'
import { minuteText } from '@/core/values/dates'
import type { ServerCode } from '@/core/values'
import { page, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import type { World } from '../../world'
import { nameOf, personOf } from '../incident/people'
import type { Project } from '../incident/process'
import { currentOf, stateOf, type Incident } from '../incident/records'
import { placeOf, stationOf } from '../incident/stations'
import { pendingPartsOf } from '../parts/lines'

export interface Region {
  id: string
  name: string
  cityIds: string[]
  coordinator: string
  mobile: string
  /** The supervisor, and the collective name of the supervisor's regions. */
  holder?: { username: string; area: string }
  backupUser: string
}

export interface FollowUp {
  incidentId: string
  /** The id of a reason of the third level. */
  reason: string
  content: string
  next: string
  author: string
  time: Date
}

/** One offer of an order for grabbing. In state 2, the first of `engineers` has won. */
export interface Offer {
  start: Date
  state: 0 | 1 | 2 | 3 | 4
  engineers: string[]
  seconds?: number
}

/** An order that was meant for grabbing. It has no offers if it was assigned by hand after all. */
export interface Grab {
  incident: Incident
  price: number
  offers: Offer[]
}

export interface CoordinationRecords {
  regions: Region[]
  followUps: FollowUp[]
  grabs: Grab[]
}

const reasonTree = {
  客户原因: { 时间安排: ['客户要求改期', '客户不在现场'], 联系情况: ['电话无人接听', '号码错误'] },
  备件原因: { 备件供应: ['备件缺货', '备件在途'], 备件质量: ['到货即损'] },
  工程师原因: { 人员安排: ['工单排满', '请假'], 技术能力: ['需二线支持'] },
  甲方原因: { 审批: ['等待费用审批', '等待入场许可'] },
}

/** The id of a reason begins with the id of the reason above it. */
export const followUpReasons: NamedNode[] = Object.entries(reasonTree).map(([name, groups], a) => ({
  id: `${a + 1}`,
  name,
  children: Object.entries(groups).map(([name, reasons], b) => ({
    id: `${a + 1}${b + 1}`,
    name,
    children: reasons.map((name, c) => ({ id: `${a + 1}${b + 1}${c + 1}`, name })),
  })),
}))

export const projectTypes: { type: Project['type']; value: string; name: string }[] = [
  { type: 'maintenance', value: '1', name: '维保项目' },
  { type: 'engineering', value: '2', name: '工程项目' },
]

/** The orders of a project type and a project. An empty or unknown type, such as 0, means all. */
export function ordersOf(world: World, projectType: ServerCode = '', projectId = ''): Incident[] {
  const type = projectTypes.find(({ value }) => value === String(projectType))?.type
  return world.incidents.list.filter(
    ({ project }) => (!type || project.type === type) && (!projectId || project.id === projectId),
  )
}

export const followUpsOf = ({ coordination }: World, { id }: Incident): FollowUp[] =>
  coordination.followUps.filter(({ incidentId }) => incidentId === id)

export const sysRegionOf = (call: Call, region: Region): Sent<SysRegion> => ({
  id: region.id,
  name: region.name,
  responsibleUser: region.coordinator,
  responsibleUserName: nameOf(call, region.coordinator),
  responsibleUserMobile: region.mobile,
  stadholder: region.holder?.username ?? null,
  stadholderName: region.holder ? nameOf(call, region.holder.username) : null,
  backupUser: region.backupUser || null,
  backupUserName: nameOf(call, region.backupUser) || null,
})

const statuses: Record<Incident['state'], number> = { pool: 1, live: 2, closed: 3, cancelled: 4 }

function boardRowOf(call: Call, incident: Incident): Sent<BoardIncidentRow> {
  const { project, state, visitTime } = incident
  const { province, city, district } = placeOf(incident)
  // The handler of an unassigned order is its coordinator.
  const handler = personOf(call, incident.handler || incident.coordinator)
  const visit = visitTime ? minuteText(visitTime) : null
  return {
    id: incident.id,
    incidentCode: incident.code,
    incidentStatus: statuses[state],
    incidentStatusName: state === 'live' ? '处理中' : stateOf(incident),
    activityStateName: currentOf(incident).step.state,
    responsibleUserName: nameOf(call, incident.coordinator),
    currUserName: handler?.name ?? null,
    currentPersonName: handler?.name ?? null,
    itcode: handler?.username ?? null,
    mobile: handler?.mobile ?? null,
    projectShortname: project.name,
    projectShortName: project.name,
    serviceStationName: state === 'pool' ? null : stationOf(incident).name,
    incidentCreateDate: timeText(incident.created),
    isAppointment: 1,
    appointmentDate: visit,
    makeVisitTimeStr: visit,
    pname: province?.text ?? null,
    cname: city?.text === province?.text ? null : (city?.text ?? null),
    aname: district?.text ?? null,
    visitAddress: incident.customer.address,
    borrowState: pendingPartsOf(incident)?.code ?? null,
    supervisorCount: followUpsOf(call.world, incident).length,
    izCurrentPerson: handler?.username === call.user.username,
    processActivityId: currentOf(incident).step.id,
  }
}

/** The requested page of those orders that contain the search text, newest first. */
export function boardPage(
  call: Call<Record<keyof PageFields, ServerCode>>,
  orders: Incident[],
  search = '',
  extra?: (incident: Incident) => Partial<Sent<BoardIncidentRow>>,
) {
  const found = orders
    .filter(({ code, partyaNo, project, customer }) =>
      [code, partyaNo, project.name, customer.company].some((text) => text.includes(search)),
    )
    .toSorted((a, b) => b.created.getTime() - a.created.getTime())
  const { total, rows } = page(call, found)
  return { total, rows: rows.map((one) => ({ ...boardRowOf(call, one), ...extra?.(one) })) }
}
