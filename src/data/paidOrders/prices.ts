import { isDecimal, roundMoney, sumMoney } from '@/core/values/money'
import { toCount } from '@/core/values'
import type { BwOrderItem, CatalogueRow, Prices, ProductType } from './records'

export const withCount = (line: BwOrderItem, productCount: number): BwOrderItem => ({
  ...line,
  productCount,
  productTotalPrice: roundMoney(toCount(line.productSalePrice) * productCount),
})

export function lineOf(row: CatalogueRow, productType: ProductType, count: number): BwOrderItem {
  const line = {
    productId: row.id,
    productName: row.partName || row.itemName || '',
    productCode: row.partCode || row.itemCode || '',
    productSalePrice: row.salePrice,
    productCount: 0,
    productTotalPrice: 0,
    productType,
  }
  return withCount(line, count)
}

export const subtotalOf = (lines: readonly Pick<BwOrderItem, 'productTotalPrice'>[]): number =>
  sumMoney(lines.map(({ productTotalPrice }) => productTotalPrice))

/** The amount of a typed discount; `undefined` if it is negative or no number. */
function readDiscount(typed: string): number | undefined {
  return /^\+?\d*\.?\d*$/.test(typed) && !Number.isNaN(Number(typed)) ? Number(typed) : undefined
}

export const isDiscountTooHigh = (typed: string, subtotal: number): boolean =>
  (readDiscount(typed) ?? 0) >= subtotal

/**
 * The corrected discount after its field loses focus, and the message that explains the correction.
 */
export function settleDiscount(typed: string): { discount: string; notice?: string } {
  const amount = readDiscount(typed)
  if (amount === undefined) return { discount: '0', notice: '折扣金额格式不正确！' }
  if (!typed) return { discount: '0' }
  if (isDecimal(typed.replace('+', '')) && !/\.\d{3}/.test(typed)) return { discount: typed }
  const discount = (Math.round(roundMoney(amount * 100)) / 100).toFixed(2)
  return { discount, notice: '折扣金额只能保留小数点后两位' }
}

/** A discount that is invalid, or not below the total, counts as 0. */
export function pricesOf(lines: readonly BwOrderItem[], typedDiscount: string) {
  const totalPrice = subtotalOf(lines)
  const amount = readDiscount(typedDiscount) ?? 0
  const discount = amount < totalPrice ? amount : 0
  return { totalPrice, discount, presentPrice: roundMoney(totalPrice - discount) } satisfies Prices
}
