/*
 * Fills the world with one account, its two addresses and the orders 100 to 116, then adds
 * bookings and a completed form to some of them. The inner `add` builds an order from defaults
 * that depend on its step and returns it, so that later code can extend it. It borrows the
 * customer of an existing order, so the ordinary orders must be seeded first. Bookings are made
 * with the same `requestBooking` that the routes use.
 */
import dayjs from 'dayjs'
import { minuteText } from '@/core/values/dates'
import type { Area } from '../../api'
import { hoursAgo } from '../../time'
import type { World } from '../../world'
import { account } from '../account/accounts'
import { decideBooking, requestBooking } from '../fees/bookings'
import { attach } from '../files/files'
import { projects } from './process'
import type { Incident } from './records'
import { order } from './seed'

/**
 * The orders of the demo account `station`: one for each dialog of the detail screen. They are
 * seeded after the areas whose addresses and appointment reviews they use.
 */
export const stationOrdersArea: Area = { seed: seedStationOrders, routes: [] }

const username = 'station'
const mobile = '13800010100'

function seedStationOrders(world: World): void {
  world.accounts.list.push(account({ username, name: '宋佳明', mobile, job: '服务站站长' }))
  world.addresses.put(username, {
    mobile,
    regionId: '310104',
    address: '宜山路 700 号 2 号楼 101 室',
    isDefault: 1,
  })
  world.addresses.put(username, {
    mobile,
    regionId: '310110',
    address: '黄兴路 1725 号备件中转仓',
    isDefault: 0,
  })

  function add(
    number: number,
    project: keyof typeof projects,
    service: string,
    given: Partial<Parameters<typeof order>[4]>,
  ): Incident {
    const { list } = world.incidents
    // Each project used below needs at least one order already in the list; otherwise `sample` is
    // undefined and seeding stops with an error.
    const sample = list.find((one) => one.project === projects[project])
    // An order with a step gets an engineer, an age of 26 hours and a visit; one without gets an
    // age of 0.3 hours, or 18 minutes, which is within the 30-minute response limit. `given` is
    // spread last, so order 116 can name another engineer.
    const incident = order(number, project, sample!.customer, service, {
      handler: username,
      engineer: given.step ? username : '',
      hoursOld: given.step ? 26 : 0.3,
      visit: given.step ? [0, '15:00'] : undefined,
      ...given,
    })
    list.push(incident)
    return incident
  }

  // Pre-dispatches that ask for a certificate and an address, or for an address alone.
  const waiting = { stage: 5, allocation: 1, providePartsState: 1 } as const
  // The spread gives each order a coordination object of its own. Confirming one writes into it
  // and must not alter the other.
  add(100, 'hospital', '影像科工作站更换显卡', {
    coordination: { ...waiting, provideProveState: 1 },
  })
  add(101, 'hospital', '护士站打印机更换定影器', { coordination: { ...waiting } })

  // Appointments: one to be changed, and one with a history that ends in a refused change.
  const appointed = () => ({ step: 2, coordination: { stage: 7 } }) as const
  // `appointed` is a function for the same reason: the attempts added to `changed` must not appear
  // on `plain`.
  const plain = add(102, 'hospital', '挂号机读卡器无反应', appointed())
  const changed = add(103, 'hospital', '检验科条码打印错位', appointed())
  seedAppointments(world, plain, changed)

  // Settlement previews: in order, to be forced, blocked, unavailable; then 分派 and 关单.
  add(104, 'office', '笔记本电脑更换键盘', { settlement: { status: 0 }, extraActions: [4] })
  // With status 1 the preview shows the downstream total above the upstream one, and it can still
  // be confirmed.
  add(105, 'office', '多功能一体机无法扫描', { step: 2, settlement: { status: 1 } })
  // Neither this order nor the next can be confirmed, because `saveIncBillLog` accepts only 0 and
  // 1.
  add(106, 'office', '门禁控制器离线', { settlement: { status: 2 } })
  add(107, 'office', '标签打印机安装', { settlement: { status: 'unavailable' } })
  add(108, 'stores', '门店监控硬盘扩容', { step: 1, settlement: { status: 0 } })
  add(109, 'office', '台式机更换电源', { step: 5, settlement: { status: 0 } })

  // Delivery records: none yet, then one of each resource type. That of a closed order is read-only.
  add(110, 'office', '会议平板更换触摸框', { step: 5, delivery: {} })
  const amounts = { standardAmount: 180, approvedAmount: 0, sslDeliveryDays: 1.5 }
  const people = { stationCode: 'ZD0101', engineerCode: 'zhaolei' }
  for (const [number, service, resource, state] of [
    [111, '财务室打印机搬迁', { resourceType: 1, ...people }, 'closed'],
    [112, '前台电脑重装系统', { resourceType: 2, ...people }, 'live'],
    [
      113,
      '工位显示器支架安装',
      { resourceType: 3, tempUser: '杜小兵', tempMobile: mobile },
      'live',
    ],
    [114, '无线投屏器调试', { resourceType: 4, spUser: 'fangyi' }, 'live'],
  ] as const) {
    // Order 111 gets the record id jf-30111. The amounts are the same for all four records; the
    // person fields differ by resource type.
    const record = { id: `jf-${30000 + number}`, ...amounts, ...resource }
    add(number, 'office', service, { step: 5, state, delivery: { record } })
  }

  add(115, 'office', '文件服务器阵列卡告警', { step: 4, extraActions: [10] })

  // Another engineer's form, which `station` reviews before closing the order.
  const reviewed = add(116, 'office', '复印机更换显影组件', { step: 5, engineer: 'applicant' })
  // The last record belongs to the step the order is in now, so the completed form goes into the
  // one before it.
  const repair = reviewed.records.at(-2)!
  const photos = [
    world.files.addPicture('设备铭牌', 'part'),
    world.files.addPicture('修复后的设备', 'rack'),
  ].map((photo) => attach(photo, reviewed.id, 'ACT').id)
  // The keys must equal the field names of that step, because `filledFieldsOf` looks values up by
  // name. The photo ids are joined with commas, the form in which it splits them again.
  repair.values = new Map([
    ['现场照片', { value: photos.join() }],
    ['设备序列号', { value: 'VR58Q2210' }],
    ['开始处理时间', { value: minuteText(repair.entered) }],
    ['处理说明', { value: '已更换显影组件，试印 20 张正常。' }],
  ])
}

