/*
 * Checks an address form field by field and returns the message of the first failure, or undefined
 * when the form can be sent.
 */
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import type { Place } from '../regions/records'

/** What the user enters on the address form. */
export interface AddressInput {
  mobile: string
  region: Place[]
  address: string
  isDefault: boolean
}

export function validateAddress({ mobile, region, address }: AddressInput): string | undefined {
  if (!mobile) return '请填写手机号'
  // An empty number has already returned its own message.
  if (!isMobile(mobile)) return invalidMobileText
  if (!region.length) return '请选择所在地区'
  if (!address) return '请填写详细地址'
  return undefined
}
