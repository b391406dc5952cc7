/*
 * Fills a new world with coordination data: regions, three accounts, a set of orders with their
 * bookings and parts, follow-ups and grabs. A table of situations is repeated five times, and the
 * position in the repeated list picks site, contract, customer and engineer by remainder, so those
 * choices are the same on each run. Times are counted back from now, which keeps the orders in the
 * age bands and phases that the boards test. createCoordination drives it all; it adds accounts
 * and orders to the world itself and returns the rest to its caller. The orders must exist before
 * follow-ups and grabs are derived from them.
 */
import dayjs from 'dayjs'
import { daysAgo } from '../../time'
import type { World } from '../../world'
import { account } from '../account/accounts'
import { requestBooking } from '../fees/bookings'
import { personOf } from '../incident/people'
import { currentOf, type Customer, type Incident } from '../incident/records'
import { order, type Given } from '../incident/seed'
import { stationOf, stations } from '../incident/stations'
import { materials } from '../parts/catalogue'
import { addLine } from '../parts/lines'
import type { CoordinationRecords, FollowUp, Grab, Offer, Region } from './records'

/* Orders 300 to 599: every situation that a board counts, spread over the cities and projects. */

const east = { username: 'supervisor', area: '华东大区' }
const northAndSouth = { username: 'wanghong', area: '南北大区' }

/**
 * Ids run from '1' to '5' by position. The computed mobiles of the second and fourth region,
 * 13800010061 and 13800010063, equal those of the accounts that createCoordination adds for their
 * coordinators, so a new region should go at the end. One region has a backup user, which lets two
 * people act on its orders; the last has no holder.
 */
const createRegions = (): Region[] =>
  [
    { name: '上海区', cityIds: ['310100'], coordinator: 'coordinator', holder: east },
    { name: '江浙区', cityIds: ['330100', '320100'], coordinator: 'dispatcher', holder: east },
    { name: '华北区', cityIds: ['110100'], coordinator: 'dispatcher', holder: northAndSouth },
    {
      name: '华南区',
      cityIds: ['440100', '440300'],
      coordinator: 'southdesk',
      holder: northAndSouth,
    },
    { name: '西南区', cityIds: ['510100'], coordinator: 'southdesk' },
  ].map((region, index) => ({
    ...region,
    id: String(index + 1),
    mobile: index ? String(13800010060 + index) : '13800010002',
    backupUser: region.name === '华北区' ? 'southdesk' : '',
  }))

/** City id, the name of the branch, its address, latitude and longitude. */
const sites = [
  ['310100', '上海张江', '上海市浦东新区祖冲之路 1239 号', 31.2043, 121.5942],
  ['330100', '杭州文三', '浙江省杭州市西湖区文三路 478 号', 30.2772, 120.1251],
  ['110100', '北京望京', '北京市朝阳区阜通东大街 6 号', 39.9901, 116.4812],
  ['440100', '广州天河', '广东省广州市天河区体育西路 103 号', 23.1368, 113.3213],
  ['310100', '上海虹口', '上海市虹口区四川北路 1350 号', 31.2549, 121.4836],
  ['320100', '南京鼓楼', '江苏省南京市鼓楼区中山北路 28 号', 32.0631, 118.7805],
  ['440300', '深圳南山', '广东省深圳市南山区科苑路 15 号', 22.5487, 113.9448],
  ['510100', '成都武侯', '四川省成都市武侯区人民南路四段 11 号', 30.6322, 104.0668],
  ['110100', '北京中关村', '北京市海淀区中关村大街 27 号', 39.9797, 116.3172],
] as const

/**
 * Keyed by the project key that is handed to order. Each entry holds the customer's name, the word
 * for its kind of branch, and the services its orders ask for.
 */
const contracts = {
  office: ['远航保险', '职场', ['打印机无法进纸', '台式机无法开机', '会议屏无信号']],
  bank: ['江南银行', '支行', ['自助柜员机卡钞', '叫号机不出票', '查询机触摸失灵']],
  hospital: ['仁和医院', '院区', ['自助报到机死机', '腕带打印机偏位', '护士站电脑断网']],
  network: ['启明数据中心', '机房', ['交换机月度巡检', '不间断电源巡检']],
  stores: ['云帆便利', '店', ['收银机安装', '监控点位调试']],
} as const

