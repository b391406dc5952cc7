/*
 * Answers the equipment request of an order with a device list and the flags sent along with it.
 * No device is stored: devicesOf derives the rows from the order's service texts through the
 * catalogue, so an unchanged order gives the same rows each time. The flags start from a fixed set
 * and are then adjusted by the project's type and secrecy.
 */
import { getEquipment } from '@/data/incident/onSite/endpoints'
import type { EquipmentDisplayConfig, EquipmentRow } from '@/data/incident/onSite/equipment'
import { handle, type Sent } from '../../../api'
import { incidentOf, type Incident } from '../records'

/** Each row: the keywords in a service text, then the device's name, model, class and size. */
const catalogue: [RegExp, string, string, string, string][] = [
  [/柜员机/, '存取款一体机', 'CRS-820', '自助设备', '680×1050×1620 mm'],
  [/查询机|报到机|挂号机/, '自助服务终端', 'KS-215T', '自助设备', '520×480×1650 mm'],
  [/复印机|一体机/, '彩色数码复合机', 'MC-3560', '办公设备', '615×685×780 mm'],
  [/打印/, '激光打印机', 'LP-4200DN', '办公设备', '420×390×260 mm'],
  [/服务器|存储/, '机架式服务器', 'RS-2280', '机房设备', '2U'],
  [/交换机|网络|布线/, '以太网交换机', 'SW-5748', '网络设备', '1U'],
  [/收银/, '双屏收银机', 'POS-156D', '门店设备', '15.6 英寸'],
  [/监控/, '网络摄像机', 'IPC-400', '门店设备', ''],
  [/台式机|电脑|工作站|显示器/, '商用台式机', 'DT-730', '办公设备', '23.8 英寸'],
]

const basicFlags: EquipmentDisplayConfig = {
  equNameState: 1,
  isWarrantyState: '1',
  equNumberState: 1,
  equSnState: 1,
  equTypeState: 1,
  equBelongSupplyState: '1',
  serviceMethodState: 1,
}

export const equipmentRoutes = [
  handle(getEquipment, (call) => {
    const incident = incidentOf(call)
    const { type, secrecy } = incident.project
    const installs = type === 'engineering' ? 1 : 0
    // Projects with confidential devices hide the serial numbers.
    const flags = { equSizeState: installs, typeState: installs, equSnState: secrecy ? 0 : 1 }
    // Later spreads win, so secrecy turns equSnState from 1 in basicFlags to 0.
    return { list: devicesOf(incident), config: { ...basicFlags, ...flags, remarksState: 1 } }
  }),
]

/**
 * A text takes the first catalogue row whose pattern matches, so row order decides between several
 * matches. A text without a match adds no device.
 */
function devicesOf({ id, service, serial, project, confidential }: Incident): Sent<EquipmentRow>[] {
  const named = service.flatMap((text) => {
    const device = catalogue.find(([words]) => words.test(text))
    return device ? [device] : []
  })
  // The Set drops repeats because find returns the same row array for the same match. With id
  // 30150, indexes 0 and 1 leave remainders 2 and 3 (保内), while index 2 would leave 0 (保外).
  return [...new Set(named)].map(([, name, code, classify, size], index) => ({
    name,
    code,
    isWarranty: (Number(id) + index) % 4 ? '保内' : '保外',
    quantity: confidential || 1,
    sn: (index === 0 && serial) || `${code.replace('-', '')}${id}`,
    type: name,
    manufacturer: '华辰信息设备',
    size: size || null,
    serviceMode: project.type === 'engineering' ? '上门安装' : '上门维修',
    classify,
    remarks: confidential ? '保密设备' : null,
  }))
}
