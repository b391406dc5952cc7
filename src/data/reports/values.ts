import { toCount, type ServerCode } from '@/core/values'
import { shownAmount } from '@/core/values/money'

/** The number in a text such as "12.5万", "37.6%" or "超目标3万". "-" and "" are 0. */
export const readNumber = (text?: ServerCode): number =>
  toCount(/-?\d*\.?\d+(e-?\d+)?/i.exec(String(text ?? '').replaceAll(',', ''))?.[0])

/** At most two decimals, without trailing zeros. */
export const twoDecimals = (value: number): number => Number(value.toFixed(2))

/** A name followed by the person in charge, if there is one. */
export const withDirector = (name = '', director = ''): string =>
  director ? `${name}【${director}】` : name

export const yuanText = (amount?: ServerCode): string => `￥${shownAmount(amount) || 0}`