const contacts = ['李娜', '张建国', '王芳', '刘洋', '陈静', '杨帆', '黄丽']

interface Situation extends Omit<Given, 'project'> {
  /** Defaults to one of the repair projects. */
  project?: keyof typeof contracts
  /** The order's handler. Defaults to an engineer of the city. */
  by?: 'coordinator' | 'nobody'
  /** The number of days by which the visit was postponed, and the class of the cause. */
  moved?: [days: number, cause: string]
  /** A part that waits to be signed for, or whose old part waits to be returned. */
  part?: 'shipped' | 'used'
}

/**
 * Gives hours. The 3 extra hours put an order clearly past the day limit: days(3) is 75, beyond
 * the 72 at which the next age band begins.
 */
const days = (count: number) => count * 24 + 3
/**
 * The hour in the format string holds no format letters, so it is copied as it stands and the
 * pause ends at 10:00 three days from now.
 */
const hangUp = (reason: string) => ({
  reason,
  begin: daysAgo(1),
  until: dayjs().add(3, 'day').format('YYYY-MM-DD 10:00:00'),
})
/**
 * The id is built from the reason, so orders that repeat a situation share it.
 */
const refusal = (reason: string, text = '') => ({ id: `jd-${reason}`, reason, text })

/**
 * A function and not a constant, so each round builds its own hangUp, refusal and coordination
 * objects and the rounds share none. The number of entries matters as well: 28 is one more than
 * three times the 9 sites, and adding or removing entries changes which sites a situation meets.
 */
const createSituations = (): Situation[] => [
  { hoursOld: 1.2, by: 'coordinator' },
  { hoursOld: 3, step: 1, by: 'coordinator' },
  { hoursOld: 2 },
  { hoursOld: 0.2 },
  {
    hoursOld: 4,
    step: 1,
    project: 'hospital',
    coordination: { stage: 7, appointment: { appointmentStatus: '2', failReason: '1' } },
  },
  { hoursOld: 0.8, by: 'nobody', visit: [1, '14:00'] },
  { hoursOld: 5, by: 'nobody', visit: [0, '17:00'], refusal: refusal('距离太远') },
  { hoursOld: days(4), by: 'nobody', refusal: refusal('其他', '当天在外地培训') },
  { hoursOld: days(2), step: 2, visit: [-1, '14:00'] },
  { hoursOld: days(1), step: 2, visit: [0, '10:00'], moved: [1, '客户原因'] },
  { hoursOld: days(5), step: 2, visit: [0, '10:00'], moved: [4, '服务方原因'] },
  { hoursOld: days(3), step: 2, visit: [0, '09:30'], moved: [9, '不可抗力'] },
  { hoursOld: days(8), step: 2, visit: [-2, '16:00'], moved: [2, '客户原因'] },
  { hoursOld: days(9), step: 2, visit: [2, '15:00'], part: 'shipped' },
  { hoursOld: days(1), step: 3, visit: [-1, '16:30'] },
  { hoursOld: 2.5, step: 3, visit: [0, '13:00'] },
  { hoursOld: days(12), step: 4, visit: [-10, '10:00'], hangUp: hangUp('等待备件') },
  { hoursOld: days(18), step: 4, visit: [-15, '14:00'], hangUp: hangUp('等待第三方配合') },
  { hoursOld: days(36), step: 4, visit: [-30, '09:00'], part: 'used' },
  { hoursOld: days(6), step: 5, visit: [-4, '11:00'] },
  { hoursOld: days(1), step: 5, visit: [0, '08:30'], approver: 'liumin', handler: 'liumin' },
  { hoursOld: 3.5, step: 5, visit: [0, '09:00'], state: 'closed' },
  { hoursOld: 1.5, step: 2, visit: [0, '15:00'], state: 'cancelled' },
  { hoursOld: days(7), step: 5, visit: [-6, '10:00'], state: 'closed' },
  { hoursOld: days(10), step: 5, visit: [-9, '15:00'], state: 'closed' },
  { hoursOld: days(4), step: 1, project: 'network', visit: [3, '10:00'] },
  { hoursOld: days(22), step: 3, project: 'stores', visit: [-2, '09:00'] },
  { hoursOld: days(2), project: 'stores' },
]

