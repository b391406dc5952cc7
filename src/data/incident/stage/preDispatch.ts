import { isIdNumber } from '@/core/values/idCard'
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { is } from '@/core/values'
import type { EngineerAddress } from '../../profile/records'
import type { AdvanceAllocation, IncidentDetail, OrderId } from '../order/incidentDetail'

/** A person who may enter the customer's site. */
export interface EntryCertificate {
  engineerName: string
  engineerMobile: string
  engineerIdcard: string
}

/** The three fields of a received certificate, as texts; blank without one. */
export const personOf = (certificate?: Partial<EntryCertificate>): EntryCertificate => ({
  engineerName: certificate?.engineerName ?? '',
  engineerMobile: String(certificate?.engineerMobile ?? ''),
  engineerIdcard: certificate?.engineerIdcard ?? '',
})

export const isConfirmed = ({ incAdvanceAllocationVo: allocation }: IncidentDetail): boolean =>
  is(allocation && allocation.status, 2)

/** What the engineer gives with the confirmation of a pre-dispatch. */
export interface ConfirmationDraft extends EntryCertificate {
  /** Where the parts are sent. */
  address?: EngineerAddress
}

export const regionTextOf = (
  address?: Partial<Pick<EngineerAddress, 'provinceName' | 'cityName' | 'countyName'>>,
): string => [address?.provinceName, address?.cityName, address?.countyName].join('')

export function validateConfirmation(
  allocation: AdvanceAllocation,
  { engineerName, engineerMobile, engineerIdcard, address }: ConfirmationDraft,
): string | undefined {
  if (is(allocation.provideProveState, 1)) {
    if (!engineerName) return '请填写姓名'
    if (!engineerMobile) return '请填写手机号'
    if (!isMobile(engineerMobile)) return invalidMobileText
    if (!engineerIdcard) return '请填写身份证号'
    if (!isIdNumber(engineerIdcard)) return '身份证号有误，请重填'
  }
  if (is(allocation.providePartsState, 1)) {
    if (!address?.engineerName) return '请填写收件人姓名'
    if (!address.mobile) return '请填写收件人手机号'
    if (!isMobile(address.mobile)) return '收件手机号有误，请重填'
    if (!regionTextOf(address)) return '请选择所在地区'
    if (!address.address) return '请填写详细地址'
  }
  return undefined
}

export interface ConfirmationRecord extends OrderId, EntryCertificate {
  consignee: string
  consigneeMobile: string
  /** Region ids. */
  province: string
  city: string
  county: string
  receiveAddress: string
  engineerAddressId?: string
}

export function confirmationBody(
  incidentId: string,
  allocation: AdvanceAllocation,
  { address, ...certificate }: ConfirmationDraft,
): ConfirmationRecord {
  return {
    incidentId,
    ...certificate,
    consignee: address?.engineerName ?? '',
    consigneeMobile: address?.mobile ?? '',
    province: address?.provinceId ?? '',
    city: address?.cityId ?? '',
    county: address?.countyId ?? '',
    receiveAddress: address?.address ?? '',
    ...(is(allocation.providePartsState, 1) && { engineerAddressId: address?.id ?? '' }),
  }
}
