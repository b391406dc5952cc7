import { is, isOn, joinIds, listOf, type OrEmpty, type Received } from '@/core/values'
import type { ServiceAreaInfo, ServiceAreaNode } from './records'

export type AreaNode = Received<ServiceAreaNode>

export interface AreaCity {
  province: AreaNode
  city: AreaNode
}
export interface AreaDistrict extends AreaCity {
  id: string
  text: string
  checked: boolean
}

const citiesOf = (tree: OrEmpty<AreaNode[]>): AreaCity[] =>
  listOf(tree).flatMap((province) => listOf(province.children).map((city) => ({ province, city })))

/** All districts in tree order, each with its province and city. */
export const districtsOf = (tree: OrEmpty<AreaNode[]>): AreaDistrict[] =>
  citiesOf(tree).flatMap((place) =>
    listOf(place.city.children).map(({ id, text, checked }) => ({
      ...place,
      id,
      text,
      checked: isOn(checked),
    })),
  )

/** The engineer's service area, derived from the checked nodes of an area tree. */
export function serviceAreaOf(tree: OrEmpty<AreaNode[]>) {
  const districts = districtsOf(tree).filter(({ checked }) => checked)
  const isMarked = districts.length > 0 || listOf(tree).some(({ checked }) => checked)
  return {
    districts,
    /** The city in which the engineer takes orders; once set, the receiving form can't change it. */
    place: districts[0] ?? citiesOf(tree).findLast(({ city }) => city.checked),
    /** The text of the header. */
    homeQuData: [...new Set(districts.map(({ city }) => city.text))].join() || '服务区域',
    /** `undefined` when nothing is marked: the cached value then stays. */
    baoMingAreaId: isMarked ? joinIds(districts) : undefined,
  }
}

/** A new service-provider engineer can't use the app until the receiving information is approved. */
export const awaitsApproval = ({ isNewSpUser, isApproved }: ServiceAreaInfo): boolean =>
  is(isNewSpUser, 1) && !is(isApproved, 1)

export function reviewStateOf(info: ServiceAreaInfo): 'incomplete' | 'submitted' | 'rejected' {
  if (is(info.isApproved, 2)) return 'rejected'
  return is(info.isSpInformationComplete, 1) ? 'submitted' : 'incomplete'
}

export interface ReceivingFields {
  actualCity: string
  areaIds: string
  brandId: string
  email: string
}

export function validateReceiving(fields: ReceivingFields): string | undefined {
  if (!fields.actualCity) return '请选择所在城市'
  if (!fields.areaIds) return '请选择接单范围'
  if (!fields.brandId) return '请选择服务技能'
  return fields.email ? undefined : '请填写邮箱'
}