/**
 * Position 10 in a list of 7 gives the item at index 3. An empty list gives undefined, since a
 * remainder by 0 is NaN.
 */
const cycle = <Item>(items: readonly Item[], position: number) => items[position % items.length]!

/**
 * Asks for a visit the given number of days after the present one, in the engineer's name. The
 * order needs a visit time, because dayjs would read undefined as now; the situations with moved
 * all have one.
 */
function moveVisit(world: World, incident: Incident, [by, cause]: [number, string]): void {
  requestBooking(world, {
    incident,
    kind: 'change',
    approvalNum: -1,
    applicant: incident.engineer,
    visitTime: dayjs(incident.visitTime).add(by, 'day').toDate(),
    remarks: '已与客户电话确认',
    changeClass: { value: '', name: cause, statisticsType: cause },
  })
}

/**
 * A shipped part has no received time and no use. A used one was received two days after the order
 * was created, so its order must be older than that; spreading false adds no fields.
 */
function addPart(incident: Incident, state: Situation['part']): void {
  const { created, id, customer } = incident
  addLine(incident, 2, materials.belt, {
    applied: created,
    delivery: { logisticsId: '1', logisticsNo: `SF14025${id}`, mobile: customer.mobile },
    ...(state === 'used' && {
      received: dayjs(created).add(2, 'day').toDate(),
      use: { type: 1, desc: '皮带老化打滑', returnBarcode: '', photoIds: [] },
    }),
  })
}

/**
 * Turns one situation into an order and carries out what order can't express: parts, a postponed
 * visit and an early end. Position 0 gives order 300, and the 140 situations of five rounds reach
 * 439.
 */
function orderOf(world: World, regions: Region[], position: number, situation: Situation) {
  // Takes out the fields that only a situation has, so that given can be passed on to order
  // unchanged.
  const { project, by, moved, part, ...given } = situation
  const [cityId, branch, address, latitude, longitude] = cycle(sites, position)
  // The list names office twice, so half of the situations without a project of their own go to
  // it.
  const contract = project ?? cycle(['office', 'bank', 'hospital', 'office'] as const, position)
  const [company, kind, services] = contracts[contract]
  // Two positions in seven get a level, such as 0, 1, 7 and 8. The rules count a customer with a
  // level as a key customer.
  const customer: Customer = {
    company: company + branch + kind,
    contact: cycle(contacts, position),
    mobile: String(13900020000 + position),
    address,
    latitude,
    longitude,
    level: position % 7 < 2 ? 1 : undefined,
  }
  const coordinator = regions.find(({ cityIds }) => cityIds.includes(cityId))?.coordinator ?? ''
  // The station 徐汇 gets its orders from the incident area's seed.
  const station = stations.find((one) => one.cityId === cityId && one.id !== '101')
  const engineer = cycle(station?.engineers ?? [], position)
  // The engineer is set only if the order is past step 0 and in an engineer's hands; at step 0
  // that person is the handler but not yet the engineer. Since given is spread last, a state or
  // handler in the situation wins over these defaults.
  const incident = order(300 + position, contract, customer, cycle(services, position), {
    coordinator,
    handler: { coordinator, nobody: '', engineer }[by ?? 'engineer'],
    engineer: given.step && !by ? engineer : '',
    state: by === 'nobody' ? 'pool' : 'live',
    partyaNo: `KH-${70300 + position}`,
    ...given,
  })
  if (part) addPart(incident, part)
  if (moved) moveVisit(world, incident, moved)
  // Of the situations, only closed and cancelled ones name a state. They end 0.1 hour short of
  // their age but at most 30 hours after creation: an age of 3.5 hours ends after 3.4 hours, one
  // of 171 hours after 30.
  if (given.state) {
    const ended = dayjs(incident.created)
      .add(Math.min(given.hoursOld - 0.1, 30), 'hour')
      .toDate()
    // Pulls back records that would begin or end after the order did, so the history stays within
    // its life.
    for (const record of incident.records) {
      if (record.entered > ended) record.entered = ended
      if (record.left && record.left > ended) record.left = ended
    }
    // The loop leaves a running record open, so the end is set here. endedToday reads this time.
    currentOf(incident).left = ended
  }
  return incident
}

