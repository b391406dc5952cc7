import { cigApi } from '@/core/api'
import { $http } from '@/core/http'
import type { ServerCode } from '@/core/values'
import type { ProtocolItem } from './records'

/** The agreements of the sign-in pages, and the name of the back end's version. */
export const getYsProtocolList = () =>
  $http.post<{ protocolList: ProtocolItem[]; appVersionName: string }>(cigApi.getYsProtocolList)

/** Whether new users register through the partner platform (1) instead of our own form. */
export const isHuichengjie = () =>
  $http.post<{ data: ServerCode }>(cigApi.isHuichengjie, {}, { loading: true })
