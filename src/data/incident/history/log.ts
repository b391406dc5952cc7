/*
 * Turns the raw log of an order into titled sections of labelled rows. Two entry points, one for
 * signed-in users and one for shared links, first decide which lists may appear and where pictures
 * come from, then pass both to `sectionsOf`. That builds the sections in a fixed order and drops
 * those without entries. Each entry point then derives its empty notice from what is left.
 */
import { is, listOf, personText, type ServerCode } from '@/core/values'
import { shownAmount } from '@/core/values/money'
import type { SpecialCostRecord } from '../../fees/records'
import type { FileRow } from '../../files/records'

/* The log is read by a direct request, so any value may be null. */
type Texts<Field extends string> = Partial<Record<Field, ServerCode | null>>
type Entries<Field extends string> = Texts<Field>[] | null

export interface IncLog {
  /** 1 allows the detail page's log to show the re-dispatch records. */
  isShow?: ServerCode | null
  incLog?: LogLists | null
}

export interface LogLists {
  /**
   * A single record, not a list; '' and null both count as no pre-dispatch.
   */
  incAdvanceAllocationVo?:
    | Texts<
        | 'advanceAllocationReason'
        | 'engineerName'
        | 'engineerMobile'
        | 'stationName'
        | 'assignOperatorName'
        | 'assignTime'
        | 'advanceAllocationDescribe'
        | 'statusName'
      >
    | ''
    | null
  notes?: Entries<
    | 'activityName'
    | 'serviceTypeName'
    | 'serviceContent'
    | 'createUserName'
    | 'createUser'
    | 'createDate'
  >
  reminders?: Entries<
    | 'activityName'
    | 'operationRecordTypeName'
    | 'operationBy'
    | 'content'
    | 'createUser'
    | 'operationDate'
  >
  assignments?: Entries<'activityName' | 'content' | 'createUser' | 'operationDate'>
  incSpecialCosts?: Entries<keyof SpecialCostRecord>
  incModifyRecords?: Entries<'activityName' | 'content' | 'operationBy' | 'operationDate'>
  incHangups?: Entries<
    | 'state'
    | 'activityName'
    | 'hangupUser'
    | 'hangupTime'
    | 'hangdownTime'
    | 'hangupFileUrl'
    | 'hangupFile'
  >
}

/**
 * The slot object takes the place of a value where the entry's pictures belong among the rows.
 */
type Row = readonly [label: string, value?: ServerCode | null | { slot: 'pictures' }]

export interface LogEntry {
  rows: Row[]
  /** The start and the end of a hang-up. */
  timeLine?: Row[]
  /** Shown in the row with the slot `pictures`, or else below the entry. */
  pictures?: FileRow[]
}

export interface LogSection {
  title: string
  icon: string
  entries: LogEntry[]
}

export interface LogView {
  sections: LogSection[]
  showsEmptyNotice: boolean
}

/** The log of a signed-in user. `detailType`: it was opened from a detail page. */
export function logViewOf({ isShow, incLog }: IncLog, detailType?: boolean): LogView {
  const lists = incLog ?? {}
  // From a detail page the re-dispatch records need `isShow` 1; from elsewhere they appear
  // regardless. With `isShow` '0' and nothing but assignments, the detail page gets no section and
  // so the notice.
  const assignments = !detailType || is(isShow, 1) ? lists.assignments : null
  // `assignments` must follow the spread, or the list from `lists` would replace the one chosen
  // above.
  const sections = sectionsOf({ ...lists, assignments }, picturesOf)
  return { sections, showsEmptyNotice: Boolean(detailType) && !sections.length }
}

/** The log behind a shared link: no pre-dispatch, and only pictures that the server hands out. */
export function sharedLogViewOf({ incLog }: IncLog): LogView {
  // Spreading a null or absent `incLog` simply adds no lists. `isShow` isn't consulted here, so
  // re-dispatch records are kept.
  const lists = { ...incLog, incAdvanceAllocationVo: null }
  // The empty address makes `picturesOf` use the file ids, even for an entry that has addresses.
  const sections = sectionsOf(lists, (_, fileIds) => picturesOf('', fileIds))
  return { sections, showsEmptyNotice: !sections.length }
}

type CommaList = ServerCode | null | undefined

/**
 * Splits 'a,,b' into 'a' and 'b'. `String` is needed because a single id may arrive as a number,
 * and the filter because splitting '' gives one empty item.
 */
