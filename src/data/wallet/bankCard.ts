/*
 * Loads the signed-in user's bank cards, picks the bound one and prepares it for display, editing
 * and comparison. Server cards pass through `bankCardFormOf`, which reduces them to the form's six
 * fields, so that a card and a form can be compared directly. `validateBankCard` works on the form
 * alone and sends nothing.
 */
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { callApi } from '@/core/request'
import { signedInUser } from '@/core/session/user'
import { is, listOf } from '@/core/values'
import { isSame } from '@/core/values/plain'
import { spUserBankCard, type CardOwner } from './endpoints'
import type { BankCard, BankCardForm } from './records'

export function cardOwner(): CardOwner {
  return { userId: signedInUser().itCode }
}

/** Should several cards be marked as bound, the last one counts. */
export const boundCardOf = (cards: BankCard[]) => cards.findLast(({ status }) => is(status, 1))

/** Resolves to `undefined` after a failure, and without `card` when none is bound. */
export async function loadBoundCard(): Promise<{ card?: BankCard } | undefined> {
  const answer = await callApi(spUserBankCard, cardOwner())
  return answer && { card: boundCardOf(listOf(answer.data)) }
}

/** Whether the server's bound card has the values of the form. */
export async function isCardStored(form: BankCardForm): Promise<boolean> {
  // A failed request and a user without a bound card both end as `undefined` here, so `false`
  // doesn't prove that the card differs.
  const card = (await loadBoundCard())?.card
  // The conversion drops `id` and `status`, which a form never has and which would make the
  // comparison fail.
  return !!card && isSame(bankCardFormOf(card), form)
}

export const maskedCardNumber = (number = '') => `**** **** **** ${number.slice(-4)}`
export const maskedMobile = (mobile = '') =>
  mobile && `${mobile.slice(0, 3)}****${mobile.slice(-3)}`

/**
 * The defaults replace only missing or `undefined` fields; a `null` would stay.
 */
export function bankCardFormOf(card: Partial<BankCardForm> = {}): BankCardForm {
  const { openAccountName = '', bankCardNumber = '', bankName = '' } = card
  const { subBranchName = '', city = '', mobile = '' } = card
  return { openAccountName, bankCardNumber, bankName, subBranchName, city, mobile }
}

/**
 * Returns the message of the first failing check, in this order, or `undefined` for a valid form.
 */
export function validateBankCard(form: BankCardForm): string | undefined {
  if (!form.bankCardNumber) return '请填写银行卡号'
  if (!/^\d{16,19}$/.test(form.bankCardNumber)) return '银行卡 格式错误'
  if (!form.bankName) return '请填写开户银行'
  if (!form.subBranchName) return '请填写开户支行'
  if (!form.city) return '请选择开户城市'
  if (!form.mobile) return '请填写手机号'
  return isMobile(form.mobile) ? undefined : invalidMobileText
}
