/*
 * Turns the recorded course of an order into lines of text. For an opened node, detailLinesOf
 * drops empty records from the detail, picks a builder by the node's type, and appends
 * cancellation and clock-in. Builders may return false, "" or undefined for lines that don't
 * apply, because the last step filters them out. A new kind needs a member of NodeKind and an
 * entry in `linesByKind`, plus a builder if its layout is new.
 */
import { is, isOn, listOf, type Received, type ServerCode } from '@/core/values'
import { isSame } from '@/core/values/plain'
import type { SysFile } from '../../files/records'

/**
 * 0 and 10 step, 1 appointment, 2 change of appointment, 3 transfer, 4 refusal, 5 refusal by the
 * engineer, 6 acceptance by the engineer, 7 no detail of its own, 8 no visit possible,
 * 9 rejection, 11 grab.
 */
export type NodeKind = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11

export interface ProcessTrajectoryNode {
  nodeId: string
  type: ServerCode
  nodeName: string
  operationDate: string
  operationTime: string
  operatorName: string
  operator: string
  /** 1: the node has a detail. */
  isOpen: ServerCode
  /**
   * The values -1, 0 and 1 leave the node without an arrow. The request for the detail sends
   * `nodeId` under this name, not this field.
   */
  activityRecordId: string
  /** 6 transferred, 2 dispatched again. */
  approvalStatus?: ServerCode
  /** The step took less than so many minutes. */
  isLess1Min?: ServerCode
}

/** One pass of an order through its process. */
export interface TrajectoryPass {
  nodeList: ProcessTrajectoryNode[]
}

export interface TrajectoryField {
  fieldName: string
  /**
   * "select" shows `selectValueName` and "attachment" shows files; other types show `fieldValue`
   * as it is.
   */
  type: string
  /**
   * For an attachment this is just a switch: when empty, the files are not shown.
   */
  fieldValue: string
  selectValueName?: string
  fileList?: SysFile[]
}

export interface AppointmentInfo {
  /** 1 failed, 2 not booked, 3 booked, 4 changed. */
  appointmentStatus?: ServerCode
  reason?: string
  remarks?: string
  appointmentTimePeriod?: string
  reviewer?: string
  auditTime?: string
  submissionTime?: string
  approvalStatusName?: string
  changeContractClass?: string
  changeAppointmentReasonName?: string
  content?: string
}

/** What happened at a node. */
export interface TrajectoryActivityInfo {
  /** HTML. */
  activityTips?: string
  fieldValues?: TrajectoryField[]
  incSopRelations?: { sopName: string; sopIsSelect: ServerCode | boolean }[]
  appointmentInfo?: AppointmentInfo
  /**
   * Text placed before the dispatch label. The node's field of the same name is the code that
   * selects that label.
   */
  approvalStatus?: ServerCode
  reasonForRollback?: string
  reasonForReAppointment?: string
  activityRecordStatus?: ServerCode
  processActivityId?: ServerCode
  processContent?: string
  incGrab?: { grabStartTime?: string; grabEndTime?: string; grabStateName?: string }
  grabRangeList?: { stationName: string; engineerName: string; engineer: string; mobile: string }[]
  cancelOrderInfo?: { cancelReason?: string; cancelDescription?: string }
  incCoordinatesRecord?: { engineer?: string; address?: string; updateDate?: string }
}

export type NodeDetail = Received<TrajectoryActivityInfo>

/** One line of an open node. */
export interface DetailLine {
  label: string
  value?: string
  /**
   * Used instead of `value` for the tips, which arrive as HTML.
   */
  html?: string
  files?: SysFile[]
  /** A service step that the engineer has confirmed. */
  confirmed?: boolean
}

/** Whether a closed node shows an arrow. Some nodes without one still open at a tap. */
export const offersDetail = ({ isOpen, activityRecordId, type }: ProcessTrajectoryNode): boolean =>
  is(isOpen, 1) &&
  ![-1, 0, 1].some((id) => is(activityRecordId, id)) &&
  ![6, 7].some((kind) => is(type, kind))

