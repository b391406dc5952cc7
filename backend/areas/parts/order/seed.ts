/*
 * Seeds the account `orderparts` with its own orders, part lines, faulty-part registrations,
 * pre-positioned units and shipping addresses. It builds on orders already in the world, whose
 * customers it reuses. Order matters inside: `world.orderParts` has to exist before anything is
 * registered, and the loops over the incidents have to follow the lines they look for.
 */
import { hoursAgo } from '../../../time'
import type { World } from '../../../world'
import { account } from '../../account/accounts'
import type { Incident } from '../../incident/records'
import { order } from '../../incident/seed'
import { stationOf } from '../../incident/stations'
import { materials, type Material } from '../catalogue'
import { addLine, type PartLine } from '../lines'

/** The account `orderparts` has one order for each parts mode, and a direct shipment. */
export function seedOrderParts(world: World): void {
  const username = 'orderparts'
  const mobile = '13800010017'
  world.accounts.list.push(account({ username, name: '马文斌', mobile }))
  world.orderParts = { registrations: [], prePositioned: [], addresses: new Map() }

  // Turns a short number into an order id, so 3 becomes "30003".
  const find = (number: number) => world.incidents.find(String(30000 + number))
  /** `like` is the number of an order of the same customer. */
  function add(
    number: number,
    project: Parameters<typeof order>[1],
    like: number,
    service: string,
    step: number,
  ) {
    const incident = order(number, project, find(like).customer, service, {
      engineer: username,
      handler: username,
      step,
      hoursOld: 26,
      visit: [0, '10:00'],
    })
    world.incidents.list.push(incident)
    return incident
  }
  // A line that was applied for 24 hours ago and received 5 hours ago, both within the 26 hours
  // that the order exists. The logistics number reuses the digits of the barcode: "SN270101" gives
  // "SF1402270101".
  const received = (barcode: string): Partial<PartLine> => ({
    barcode,
    applied: hoursAgo(24),
    delivery: { logisticsId: '1', logisticsNo: `SF1402${barcode.slice(2)}`, mobile },
    received: hoursAgo(5),
  })
  // Ids count up from "5001" by the length of the list, which stays unique here because seeding
  // only appends. Without a line, the barcode is empty and the registration dates from two hours
  // ago.
  function register(incident: Incident, { code, name }: Material, line?: PartLine) {
    const { registrations } = world.orderParts
    registrations.push({
      id: String(5001 + registrations.length),
      incidentId: incident.id,
      code,
      name,
      barcode: line?.use?.returnBarcode ?? '',
      remarks: '',
      user: world.accounts.find(incident.engineer)?.name ?? '',
      created: line?.applied ?? hoursAgo(2),
      line,
    })
  }

  const storage = add(220, 'network', 3, '存储阵列硬盘与风扇告警', 1)
  addLine(storage, 1, materials.fan, received('SN270101'))
  addLine(add(224, 'network', 3, '备份存储硬盘故障', 1), 1, materials.largeDisk, {
    ...received('SN270104'),
    direct: true,
    received: undefined,
  })
  // Covers the station parts of the orders seeded earlier as well as the two added above. Running
  // it before those lines exist would leave them without a registration.
  for (const incident of world.incidents.list) {
    for (const line of incident.partLines) {
      if (line.kind === 1) register(incident, line.material, line)
    }
  }
  // This registration has no line, so a good part can still be applied for and the registration
  // can be deleted.
  register(storage, materials.disk)

  // This order can't be closed yet, because its part has no use type.
  addLine(add(221, 'bank', 2, '自助柜员机电源更换', 5), 2, materials.power, received('SN270102'))

  const stationCode = stationOf(add(222, 'hospital', 6, '收费窗口扫码枪失灵', 4)).code
  const { scanner, touchScreen } = materials
  // Gives three scanners and two touch screens, "qz-0" to "qz-4" with numbers "SN270200" to
  // "SN270204", at the station of order 222.
  world.orderParts.prePositioned = [scanner, scanner, scanner, touchScreen, touchScreen].map(
    (material, index) => ({ id: `qz-${index}`, material, sn: `SN27020${index}`, stationCode }),
  )

  const desktop = add(223, 'office', 1, '台式机频繁死机', 4)
  addLine(desktop, 4, materials.memory, received('SN270103'))

  for (const [owner, regionId, address] of [
    [username, '310104', '桂平路 391 号 2 号楼 105 室'],
    ['stockist', '310112', '沪闵路 6088 号 1 层服务站'],
  ] as const) {
    const { mobile: ownMobile = '' } = world.accounts.find(owner) ?? {}
    const chosen = world.addresses.put(owner, {
      regionId,
      address,
      isDefault: 1,
      mobile: ownMobile,
    })
    // Runs last because it looks for personal-stock lines, including the one just added to order
    // 223. Each matching order gets its own copy of the address.
    for (const { id, engineer, partLines } of world.incidents.list) {
      const isShippedTo = engineer === owner && partLines.some(({ kind }) => kind === 4)
      if (isShippedTo) world.orderParts.addresses.set(id, { ...chosen })
    }
  }
}