function seedAppointments(world: World, plain: Incident, changed: Incident): void {
  const by = { applicant: username, remarks: '已与科室确认' }
  for (const incident of [plain, changed]) {
    const { visitTime } = incident
    const first = { ...by, incident, kind: 'appointment', approvalNum: -1, visitTime } as const
    // The booking is dated back after it is made. On an order 26 hours old, the attempts at 25 and
    // 23 hours, this booking at 20 and the change at 3 form a plausible sequence.
    requestBooking(world, first).applied = hoursAgo(20)
  }
  changed.coordination!.attempts = [
    { time: hoursAgo(25), user: username, outcome: 1, reason: '无人接听', explanation: '拨打两次' },
    { time: hoursAgo(23), user: username, outcome: 2, reason: '客户时间未定', explanation: '' },
  ]
  // This must be the last booking of the order, with a reason and status 2, for
  // `changeContractReasonReview` to offer it again. The id 11 is the first reason of the first
  // group in the reason table.
  const refused = requestBooking(world, {
    ...by,
    incident: changed,
    kind: 'change',
    approvalNum: 1,
    visitTime: dayjs(changed.visitTime).add(3, 'day').toDate(),
    reason: { id: '11', name: '客户原因/客户要求改期' },
    changeClass: {
      value: '112',
      name: '客户原因/时间变更/客户要求延期',
      statisticsType: '客户原因',
    },
  })
  decideBooking(refused, 2, '将超出服务时效，请约在两天以内')
  // The times are set after both calls, so they replace whatever was entered there.
  Object.assign(refused, { applied: hoursAgo(3), decided: hoursAgo(2) })
}
