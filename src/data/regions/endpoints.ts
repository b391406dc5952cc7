import { get, noLogin, sign, type Data, type NoFields } from '@/core/request/endpoint'
import type { AreaTreeNode, District } from './records'

export const getAreaTree = get<NoFields, Data<AreaTreeNode>>('getAreaTree')
/** The profile's city editor sends the sign key with it. */
export const getAreaTreeSigned = get<NoFields, Data<AreaTreeNode>>('getAreaTree', sign)
/** Provinces and cities only. */
export const getAreaTreeForSp = get<NoFields, Data<AreaTreeNode>>('getAreaTreeForSp', noLogin)
/** The districts of the city `tSpCityDict`. */
export const getSpCityRegionDictAll = get<{ tSpCityDict: string }, Data<District[]>>(
  'QW_API_getSpCityRegionDictAll',
  noLogin,
)
