import { is, type ServerCode } from '@/core/values'

/** A work order in the list of a board. */
export interface BoardIncidentRow {
  id: string
  incidentCode: string
  /** 2: in progress, so that the state of the current step says more than the status. */
  incidentStatus?: ServerCode
  incidentStatusName?: string
  activityStateName?: string
  responsibleUserName?: string
  currUserName?: string
  itcode?: string
  mobile?: string
  projectShortname?: string
  serviceStationName?: string
  incidentCreateDate?: string
  makeVisitTimeStr?: string
  /** 1: an appointment, at `appointmentDate`. Otherwise a changed one, at `makeVisitTimeStr`. */
  isAppointment?: ServerCode
  appointmentDate?: string
  /** Province, city and district. */
  pname?: string
  cname?: string
  aname?: string
  visitAddress?: string
  /** A value of the dictionary `inc_borrow_status`. */
  borrowState?: ServerCode
  /** The number of follow-ups. */
  supervisorCount?: ServerCode
  /** Set when the pending step is the user's own. */
  izCurrentPerson?: boolean | ServerCode
  processActivityId?: string
  specialCostId?: string
  /** The customer boards' names for the project and the handler. */
  projectShortName?: string
  currentPersonName?: string
}

export const statusOf = (row: BoardIncidentRow): string =>
  (is(row.incidentStatus, 2) ? row.activityStateName : row.incidentStatusName) ?? ''

function visitTextOf(row: BoardIncidentRow): string {
  const { appointmentDate = '', makeVisitTimeStr = '' } = row
  if (!appointmentDate && !makeVisitTimeStr) return ''
  return is(row.isAppointment, 1)
    ? `预约时间为 ${appointmentDate}`
    : `改约时间为 ${makeVisitTimeStr}`
}

type Line = (row: BoardIncidentRow) => [label: string, value?: string]

const responsible: Line = (row) => ['负责人：', row.responsibleUserName]
const handler: Line = ({ currUserName = '', itcode = '' }) => [
  '处理人：',
  `${currUserName}(${itcode})`,
]
const project: Line = (row) => ['项目名称：', row.projectShortname]
const station: Line = (row) => ['所属网点：', row.serviceStationName || '-']
const address: Line = (row) => ['上门地址：', row.visitAddress || '无']
const created: Line = (row) => ['开单时间：', row.incidentCreateDate?.slice(0, -3)]
const visit: Line = (row) => ['预约上门时间：', row.makeVisitTimeStr]
const engineer: Line = ({ currUserName = '', itcode }) => [
  '工程师：',
  itcode ? `${currUserName}(${itcode})` : currUserName,
]
const mobile: Line = (row) => ['工程师手机号：', row.mobile || '无']
const customerProject: Line = (row) => ['项目名称：', row.projectShortName]
const customerHandler: Line = (row) => ['处理人：', row.currentPersonName]

export type RowLayout = 'national' | 'area' | 'city' | 'toDo' | 'customer'

/** A layout with `place` also shows the visit line. */
const layouts: Record<RowLayout, { lines: Line[]; place?: ('pname' | 'cname' | 'aname')[] }> = {
  national: { lines: [responsible, handler, project, station, created, visit] },
  area: { lines: [project, station, handler, created] },
  city: { place: ['pname', 'cname'], lines: [project, station, created] },
  toDo: {
    place: ['pname', 'cname', 'aname'],
    lines: [project, station, address, created, engineer, mobile],
  },
  customer: { lines: [customerProject, station, customerHandler, created] },
}

/** What a list shows of a row below its number. Empty texts are not shown. */
export function linesOf(row: BoardIncidentRow, layout: RowLayout) {
  const { lines, place } = layouts[layout]
  return {
    visit: place ? visitTextOf(row) : '',
    place: place && row.pname ? place.map((field) => row[field] ?? '').join('') : '',
    lines: lines.map((line) => line(row)),
  }
}