/**
 * The number goes into the text: 1 gives "!历经不到1分钟", while "0" and an empty value give no warning.
 */
export const warningOf = ({ isLess1Min }: ProcessTrajectoryNode): string =>
  isOn(isLess1Min) ? `!历经不到${isLess1Min}分钟` : ''

interface Source {
  node: ProcessTrajectoryNode
  detail: NodeDetail
  appointmentActivityId?: string
}
/**
 * The falsy members let a builder write `condition && line(...)` in place; detailLinesOf removes
 * them.
 */
type Lines = (DetailLine | false | '' | undefined)[]

const line = (label: string, value = ''): DetailLine => ({ label, value })

function fieldLine(field: Received<TrajectoryField>): DetailLine {
  const label = `${field.fieldName ?? ''} ：`
  if (field.type !== 'attachment') {
    return line(label, field.type === 'select' ? field.selectValueName : field.fieldValue)
  }
  // An attachment line has files but no value, and empty entries in the file list are skipped.
  return { label, files: field.fieldValue ? listOf(field.fileList).filter(Boolean) : [] }
}

function stepLines({ detail, appointmentActivityId }: Source): Lines {
  const { activityTips, appointmentInfo, reasonForRollback, reasonForReAppointment } = detail
  // The dispatch text is shown for a record with status 8 or for the appointment step, recognised
  // by comparing its id with the one handed in.
  const isAssigned =
    is(detail.activityRecordStatus, 8) || is(detail.processActivityId, appointmentActivityId ?? '')
  // The order of this array is the order on the screen. Service steps are numbered from 1 by their
  // position, so the first reads "SSP1:".
  return [
    activityTips && { label: '温馨提示:', html: activityTips },
    ...listOf(detail.fieldValues).map(fieldLine),
    ...listOf(detail.incSopRelations).map(({ sopName, sopIsSelect }, index) => ({
      ...line(`SSP${index + 1}:`, sopName),
      confirmed: isOn(sopIsSelect),
    })),
    appointmentInfo && line('', appointmentInfo.content),
    reasonForRollback && line('回退原因:', reasonForRollback),
    reasonForReAppointment && line('重新预约原因:', reasonForReAppointment),
    isAssigned && detail.processContent && line('分配详情:', detail.processContent),
  ]
}

/**
 * Labels by appointment status, mapped to the field that each shows. Object.entries keeps the
 * order written here, so moving a label moves its line.
 */
const appointmentLabels: Partial<Record<ServerCode, Record<string, keyof AppointmentInfo>>> = {
  1: { '失败原因:': 'reason', '备注:': 'remarks' },
  2: { '未预约原因:': 'reason', '备注:': 'remarks' },
  3: {
    '预约时间:': 'appointmentTimePeriod',
    '审核人:': 'reviewer',
    '审核时间:': 'auditTime',
    '提交时间:': 'submissionTime',
    '审核状态:': 'approvalStatusName',
    '审核意见:': 'reason',
    '备注:': 'remarks',
  },
  4: {
    '改约分类:': 'changeContractClass',
    '改约上门时间:': 'appointmentTimePeriod',
    '审核人:': 'reviewer',
    '审核时间:': 'auditTime',
    '改约原因:': 'changeAppointmentReasonName',
    '审核状态:': 'approvalStatusName',
    '审核意见:': 'reason',
    '备注:': 'remarks',
  },
}

function appointmentLines({ detail: { appointmentInfo: info } }: Source): Lines {
  if (!info) return []
  // A missing or unknown status, such as 9, finds no labels and gives no lines. An empty field
  // still shows its label.
  return Object.entries(appointmentLabels[info.appointmentStatus ?? ''] ?? {}).map(
    ([label, field]) => line(label, String(info[field] ?? '')),
  )
}

/**
 * Keyed by the node's approval status; 6 and "6" find the same entry, since object keys are
 * strings.
 */
const dispatchLabels: Partial<Record<ServerCode, string>> = { 6: '转派详情:', 2: '重派详情:' }

