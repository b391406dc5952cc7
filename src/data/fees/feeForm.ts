import { provesAdded } from '@/core/request/write'
import { invalid, type Invalid } from '@/core/values/invalid'
import { isDecimal, isPositiveDecimal } from '@/core/values/money'
import { is, joinIds, listOf, personText, type ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'
import type { FeeFields, RefusedFee, SpecialCostFormConfig, SpecialCostRecord } from './records'

/** A fee type or an approver. A prefilled one that is no longer offered has no name. */
export interface FeeChoice {
  value: ServerCode
  name: string
  /** The explanation of a fee type. */
  remarks?: string
}

/** What the engineer enters on a fee form. `type` and `approver` hold at most one choice. */
export interface FeeEntry {
  type: FeeChoice[]
  amount: string
  reason: string
  files: SysFile[]
  approver: FeeChoice[]
}

/** What a fee form offers, and what it starts with. */
export interface FeeOffer {
  types: FeeChoice[]
  approvers: FeeChoice[]
  prefill: FeeEntry
  warning?: string
}

export const feeNotices = { approved: '当前审核通过！', recorded: '当前单据特殊费用申请成功！' }

export const blankEntry = (): FeeEntry => ({
  type: [],
  amount: '',
  reason: '',
  files: [],
  approver: [],
})

const chosen = (value: ServerCode = '', name = '', remarks?: string): FeeChoice[] =>
  value === '' ? [] : [{ value, name, remarks }]

const choicesOf = (config: SpecialCostFormConfig) => ({
  types: listOf(config.types),
  approvers: listOf(config.approvalPerson).map(({ id, userNameCn }) => ({
    value: id,
    name: personText(userNameCn, id),
  })),
})

export const lacksApprovers = (config: SpecialCostFormConfig): boolean =>
  is(config.isAreaApproval, 1) && !listOf(config.approvalPerson).length

/** The direct request keeps nulls, hence the `??`. */
export const downstreamOffer = (config: SpecialCostFormConfig): FeeOffer => ({
  ...choicesOf(config),
  prefill: {
    ...blankEntry(),
    approver: chosen(config.defaultApproverId ?? '', config.defaultApproverName ?? ''),
  },
})

export const upstreamOffer = (config: SpecialCostFormConfig): FeeOffer => ({
  ...choicesOf(config),
  prefill: blankEntry(),
})

export function resubmissionOffer(answer: RefusedFee): FeeOffer {
  const refused = answer.historySpecialCostApply || undefined
  const types = listOf(answer.applyTypeList)
  const users = listOf(answer.userList)
  const type = types.find(({ value }) => is(refused?.applyType, value))
  const user = users.find(({ id }) => is(refused?.approvalPerson, id))
  return {
    types,
    approvers: users.map(({ id, userNameCn }) => ({ value: id, name: userNameCn })),
    warning: answer.warnMsg,
    prefill: {
      type: chosen(refused?.applyType, type?.applyTypeName, type?.remarks),
      amount: String(refused?.applyAmount ?? ''),
      reason: refused?.reason ?? '',
      files: listOf(answer.fileList),
      approver: chosen(refused?.approvalPerson, user?.userNameCn),
    },
  }
}

export function validateFeeEntry({
  type,
  amount,
  reason,
  approver,
}: FeeEntry): Invalid | undefined {
  if (!type.length) return invalid('type', '请选择申请类型')
  // An empty text counts as 0 here.
  if (Number(amount) <= 0) return invalid('amount', '请输入申请金额')
  if (!isPositiveDecimal(amount.trim())) return invalid('amount', '请输入正确金额数')
  if (!reason.trim()) return invalid('reason', '请输入申请原因')
  return approver.length ? undefined : invalid('approver', '请选择审批人')
}

export const feeFieldsOf = ({ type, amount, reason, approver, files }: FeeEntry): FeeFields => ({
  applyType: type[0]?.value ?? '',
  applyAmount: Number(amount),
  reason,
  approvePerson: String(approver[0]?.value ?? ''),
  applyFile: joinIds(files),
})

/** The status names that are not a refusal. */
export const feeStatus = { approved: '审批通过', waiting: '待审批' }

/** Whether an order's history shows, before and after a lost answer, that the entry was stored. */
export function provesApplied(
  { amount, reason }: FeeEntry,
  before: SpecialCostRecord[] | undefined,
  after: SpecialCostRecord[] | undefined,
  statusNames = Object.values(feeStatus),
): boolean | undefined {
  return provesAdded(
    before,
    after,
    (fee) =>
      Number(fee.applyAmount) === Number(amount) &&
      fee.reason === reason &&
      statusNames.includes(fee.approvalStatusName),
  )
}

/** Whether the history shows the application under review with this decision. */
export function provesDecided(
  { applyDate, applyAmount }: Pick<SpecialCostRecord, 'applyDate' | 'applyAmount'>,
  isAgreed: boolean,
  history: SpecialCostRecord[],
): boolean {
  const rows = history.filter(
    (fee) => fee.applyDate === applyDate && Number(fee.applyAmount) === Number(applyAmount),
  )
  return (
    rows.length > 0 &&
    rows.every(
      ({ approvalStatusName: name }) =>
        name && name !== feeStatus.waiting && (name === feeStatus.approved) === isAgreed,
    )
  )
}

/** The validation message of a fee decision. A confirmed amount of 0 is valid. */
export function validateFeeDecision(amount: string, opinion: string): Invalid | undefined {
  if (!amount.trim()) return invalid('amount', '请输入确认金额')
  if (!isDecimal(amount.trim())) return invalid('amount', '请输入正确金额数')
  return opinion.trim() ? undefined : invalid('opinion', '请输入审批意见')
}
