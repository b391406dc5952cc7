/*
 * Puts part lines on the common demo orders, then creates the account `stockist` with its own
 * orders and gives two users a personal stock. The inner `line` function turns a state name into
 * the fields that a line in that state would have. The common orders have to be in the world
 * already, and `world.parts` is set up before the stock and the return files are filled in. One
 * serial counter feeds barcodes, logistics numbers and stock unit ids, so inserting a line shifts
 * the numbers of those after it.
 */
import dayjs from 'dayjs'
import type { PartKind } from '@/data/parts/partDetail'
import type { World } from '../../world'
import { account } from '../account/accounts'
import type { Incident } from '../incident/records'
import { finished, order } from '../incident/seed'
import { materials, type Material } from './catalogue'
import { addLine, type PartLine } from './lines'
import type { StockItem } from './stock'

/** How far a seeded line has come. Each state includes those before it. */
const states = ['applied', 'shipped', 'received', 'marked', 'returned', 'writtenOff'] as const

/** The parts of the common demo orders, and the account `stockist` with a part in every state. */
export function seedParts(world: World): void {
  const photo = world.files.addPicture('换下件', 'part')
  const samplePhotoId = world.files.addPicture('模版照片', 'receipt').id
  world.parts = { stock: [], returnFiles: new Map(), samplePhotoId }

  let serial = 26_0400
  // The counter goes up before use, so the first number handed out is 260401. Materials without
  // barcodes get "" and use up no number.
  const barcodeFor = ({ isBarcode }: Material) => (isBarcode ? `SN${++serial}` : '')

  function line(
    incident: Incident,
    kind: PartKind,
    material: Material,
    state: (typeof states)[number],
    given: Partial<PartLine> = {},
  ) {
    // True if the line's state is at or beyond the given step. For a "received" line (index 2),
    // "shipped" (1) holds and "marked" (3) doesn't.
    const has = (step: typeof state) => states.indexOf(state) >= states.indexOf(step)
    // Times count from the creation of the order, which keeps them in sequence: applied after 1
    // hour, received after 6, sent back after 12, signed for after 19.
    const at = (hours: number) => dayjs(incident.created).add(hours, 'hour').toDate()
    const shipment = (logisticsId: string, prefix: string) => ({
      logisticsId,
      logisticsNo: `${prefix}1402${++serial}`,
      mobile: '13800010041',
    })
    // Built on each call, even for a line that isn't marked yet. For a barcoded material that
    // takes one number, so a first shipped line would get return barcode SN260401, its own barcode
    // SN260402 and logistics number SF1402260403.
    const use = { desc: '通电后无响应，更换后恢复正常', returnBarcode: barcodeFor(material) }
    // A step that hasn't been reached spreads `false`, which adds no field. `given` comes last so
    // that it can replace anything set before it, such as the use type.
    addLine(incident, kind, material, {
      applied: at(1),
      barcode: barcodeFor(material),
      ...(has('shipped') && { delivery: shipment('1', 'SF') }),
      ...(has('received') && { received: at(6) }),
      ...(has('marked') && { use: { type: 1, ...use, photoIds: [photo.id] } }),
      ...(has('returned') && {
        back: {
          ...shipment('2', 'JD'),
          sent: at(12),
          signed: has('writtenOff') ? at(19) : undefined,
          slotPhotoIds: ['', '', ''],
          fileIds: [],
        },
      }),
      ...(has('writtenOff') && { writtenOff: '旧件已入库' }),
      ...given,
    })
  }

  const common = (number: number) => world.incidents.find(String(30000 + number))
  line(common(14), 2, materials.printHead, 'shipped')
  line(common(22), 2, materials.dispenser, 'marked')
  line(common(22), 2, materials.belt, 'marked')
  line(common(23), 2, materials.mainboard, 'received')
  line(common(29), 2, materials.accessPoint, 'marked')
  line(common(39), 4, materials.roller, 'returned')
  line(common(40), 2, materials.cardReader, 'writtenOff')
  line(common(45), 2, materials.power, 'marked')

  world.accounts.list.push(account({ username: 'stockist', name: '孙建国', mobile: '13800010016' }))
  const own = { engineer: 'stockist', handler: 'stockist' }
  // The cast tells TypeScript that four numbers give four orders. The sequence of names has to
  // match that of the numbers: 1 is the office, 2 the bank, 6 the hospital and 3 the network
  // customer.
  const [office, bank, hospital, network] = [1, 2, 6, 3].map(common) as [
    Incident,
    Incident,
    Incident,
    Incident,
  ]
  const customers = { office, bank, hospital, network }
  // With `daysAgo` the order is a finished one from that many days ago. Without it the order is
  // still open, at step 1 for the network project and step 4 for the others.
  function add(number: number, project: keyof typeof customers, service: string, daysAgo = 0) {
    const { customer } = customers[project]
    const step = project === 'network' ? 1 : 4
    const incident = daysAgo
      ? finished(number, project, customer, service, daysAgo, own)
      : order(number, project, customer, service, {
          ...own,
          step,
          hoursOld: 26,
          visit: [0, '10:00'],
        })
    world.incidents.list.push(incident)
    return incident
  }
  // Passed as `given` on top of the state "received", this marks the line with a use type other
  // than 1 and without photos or a return barcode.
  const use = (type: 2 | 4, desc = '') => ({ use: { type, desc, returnBarcode: '', photoIds: [] } })

  const upgrade = add(210, 'office', '台式机硬盘与内存升级')
  upgrade.partyaNo = 'YH-90417'
  line(upgrade, 4, materials.ssd, 'shipped')
  line(upgrade, 4, materials.memory, 'shipped')

  const reader = add(211, 'bank', '自助柜员机读卡器更换')
  line(reader, 2, materials.cardReader, 'applied')
  line(reader, 2, materials.belt, 'applied')

  const copier = add(212, 'office', '复印机定影不牢')
  line(copier, 4, materials.fuser, 'marked')
  line(copier, 4, materials.roller, 'received')
  line(copier, 4, materials.adapter, 'received', use(4, '客户留用，已计入合同耗材'))

  const dispenser = add(213, 'bank', '自助柜员机出钞卡钞')
  line(dispenser, 2, materials.dispenser, 'marked')
  line(dispenser, 2, materials.belt, 'received', use(2))
  line(dispenser, 2, materials.power, 'returned')
  // Gives this order an attachment from the start, so its `sysFileList` isn't null.
  world.parts.returnFiles.set(dispenser.id, [photo])

  line(add(214, 'hospital', '自助报到机触摸屏更换'), 3, materials.touchScreen, 'received')

  const storage = add(215, 'network', '存储阵列硬盘告警')
  line(storage, 1, materials.disk, 'shipped')
  line(storage, 1, materials.fan, 'received')

  // The last three orders are finished, 9, 12 and 15 days ago, and their parts are written off.
  line(add(216, 'network', '存储阵列更换硬盘', 9), 1, materials.disk, 'writtenOff')
  line(add(217, 'office', '台式机更换固态硬盘', 12), 4, materials.ssd, 'writtenOff')
  line(add(218, 'bank', '查询机更换主板', 15), 2, materials.mainboard, 'writtenOff')

  /** `counts` are those of good, DOA and faulty units. */
  const item = (owner: string, material: Material, ...counts: number[]): StockItem => ({
    id: `${owner}-${material.id}`,
    owner,
    material,
    units: counts.flatMap((count, invPlace) =>
      Array.from({ length: count }, () => ({
        id: String(++serial),
        barcode: barcodeFor(material),
        invPlace,
      })),
    ),
    onTheWay: 0,
  })
  // Both owners get their own items and units. The counts 2, 1, 1 make two good units, one DOA and
  // one faulty. An item without counts, like the fuser, still exists but has no units, so it is
  // listed with zeros.
  for (const owner of ['engineer', 'stockist']) {
    world.parts.stock.push(
      item(owner, materials.ssd, 2, 1, 1),
      item(owner, materials.roller, 3, 0, 1),
      item(owner, materials.adapter, 2),
      item(owner, materials.fuser),
      item(owner, materials.belt, 4),
    )
  }
}