/**
 * Joins the detail's status text and the label for the node's code: "通过" with code 6 gives
 * "通过转派详情:". Without either it is empty.
 */
const dispatchLabel = ({ node, detail }: Source) =>
  `${detail.approvalStatus ?? ''}${dispatchLabels[node.approvalStatus ?? ''] ?? ''}`

/**
 * Takes the label first and returns a builder, so kinds that differ only in their label share this
 * code in `linesByKind`.
 */
const contentLines =
  (label: string) =>
  (source: Source): Lines => {
    const info = source.detail.appointmentInfo
    // A refusal with code 2 reads "重派详情:拒单详情:" before its content. With no label at all, the
    // content stands alone.
    return [info && line(dispatchLabel(source) + label, info.content)]
  }

/**
 * The heading has no value, so it disappears when the dispatch label is empty too.
 */
function noVisitLines(source: Source): Lines {
  const info = source.detail.appointmentInfo
  if (!info) return []
  return [
    line(dispatchLabel(source)),
    line('无法上门原因:', info.reason),
    line('无法上门描述:', info.content),
  ]
}

function grabLines({ detail: { incGrab, grabRangeList } }: Source): Lines {
  if (!incGrab) return []
  // Only the first entry of the range is shown. Without one, the three lines about station,
  // engineer and phone keep their labels with empty values.
  const [range] = listOf(grabRangeList)
  // The account follows the name in brackets, as in "赵 ( z )", and is left out together with its
  // brackets when empty.
  const account = range?.engineer ? ` ( ${range.engineer} )` : ''
  return [
    line('抢单发布时间:', incGrab.grabStartTime),
    line('抢单截止时间:', incGrab.grabEndTime),
    line('抢单状态:', incGrab.grabStateName),
    line('服务站:', range?.stationName),
    line('工程师:', (range?.engineerName ?? '') + account),
    line('联系方式:', range?.mobile),
  ]
}

/**
 * Chooses the builder by node type, whether it comes as 3 or "3". The `satisfies` clause makes the
 * compiler demand an entry for each NodeKind, while the declared type still admits unknown codes.
 */
const linesByKind: Partial<Record<ServerCode, (source: Source) => Lines>> = {
  0: stepLines,
  1: appointmentLines,
  2: appointmentLines,
  3: contentLines(''),
  4: contentLines('拒单详情:'),
  5: contentLines('工程师拒单详情:'),
  6: contentLines('工程师确认接单详情:'),
  // Nothing of its own, but a cancellation or clock-in is still appended.
  7: () => [],
  8: noVisitLines,
  9: contentLines('驳回原因:'),
  10: stepLines,
  11: grabLines,
} satisfies Record<NodeKind, unknown>

/** The server may send `{}` for a part that the node doesn't have. */
const withoutEmptyRecords = (detail: NodeDetail): NodeDetail =>
  Object.fromEntries(Object.entries(detail).filter(([, part]) => !isSame(part, {})))

/** The lines of an open node: those of its kind, then its cancellation and its clock-in. */
export function detailLinesOf(received: Source): DetailLine[] {
  // This must come before the builders run: they test a part for truthiness, and {} would pass and
  // leave labels without values.
  const source = { ...received, detail: withoutEmptyRecords(received.detail) }
  const { cancelOrderInfo: cancellation, incCoordinatesRecord: clockIn } = source.detail
  // A type without a builder adds nothing here, so its cancellation and clock-in are still shown.
  const lines: Lines = [
    ...(linesByKind[source.node.type]?.(source) ?? []),
    cancellation && line('撤单原因:', cancellation.cancelReason),
    cancellation && line('撤单描述:', cancellation.cancelDescription),
    clockIn && line('打卡人:', clockIn.engineer),
    clockIn && line('打卡地址:', clockIn.address),
    clockIn && line('打卡时间:', clockIn.updateDate),
  ]
  // A label or a value is enough to keep a line, so "撤单描述:" stays without text, while content with
  // neither is dropped.
  return lines.flatMap((one) => (one && (one.label || one.value) ? [one] : []))
}
