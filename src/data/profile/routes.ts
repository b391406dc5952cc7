import type { AddressReceiver, EngineerAddress, ProfileOption, WorkCard } from './records'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/my/info/auth': EditorQuery<'name'>
    'pages/module/my/info/nickname': EditorQuery<'nickname'>
    'pages/module/my/info/mobile': EditorQuery<'mobile'>
    'pages/module/my/info/email': EditorQuery<'email'>
    'pages/module/my/info/address': EditorQuery<'address'>
    'pages/module/my/info/erweima': EditorQuery<'name'>
    'pages/module/my/info/orderStatus': { id: JobStatusRouteParam }
    'pages/module/my/info/stand': { id: JobStatusRouteParam }
    'pages/module/my/info/modeTravel': { id: { goway: string } }
    /** The names of province, city and district; any of them may be empty. */
    'pages/module/my/info/selectCity': { id: { city: string[] } }
    'pages/module/mine/jieWeiXin': { nickname: string }
    /** `register` 1: the choice is handed back instead of saved. */
    'pages/module/my/productLine/productLine': { register?: 1 | 2 }
    'pages/module/mine/aboutus/addAndEditAddress': { id: AddressEditRouteParam }
    'pages/module/mine/aboutus/gongEditAddress': { id: AddressReceiver }
    'pages/module/mine/aboutus/gongPaiPageDetial': { param: { urlData: WorkCard } }
    'pages/module/mine/aboutus/dianziGongPai': { param: { urlData: WorkCard } }
    /** Both values are JSON strings, with their quotes. */
    'pages/module/my/inviteCode/shareInviteCode': { code: string; time: string }
  }
}

type EditorQuery<Field extends string> = { id: Record<'itCode' | Field, string> }

export interface JobStatusRouteParam {
  jobStatusList: ProfileOption[]
  jobStatusText: string
}

/** Asks for a new address, or is the address to edit. */
export type AddressEditRouteParam = { newFlag: 'myAddAddress' } | EngineerAddress
