import * as api from '@/data/incident/delivery/endpoints'
import { handle, page, Refusal } from '../../../api'
import { station } from '../../fees/orderFacts'
import { incidentOf } from '../records'

const districts = '浦东 闵行 静安 黄浦 宝山 杨浦 嘉定 松江 长宁 普陀 青浦'.split(' ')
const stations = [
  { serviceStationName: station.name, veltraCode: station.code },
  ...districts.map((district, index) => ({
    serviceStationName: `上海${district}服务站`,
    veltraCode: String(31010501 + index * 100),
  })),
]

const names = '赵磊 孙倩 周斌 李建军 黄志强 许丽娜 曹阳'.split(' ')
/** Three engineers for each station. */
const engineersOf = (stationCode: string) => {
  const position = stations.findIndex(({ veltraCode }) => veltraCode === stationCode)
  return (position < 0 ? [] : [0, 1, 2]).map((index) => ({
    username: names[(position + index) % names.length] ?? '',
    code: `E${stationCode.slice(-4)}${index + 1}`,
  }))
}

const freePersons = ['马俊杰', '冯晓东', '邓海燕', '彭凯'].map((username, index) => ({
  username,
  code: `SP2600${index + 1}`,
}))

const matching = <Row extends Record<string, string>>(rows: Row[], search: string) =>
  rows.filter((row) => Object.values(row).some((text) => text.includes(search)))

/** The delivery record of an order, and the lists that its pickers offer. */
export const deliveryRoutes = [
  handle(api.incDeliveryAdd, (call) => ({ data: incidentOf(call).delivery?.record ?? null })),

  handle(api.incDeliverySave, (call) => {
    const { delivery, state, id: incidentId } = incidentOf(call)
    if (!delivery || state !== 'live') throw new Refusal('交付信息不能修改')
    const { fields } = call
    if (fields.id !== (delivery.record?.id ?? ''))
      throw new Refusal('交付信息已更新，请刷新后再操作')
    if (!['1', '2', '3', '4'].includes(fields.resourceType)) throw new Refusal('资源类型不正确')
    delivery.record = { ...fields, id: `jf-${incidentId}` }
    return { data: delivery.record.id }
  }),

  handle(api.listServiceStation, (call) => page(call, matching(stations, call.fields.search))),
  handle(api.listEngineer, (call) =>
    page(call, matching(engineersOf(call.fields.serviceStationNo), call.fields.search)),
  ),
  handle(api.listSpUser, (call) => page(call, matching(freePersons, call.fields.search))),
]