const itemsOf = (list: CommaList) =>
  String(list ?? '')
    .split(',')
    .filter(Boolean)

function picturesOf(addresses: CommaList, fileIds: CommaList): FileRow[] {
  // The two lists aren't merged: ids are used just when the address text is empty, null or absent.
  const files = addresses
    ? itemsOf(addresses).map((ossUrl) => ({ ossUrl }))
    : itemsOf(fileIds).map((id) => ({ id }))
  // Numbered from 1 after empty items are dropped, so 'a,,b' gives 附件1 and 附件2.
  return files.map((file, index) => ({
    ...file,
    oldFileName: `附件${index + 1}`,
  }))
}

/**
 * Generic, so that each `entryOf` is checked against the fields of its own list. A null or absent
 * list gives a section without entries, which `sectionsOf` then removes.
 */
function section<Item>(
  title: string,
  icon: string,
  items: Item[] | null | undefined,
  entryOf: (item: Item) => LogEntry,
): LogSection {
  return { title, icon, entries: listOf(items).map(entryOf) }
}

/**
 * `pictures` is passed in so that both views share one layout and differ only in where their files
 * come from. A hang-up without an end time still gets a second row in its time line, saying that
 * it isn't lifted yet.
 */
function sectionsOf(lists: LogLists, pictures: typeof picturesOf): LogSection[] {
  const { incAdvanceAllocationVo: preDispatch } = lists
  // The order of these calls is the order of the sections. The pre-dispatch record is wrapped in a
  // list so that it goes through `section` like the others.
  return [
    section('工单预派单记录', 'guide-o', preDispatch ? [preDispatch] : [], (item) => ({
      rows: [
        ['预派单原因：', item.advanceAllocationReason],
        ['工程师：', item.engineerName],
        ['工程师电话：', item.engineerMobile],
        ['所属服务站：', item.stationName],
        ['预派单发布人：', item.assignOperatorName],
        ['预派单发布时间：', item.assignTime],
        ['预派单描述：', item.advanceAllocationDescribe],
        ['状态：', item.statusName],
      ],
    })),
    section('随手记', 'notes-o', lists.notes, (item) => ({
      rows: [
        ['创建环节：', item.activityName],
        ['类型：', item.serviceTypeName],
        ['内容：', item.serviceContent],
        ['创建人：', personText(item.createUserName, item.createUser)],
        ['创建时间：', item.createDate],
      ],
    })),
    section('催单记录', 'volume-o', lists.reminders, (item) => ({
      rows: [
        ['创建环节：', item.activityName],
        ['类型：', item.operationRecordTypeName],
        ['接收人：', item.operationBy],
        ['内容：', item.content],
        ['创建人：', item.createUser],
        ['创建时间：', item.operationDate],
      ],
    })),
    section('改派单记录', 'exchange', lists.assignments, (item) => ({
      rows: [
        ['创建环节：', item.activityName],
        ['内容：', item.content],
        ['创建人：', item.createUser],
        ['创建时间：', item.operationDate],
      ],
    })),
    section('特殊金额审批', 'balance-o', lists.incSpecialCosts, (item) => ({
      rows: [
        ['创建环节：', item.activityName],
        ['申请类型：', item.applyTypeName],
        ['申请金额：', shownAmount(item.applyAmount)],
        ['申请原因：', item.reason],
        ['附件信息：', { slot: 'pictures' }],
        ['审批状态：', item.approvalStatusName],
        ['审批意见：', item.approvalContent],
        ['申请人：', personText(item.applyUserName, item.applyUser)],
        ['申请时间：', item.createDate],
      ],
      pictures: pictures(item.applyFileUrl, item.applyFile),
    })),
    section('工单信息修改记录', 'edit', lists.incModifyRecords, (item) => ({
      rows: [
        ['操作环节：', item.activityName],
        ['操作内容：', item.content],
        ['操作人：', item.operationBy],
        ['操作时间：', item.operationDate],
      ],
    })),
    section('异常状态处理', 'warning-o', lists.incHangups, (item) => ({
      rows: [
        ['异常原因：', item.state],
        ['节点名称：', item.activityName],
        ['挂起人：', item.hangupUser],
      ],
      timeLine: [
        ['挂起时间：', item.hangupTime],
        item.hangdownTime ? ['解挂时间：', item.hangdownTime] : ['解挂状态：', '未解挂'],
      ],
      pictures: pictures(item.hangupFileUrl, item.hangupFile),
    })),
  ].filter(({ entries }) => entries.length)
}
