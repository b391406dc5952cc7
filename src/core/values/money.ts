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
 * An amount as it is shown: as received, but with at most three decimals, since more of them are
 * floating-point noise. Amounts that are sent stay unrounded.
 */
export function shownAmount(amount: Amount | null = ''): Amount {
  const rounded = Number(Number(amount).toFixed(3))
  return Number.isNaN(rounded) || rounded === Number(amount) ? (amount ?? '') : rounded
}

/** Whether the whole text is a decimal number without a sign: "0", "12", "12.50". */
export const isDecimal = (text: Amount): boolean => /^\d+(\.\d+)?$/.test(String(text))

/** Whether the whole text is a decimal number above 0. "12,500" and "12元" are not. */
export const isPositiveDecimal = (text: Amount): boolean => isDecimal(text) && Number(text) > 0
