/*
 * Pins down the wallet's rules on plain data: which earnings may be withdrawn together, what a
 * withdrawal sends, and when real-name and bank-card forms are accepted. The validation tests
 * start from a complete record and spoil a field or two, so the expected message can be traced to
 * that change. Codes appear as numbers and as strings, since the rules must treat both alike.
 */
import { expect, it } from 'vitest'
import { validateBankCard, bankCardFormOf, boundCardOf, maskedMobile } from './bankCard'
import { holderNameOf, idPhotoOf, isReadOnly, validateRealName } from './realName'
import type { Earning, SpUser } from './records'
import { canSelect, withdrawalOf } from './withdrawal'

const row = (given: Partial<Earning>): Earning => ({
  id: 'a',
  projectName: '',
  incidentCode: '',
  isWithdrawal: 1,
  businessType: 0,
  ...given,
})

it.each([
  [0, {}, [], true],
  [0, { isWithdrawal: '1', businessType: '0' }, [row({})], true],
  [0, { businessType: 1 }, [row({})], false],
  [0, { businessType: '' }, [row({})], false],
  [0, { isWithdrawal: '' }, [], false],
  [1, { isWithdrawal: '', businessType: 1 }, [row({})], true],
] as const)('kind %s: %j may join %j: %s', (kind, given, selected, expected) => {
  expect(canSelect(kind, row(given), selected)).toBe(expected)
})

// Plain addition of 0.1 and 0.2 gives 0.30000000000000004, and with the string "0.2" it would
// concatenate. The ids keep their trailing comma, and the kind decides whether `businessType` or
// `tc` is sent.
it.each([
  [0, 'commission', { spIncidentIds: 'a,b,', businessType: 0 }],
  [1, 'commissionAmount', { spIncidentIds: 'a,b,', tc: 1 }],
] as const)('sums a withdrawal of kind %s without rounding noise', (kind, amount, fields) => {
  const rows = [row({ [amount]: 0.1 }), row({ id: 'b', [amount]: '0.2' })]
  const question = '当前一共2个工单,总计0.3元,确认提现吗？'
  expect(withdrawalOf(kind, rows)).toEqual({ question, fields })
})

/**
 * `icard` can be any text because only its presence is checked.
 */
const realName = {
  username: '孙浩然',
  icard: 'any',
  mobile: '13800012201',
  sex: 1,
  idCardJust: 'f1',
  idCardBack: 'f2',
  signature: '',
}

// The first failing check wins: a missing name hides a missing ID number, and a missing photo is
// reported before the missing signature.
it.each([
  [{}, false, undefined],
  [{ username: '', icard: '' }, false, '姓名不能为空'],
  [{ icard: '' }, false, '身份证不能为空'],
  [{ mobile: '' }, false, '手机号不能为空'],
  [{ mobile: '12800012201' }, false, '手机号码有误，请重填'],
  [{ idCardJust: '' }, true, '头像面 图片不符合,重新上传'],
  [{ idCardBack: '' }, true, '国徽面 图片不符合,重新上传'],
  [{}, true, '签名不能为空'],
])('real name %j, signature required %s: %s', (changes, needsSignature, expected) => {
  expect(validateRealName({ ...realName, ...changes }, needsSignature)).toBe(expected)
})

// State 2, a failed verification, is the one that can be edited again while the holder's name is
// already filled in.
it.each([
  ['', false, ''],
  [0, false, ''],
  ['1', true, '孙浩然'],
  [2, false, '孙浩然'],
  [3, true, '孙浩然'],
])('verification state %j: read-only %s, holder "%s"', (isCertification, readOnly, holder) => {
  const spUser = { ...realName, isCertification } as SpUser
  expect([isReadOnly(spUser), holderNameOf(spUser)]).toEqual([readOnly, holder])
})

// The id alone decides; the URL given here is not empty and still yields no photo.
it('treats the placeholder of an unset file id as no photo', () => {
  expect(idPhotoOf('undefined', 'https://example.com/undefined')).toEqual([])
})

const card = bankCardFormOf({
  bankCardNumber: '6222021001000001',
  bankName: '江南银行',
  subBranchName: '徐汇支行',
  city: '上海',
  mobile: '13800012201',
})

// 16 and 19 digits are the accepted limits, 15 and 20 fall just outside. The number with a space
// has a permitted length of 17 but fails because only digits match.
it.each([
  [{}, undefined],
  [{ bankCardNumber: '1'.repeat(19) }, undefined],
  [{ bankCardNumber: '' }, '请填写银行卡号'],
  [{ bankCardNumber: '1'.repeat(15) }, '银行卡 格式错误'],
  [{ bankCardNumber: '1'.repeat(20) }, '银行卡 格式错误'],
  [{ bankCardNumber: '62220210 01000001' }, '银行卡 格式错误'],
  [{ bankName: '' }, '请填写开户银行'],
  [{ subBranchName: '' }, '请填写开户支行'],
  [{ city: '' }, '请选择开户城市'],
  [{ mobile: '' }, '请填写手机号'],
  [{ mobile: '1380001220' }, '手机号码有误，请重填'],
])('validates the bank card %j: %s', (changes, expected) => {
  expect(validateBankCard({ ...card, ...changes })).toBe(expected)
})

// c0 and c1 are both marked as bound, so c1 wins over the first match, and the unbound c2 is
// passed over.
it('shows the last bound card, with its mobile number masked', () => {
  const cards = ['1', '1', '0'].map((status, index) => ({ ...card, id: `c${index}`, status }))
  expect(boundCardOf(cards)?.id).toBe('c1')
  expect([maskedMobile(card.mobile), maskedMobile('')]).toEqual(['138****201', ''])
})
