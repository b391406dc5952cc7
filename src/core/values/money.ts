import { toCount } from './index'

/** Yuan as a number or its text. An empty amount counts as 0. */
export type Amount = number | string

/**
 * Removes the floating-point noise from a computed amount, such as a price times a count. It keeps
 * up to ten decimals, and 15 significant digits, beyond which a large amount has only noise.
 */
export const roundMoney = (amount: number): number =>
  Number(Number(amount.toPrecision(15)).toFixed(10))

/** The sum of amounts, without floating-point noise: 0.1 and 0.2 give 0.3. */
export const sumMoney = (amounts: readonly Amount[]): number =>
  amounts.reduce<number>((sum, amount) => roundMoney(sum + toCount(amount)), 0)

/**
 * An amount as it is shown: as received or typed, unless it has more than six decimals. Those are
 * the floating-point noise of a computation. Amounts that are sent stay unrounded.
 */
export function shownAmount(amount: Amount | null = ''): Amount {
  const value = Number(amount)
  const isExact = Number.isNaN(value) || Number(value.toFixed(6)) === value
  return isExact ? (amount ?? '') : Number(value.toFixed(3))
}

/** Whether the whole text is a decimal number without a sign: "0", "12", "12.50". */
export const isDecimal = (text: Amount): boolean => /^\d+(\.\d+)?$/.test(String(text))

/** Whether the whole text is a decimal number above 0. "12,500" and "12元" are not. */
export const isPositiveDecimal = (text: Amount): boolean => isDecimal(text) && Number(text) > 0
