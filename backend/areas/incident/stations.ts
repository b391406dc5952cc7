import type { AreaTreeNode } from '@/data/regions/records'
import { provinces } from '../regions/regions'
import type { Person } from './people'
import type { Incident } from './records'

export interface Station {
  id: string
  code: string
  name: string
  cityId: string
  /** The user names of its engineers. */
  engineers: string[]
  /** A station of freelancers, who settle their orders themselves. */
  isSp?: boolean
}

/** The engineers of the stations other than 徐汇. */
export const stationEngineers: Person[] = [
  'fieldtech 胡军',
  'tanglei 唐磊',
  'fangyi 方毅',
  'luohao 罗浩',
  'caoyang 曹阳',
  'jiangtao 江涛',
  'weidong 魏东',
  'duqiang 杜强',
  'liangwei 梁伟',
  'yeqing 叶青',
  'xiongfei 熊飞',
].map((entry, index) => {
  const [username = '', name = ''] = entry.split(' ')
  return { username, name, mobile: String(13800010041 + index) }
})

const station = (id: string, name: string, cityId: string, ...engineers: string[]): Station => ({
  id,
  code: `ZD0${id}`,
  name,
  cityId,
  engineers,
})

const xuhui = station(
  '101',
  '上海徐汇服务站',
  '310100',
  'engineer',
  'zhaolei',
  'sunqian',
  'zhoubin',
)

export const stations: Station[] = [
  xuhui,
  station('102', '上海浦东服务站', '310100', 'fieldtech', 'tanglei'),
  { ...station('109', '上海自由人站', '310100', 'provider', 'fangyi'), isSp: true },
  station('201', '杭州西湖服务站', '330100', 'luohao'),
  station('202', '南京鼓楼服务站', '320100', 'caoyang'),
  station('301', '北京朝阳服务站', '110100', 'jiangtao', 'weidong'),
  { ...station('309', '北京自由人站', '110100', 'duqiang'), isSp: true },
  station('401', '广州天河服务站', '440100', 'liangwei'),
  station('402', '深圳南山服务站', '440300', 'yeqing'),
  station('501', '成都武侯服务站', '510100', 'xiongfei'),
]

type Place = Partial<Record<'province' | 'city' | 'district', AreaTreeNode>>

/** The province, city and district that the customer's address names. */
export function placeOf({ customer: { address } }: Incident): Place {
  const named = (nodes: AreaTreeNode[] = []) => nodes.find(({ text }) => address.includes(text))
  const province = provinces.find(({ text }) => address.startsWith(text))
  const city = named(province?.children)
  return { province, city, district: named(city?.children) }
}

/** The station of the order's engineer; without one, the first station of the customer's city. */
export const stationOf = (incident: Incident): Station =>
  stations.find(({ engineers }) => engineers.includes(incident.engineer || incident.handler)) ??
  stations.find(({ cityId }) => cityId === placeOf(incident).city?.id) ??
  xuhui