/**
 * The position counts within the delayed orders, not among all of them. The reasons are
 * third-level ids, and hasReason finds the top-level group by how they begin.
 */
function followUpOf({ id, coordinator }: Incident, position: number): FollowUp {
  const [reason, content] = cycle(
    [
      ['111', '客户要求下周再上门'],
      ['212', '备件已发出，预计两天后到达'],
      ['311', '工程师本周已排满，正在协调'],
      ['412', '入场许可仍在办理'],
    ] as const,
    position,
  )
  const time = daysAgo(1)
  return { incidentId: id, reason, content, next: '', author: coordinator, time }
}

function grabOf(world: World, incident: Incident, position: number): Grab {
  // The set keeps an engineer who is also on the station's list from appearing twice. A username
  // without a known name yields an empty list, which flatMap drops.
  const names = [...new Set([incident.engineer, ...stationOf(incident).engineers])].flatMap(
    (username) => personOf({ world }, username)?.name ?? [],
  )
  // Names are filled in for states 1 and 2 only. The seconds run from 20 to 219: position 6 gives
  // 222 % 200 = 22, so 42.
  const offer = (minute: number, state: Offer['state']): Offer => ({
    start: dayjs(incident.created).add(minute, 'minute').toDate(),
    state,
    engineers: state === 1 || state === 2 ? names : [],
    seconds: 20 + ((position * 37) % 200),
  })
  let offers: Offer[] = []
  // An order with an engineer has one offer in state 2, or at every fourth position an offer in
  // state 3 and a second one 35 minutes after creation. A pool order's offer shows by its state
  // whether there was a refusal. Others have an offer only in their first 30 minutes, and none
  // after that.
  if (incident.engineer) offers = position % 4 ? [offer(2, 2)] : [offer(2, 3), offer(35, 2)]
  else if (incident.state === 'pool') offers = [offer(2, incident.refusal ? 4 : 3)]
  else if (dayjs().diff(incident.created, 'minute') < 30) offers = [offer(2, position % 2 ? 1 : 0)]
  return { incident, price: 60 + (position % 6) * 15, offers }
}

export function createCoordination(world: World): CoordinationRecords {
  const coordinating = { job: '区域协调', newQyxt: 1 } as const
  world.accounts.list.push(
    account({ username: 'dispatcher', name: '许文婷', mobile: '13800010061', ...coordinating }),
    account({ username: 'southdesk', name: '邓丽华', mobile: '13800010063', ...coordinating }),
    account({ username: 'fieldtech', name: '胡军', mobile: '13800010041', stationNo: 'ZD0102' }),
  )

  const regions = createRegions()
  // There is one situation more than a multiple of the number of sites, so each round pairs every
  // situation with another site.
  const situations = Array.from({ length: 5 }, createSituations).flat()
  const orders = situations.map((situation, position) =>
    orderOf(world, regions, position, situation),
  )
  // The orders join the world's common list, so the boards of other areas count them too.
  world.incidents.list.push(...orders)

  // Whole days are counted, so 75 hours is 3 and qualifies. At that age a follow-up dated
  // yesterday still falls after the creation. Pool orders are left out and so have no follow-up.
  const delayed = orders.filter(
    ({ state, created }) => state === 'live' && dayjs().diff(created, 'day') >= 3,
  )
  return {
    regions,
    followUps: delayed.map(followUpOf),
    grabs: orders.map((incident, position) => grabOf(world, incident, position)),
  }
}
