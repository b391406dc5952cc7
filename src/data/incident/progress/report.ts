/*
 * Carries a daily report from the blank draft through the check to the posted record, and turns a
 * report into labelled rows for display. `validateReport` has to come before `reportBody`, which
 * checks nothing itself.
 */
import { is, joinIds } from '@/core/values'
import { invalid, type Invalid } from '@/core/values/invalid'
import type { SysFile } from '../../files/records'
import type { ProgressRecord, RecordReceiverRow, ReportTexts } from './records'

export interface ReportDraft extends ReportTexts {
  constructionPersonCount: number
  oldImagesArr: SysFile[]
  receiversArr: RecordReceiverRow[]
}

/**
 * A function rather than a constant, so that each draft gets arrays of its own.
 */
export const blankReport = (): ReportDraft => ({
  progress: '',
  plan: '',
  securityCheck: '',
  abnormalFeedback: '',
  constructionPersonCount: 1,
  remarks: '',
  oldImagesArr: [],
  receiversArr: [],
})

export const noReceiverText = '请选择接收人'

/**
 * Returns the first gap only, in the order of the checks; undefined means the draft can be posted.
 * The abnormal feedback and the remarks may stay empty.
 */
export function validateReport(draft: ReportDraft): Invalid | undefined {
  if (!draft.progress) return invalid('progress', '请填当日进度')
  if (!draft.plan) return invalid('plan', '请填明日计划')
  if (!draft.securityCheck) return invalid('securityCheck', '请填安全检查')
  return draft.receiversArr.length ? undefined : invalid('receivers', noReceiverText)
}

/**
 * Taking `oldImagesArr` out of the rest keeps the files themselves out of the record, which
 * carries just their joined ids.
 */
export const reportBody = (
  { oldImagesArr, receiversArr, ...texts }: ReportDraft,
  incidentId: string,
  state: ProgressRecord['state'],
): ProgressRecord => ({
  ...texts,
  fileIds: joinIds(oldImagesArr),
  receivers: joinIds(receiversArr),
  receiversArr,
  incidentId,
  state,
})

/** The chosen receivers in the order of the list, followed by those whose page isn't loaded. */
export function inListOrder(chosen: RecordReceiverRow[], listed: RecordReceiverRow[]) {
  const among = (rows: RecordReceiverRow[], { id }: RecordReceiverRow) =>
    rows.some((row) => is(row.id, id))
  // Rows found in both come from `listed`, so its data wins over the chosen copy. `isSelect` is
  // set on copies, and the rows passed in stay unchanged.
  return [
    ...listed.filter((row) => among(chosen, row)),
    ...chosen.filter((row) => !among(listed, row)),
  ].map((row) => ({ ...row, isSelect: true }))
}

/** The labelled texts of a report. The receivers, if given, come before the remarks. */
export const reportRowsOf = (report: ReportTexts, receivers?: string) =>
  [
    ['当日进度：', report.progress],
    ['明日计划：', report.plan],
    ['安全检查：', report.securityCheck],
    ['异常反馈：', report.abnormalFeedback],
    ['施工人数：', report.constructionPersonCount],
    receivers !== undefined && (['接收人：', receivers] as const),
    ['备注：', report.remarks],
    ['附件：', { slot: 'files' }],
  ] as const
