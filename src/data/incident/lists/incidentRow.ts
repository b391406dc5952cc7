import { is, listOf, toCount, type Received, type ServerCode } from '@/core/values'
import { shownAmount } from '@/core/values/money'
import { link } from '@/platform/pages/routes'

/** A work order in a list. The home lists name it by `incidentId`, the others by `id`. */
export type IncidentRow = Received<{
  id?: string
  incidentId?: string
  incidentCode: string
  projectId: string
  projectName: string
  incStatusName?: string
  hangupFlag?: ServerCode
  hangBeginTime?: string
  planHangDownTime?: string
  hangupState?: string
  overDue?: ServerCode
  /** Any non-empty value: the order is pre-dispatched. */
  isAdvanceAllocation?: ServerCode
  appointmentTime?: string
  partsStateName?: string
  /** The colours of text and background, joined by "|". */
  partsStateColor?: string
  bmeqCount?: ServerCode
  isBasicCommission?: ServerCode
  basicCommission?: ServerCode
  /** 1: the order is an upgrade of its parent. 0: it has an upgrade order. */
  upgradeState?: ServerCode
  parentIncCode?: string
  /** The home lists send records, the others texts. */
  serviceContentList?: (string | { text: string })[]
  serviceContent?: string
  visitAddress?: string
  visitStatus?: ServerCode
  reminderReplyFlag?: ServerCode
  appointmentNotes?: string
  costItemName?: string
  costApplyAmount?: ServerCode
  costApproveStatus?: string
  btnList?: { name: string; btnStyle: ServerCode }[]
  /** Exceptions only: what went wrong, its kind, and what was rejected. */
  abnormalCause?: string
  abnormalDescription?: string
  operationDataId?: string
}>

/** An order with an unanswered customer reminder. */
export type UrgedOrderRow = Received<{
  incidentId: string
  incidentCode: string
  projectShortname: string
  cityName: string
  serviceContent: string
  serviceContentList: { text: string }[]
  makeVisitTime: string
  appointmentNotes: string
  remindTime: string
  remindContent: string
}>

/** The id that opens the order, whichever list the row comes from. */
export const incidentIdOf = (row: Pick<IncidentRow, 'id' | 'incidentId'>): string =>
  row.incidentId || row.id || ''

/** The page on which the order is worked. */
export const orderLinkOf = (row: Pick<IncidentRow, 'id' | 'incidentId'>) =>
  link('pages/module/workorder/detail', { id: { id: incidentIdOf(row) } })

export const isPreDispatched = ({ isAdvanceAllocation: mark = '' }: IncidentRow): boolean =>
  mark !== ''

/** The hung-up style takes precedence over the overdue style. */
export function rowStateOf(row: IncidentRow): 'hungUp' | 'overdue' | 'normal' {
  if (is(row.hangupFlag, 1)) return 'hungUp'
  return is(row.overDue, 1) ? 'overdue' : 'normal'
}

/** The commission to show, or "". */
export function commissionOf({ isBasicCommission, basicCommission: amount }: IncidentRow): string {
  const none = !amount || ['0', '0.0'].includes(String(amount))
  return is(isBasicCommission, 1) && !none ? `¥${shownAmount(amount)}` : ''
}

export function partsColorsOf({ partsStateColor }: IncidentRow) {
  if (!partsStateColor) return undefined
  const [color = '', background = ''] = partsStateColor.split('|')
  return { color, background }
}

export function upgradeTextOf({ upgradeState, parentIncCode = '' }: IncidentRow): string {
  if (is(upgradeState, 1)) return `母工单 | 单号：${parentIncCode}`
  return is(upgradeState, 0) ? '有升级单' : ''
}

/** The service content of a row, line by line. */
export function rowServiceLinesOf({
  serviceContentList,
  serviceContent,
}: Pick<IncidentRow, 'serviceContentList' | 'serviceContent'>): string[] {
  const lines = listOf(serviceContentList).map((line) =>
    typeof line === 'string' ? line : line.text,
  )
  if (lines.length) return lines
  return serviceContent ? [serviceContent] : []
}

/** The label on the time line: the time above the date, as in 14:30 and 05/06. */
export function timeLineOf({ appointmentTime }: IncidentRow): { time: string; day: string } {
  if (!appointmentTime) return { time: '未预约', day: '' }
  const [date = '', time = ''] = appointmentTime.split(' ')
  return { time, day: date.split('-').slice(1, 3).join('/') }
}

/** The text of a badge: empty for 0, and "99+" above 99. */
export function badgeOf(count: unknown): string {
  const orders = toCount(count)
  if (orders <= 0) return ''
  return orders > 99 ? '99+' : String(orders)
}
