/*
 * Checks the fee form from prefill to request: resubmissionOffer fills an entry, validateFeeEntry
 * names the first fault in it, and feeFieldsOf turns it into the fields to send. The last table
 * covers the reviewer's decision, which has its own rules.
 */
import { describe, expect, it } from 'vitest'
import {
  validateFeeDecision,
  validateFeeEntry,
  feeFieldsOf,
  resubmissionOffer,
  type FeeEntry,
} from './feeForm'

const filled: FeeEntry = {
  type: [{ value: 1, name: '搬运费' }],
  amount: '12',
  reason: '无电梯',
  files: [],
  approver: [{ value: 'coordinator', name: '林晓燕' }],
}

describe('a fee application', () => {
  // Number('') is 0 and counts as missing, while '12,500' gives NaN, which slips past the <= 0
  // test and fails as malformed. '1e3' is 1000 to Number, so only the decimal check stops it.
  it.each([
    ['', '请输入申请金额'],
    ['0', '请输入申请金额'],
    ['0.00', '请输入申请金额'],
    ['-5', '请输入申请金额'],
    ['.', '请输入正确金额数'],
    ['12,500', '请输入正确金额数'],
    ['12元', '请输入正确金额数'],
    ['1e3', '请输入正确金额数'],
    ['1.2.3', '请输入正确金额数'],
    ['12.50', 12.5],
    [' 8 ', 8],
  ])('with the amount "%s" gives %s', (amount, expected) => {
    // A message wins over the amount, so one table covers refused and accepted input.
    const entry = { ...filled, amount }
    expect(validateFeeEntry(entry)?.message ?? feeFieldsOf(entry).applyAmount).toBe(expected)
  })

  it.each<[Partial<FeeEntry>, string]>([
    [{ type: [], amount: '', reason: '', approver: [] }, '请选择申请类型'],
    [{ amount: '', reason: '', approver: [] }, '请输入申请金额'],
    [{ reason: '', approver: [] }, '请输入申请原因'],
    [{ approver: [] }, '请选择审批人'],
  ])('names the first missing field: %j', (missing, message) => {
    expect(validateFeeEntry({ ...filled, ...missing })?.message).toBe(message)
  })
})

describe('a refused fee', () => {
  const refused = { applyType: 2, applyAmount: 68, reason: '高速', approvalPerson: 'lin' }

  it('finds its type whether the code is a number or a text', () => {
    const type = { value: '2', name: '通行', applyTypeName: '通行费', remarks: '凭发票' }
    const { prefill } = resubmissionOffer({
      historySpecialCostApply: refused,
      applyTypeList: [{ ...type, type: 'subsidy_type' }],
    })
    expect(prefill.type).toEqual([{ value: 2, name: '通行费', remarks: '凭发票' }])
  })

  it('keeps a type and an approver that are no longer offered', () => {
    // Neither list offers the refused values, so the codes come from the application itself and
    // the names stay empty. Without those codes the entry would fail validation.
    const { prefill } = resubmissionOffer({ historySpecialCostApply: refused, userList: '' })
    expect(validateFeeEntry(prefill)).toBeUndefined()
    expect(feeFieldsOf(prefill)).toMatchObject({ applyType: 2, approvePerson: 'lin' })
  })

  it('starts empty when the answer lacks the application', () => {
    // The empty string becomes undefined, and a missing code then gives an empty list instead of a
    // blank choice.
    const { prefill } = resubmissionOffer({ historySpecialCostApply: '' })
    expect(prefill).toEqual({ type: [], amount: '', reason: '', files: [], approver: [] })
  })
})

// The amount is checked before the opinion, and 0 passes here although an application for 0 is
// refused.
it.each([
  ['', '', '请输入确认金额'],
  ['abc', '同意', '请输入正确金额数'],
  ['200', '', '请输入审批意见'],
  ['0', '不予报销', undefined],
])('checks the decision with the amount "%s" and the opinion "%s"', (amount, opinion, message) => {
  expect(validateFeeDecision(amount, opinion)?.message).toBe(message)
})
