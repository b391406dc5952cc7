import { shownAmount, sumMoney } from '@/core/values/money'
import { is, type ServerCode } from '@/core/values'
import type { WithdrawalFields } from './endpoints'
import type { Earning, EarningKind } from './records'

export const stageNames = ['待确认', '待提现', '提现中', '已提现'] as const

const businessLines: Partial<Record<ServerCode, string>> = { 0: '青桐澄川', 1: '青梧云修' }
export const businessLineName = (businessType: ServerCode = '') => businessLines[businessType] ?? ''

const statusNames: Partial<Record<ServerCode, string>> = { 1: '申请中', 2: '驳回', 3: '打款中' }
export const withdrawalStatusName = (status: ServerCode = '') => statusNames[status] ?? ''

export const amountOf = (kind: EarningKind, row: Earning) =>
  (kind === 1 ? row.commissionAmount : row.commission) ?? ''

export type Selectable = Earning & { isSelect: boolean }

/** Whether a commission is of another business line than those that are selected. */
export function isOtherLine(kind: EarningKind, row: Earning, [first]: readonly Earning[]): boolean {
  return kind === 0 && !!first && !is(row.businessType, first.businessType ?? '')
}

/** Whether a row may join the selected ones. Any incentive may. */
export const canSelect = (kind: EarningKind, row: Earning, selected: readonly Earning[]): boolean =>
  kind === 1 || (is(row.isWithdrawal, 1) && !isOtherLine(kind, row, selected))

/** The question and the request of one withdrawal, made from the same rows so that they agree. */
export function withdrawalOf(kind: EarningKind, rows: readonly Earning[]) {
  const sum = sumMoney(rows.map((row) => amountOf(kind, row)))
  const fields: WithdrawalFields = {
    spIncidentIds: rows.map(({ id }) => `${id},`).join(''),
    ...(kind === 1 ? { tc: 1 } : { businessType: rows[0]?.businessType }),
  }
  return { question: `当前一共${rows.length}个工单,总计${shownAmount(sum)}元,确认提现吗？`, fields }
}
