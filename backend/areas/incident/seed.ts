/*
 * Builds the orders that the back end starts with and keeps them in memory. `order` fills in an
 * incident from a number, a project, a customer and a few overrides; `finished` builds on it for
 * orders that have ended, and `urge` makes reminders. All dates are worked out from the clock when
 * `createIncidents` runs, so each call gives a new list with current dates. The orders are handed
 * out by reference: what a caller changes on one is seen by whoever finds it next.
 */
import dayjs from 'dayjs'
import { notFound } from '../../api'
import { hoursAgo } from '../../time'
import { projects } from './process'
import { currentOf, newRecord, type Customer, type Incident, type Reminder } from './records'

/**
 * About forty orders of several customers, in every state, with dates around today. Each special
 * case has an order of its own.
 */

// ---- Customers ---------------------------------------------------------------------------------

const customer = (
  company: string,
  contact: string,
  mobile: string,
  address: string,
  [latitude, longitude]: [number, number],
  level?: Customer['level'],
): Customer => ({ company, contact, mobile, address, latitude, longitude, level })

/**
 * The customers are created once, when the module loads, and several orders refer to the same
 * object. Changing one in place would change it for all of its orders, in every list made by
 * `createIncidents`. The pair of coordinates is latitude first, then longitude.
 */
const xuhui = customer(
  '远航保险上海分公司',
  '周敏',
  '13916520871',
  '上海市徐汇区漕溪北路 398 号汇智大厦 12 楼行政部',
  [31.18943, 121.43746],
  1,
)
const pudong = customer(
  '远航保险陆家嘴职场',
  '吴佳怡',
  '13817740926',
  '上海市浦东新区银城中路 168 号 23 楼前台',
  [31.23731, 121.50564],
)
const minhang = customer(
  '远航保险客服中心',
  '徐立',
  '13661870435',
  '上海市闵行区申长路 988 弄虹桥天地 5 号楼 3 楼',
  [31.19412, 121.32087],
)
const jingan = customer(
  '江南银行静安支行',
  '沈国强',
  '13501773862',
  '上海市静安区南京西路 1266 号 1 楼自助服务区',
  [31.22862, 121.45179],
  2,
)
const huangpu = customer(
  '江南银行外滩支行',
  '何文静',
  '13764205518',
  '上海市黄浦区中山东一路 23 号营业大厅',
  [31.23914, 121.48752],
)
const baoshan = customer(
  '江南银行宝山支行',
  '陆建平',
  '13585931204',
  '上海市宝山区牡丹江路 1569 号',
  [31.40358, 121.48923],
)
const outpatients = customer(
  '仁和医院',
  '护士长 钱慧',
  '13122687045',
  '上海市杨浦区控江路 1665 号门诊楼 2 楼收费处',
  [31.27364, 121.51638],
  3,
)
/**
 * Shares its company name with `outpatients` but has another contact, address and position, so a
 * company name doesn't identify a customer.
 */
const pharmacy = customer(
  '仁和医院',
  '药剂科 顾晨',
  '13122687052',
  '上海市杨浦区控江路 1665 号住院部 1 楼药房',
  [31.27402, 121.51701],
)
const dataCentre = customer(
  '启明数据中心',
  '值班室 韩冰',
  '13801695527',
  '上海市嘉定区安亭镇墨玉南路 888 号 B 栋机房',
  [31.28793, 121.16371],
)
const songjiang = customer(
  '云帆便利松江万达店',
  '店长 罗晓梅',
  '13681947730',
  '上海市松江区茸梅路 518 号 1 层 107 铺',
  [31.04862, 121.25614],
)
const changning = customer(
  '云帆便利中山公园店',
  '店长 谢磊',
  '13681947746',
  '上海市长宁区长宁路 1018 号 B1 层',
  [31.21975, 121.41683],
)

// ---- Orders ------------------------------------------------------------------------------------

export interface Given extends Partial<Omit<Incident, 'created' | 'visitTime'>> {
  /** The step that the order is in, from 0. */
  step?: number
  /**
   * Required, as all times of the steps derive from it. Fractions are allowed: 0.1 is six minutes.
   */
  hoursOld: number
  /** The day from today, and the hour. */
  visit?: [number, string]
}

/**
 * Builds a live order handled by `engineer` unless `given` says otherwise. `number` identifies it:
 * 7 becomes id '30007' and code 'GD2600007', so two orders must not share a number.
 */
export function order(
  number: number,
  project: keyof typeof projects,
  at: Customer,
  service: string | string[],
  { step = 0, hoursOld, visit, ...given }: Given,
): Incident {
  // The seconds give orders of the same age a stable sort order.
  const created = dayjs().subtract(hoursOld, 'hour').subtract(number, 'second')
  // A project in `given` wins here as it does in the spread below; otherwise the records would
  // hold steps of another process than the order's project.
  const { process } = given.project ?? projects[project]
  // The order was accepted within minutes; its other steps are spread evenly over its age.
  const reached = (index: number) =>
    created.add(index && 0.2 + ((index - 1) * (hoursOld - 0.2)) / step, 'hour').toDate()
  // Creates a record for each step up to the current one. With step 4 and 20 hours, the steps are
  // entered 0, 0.2, 5.15, 10.1 and 15.05 hours after creation, and each is left at the moment the
  // next is entered.
  const records = process.steps.slice(0, step + 1).map((definition, index) => {
    const done = { left: reached(index + 1), operator: given.engineer || 'engineer' }
    // Only the steps before the current one get `left` and `operator`, so the current record stays
    // open. The condition also matters in step 0, where `reached(1)` divides zero by zero and
    // gives an invalid date that must not end up in a record.
    return { ...newRecord(definition, reached(index)), ...(index < step && done) }
  })
  const [day, time] = visit ?? []
  // The visit is set by calendar day and hour, not by the age of the order: [-1, '15:00'] is
  // yesterday at 15:00. A visit of today may therefore lie ahead or in the past, depending on when
  // the server starts. Without `visit` there is no visit time, and the zeros below go unused.
  const visitTime = time ? dayjs().add(day ?? 0, 'day') : undefined
  const [hour = 0, minute = 0] = (time ?? '').split(':').map(Number)
  // `given` is spread last, so it replaces any default, such as the code of order 32 or the
  // handler of order 38. `step`, `hoursOld` and `visit` were taken out of it above and don't end
  // up in the incident. Its type leaves out `created` and `visitTime`, which are only derived.
  return {
    id: String(30000 + number),
    code: `GD26${String(number).padStart(5, '0')}`,
    project: projects[project],
    customer: at,
    service: [service].flat(),
    need: '',
    notes: '',
    created: created.toDate(),
    records,
    state: 'live',
    handler: 'engineer',
    engineer: step ? 'engineer' : '',
    coordinator: 'coordinator',
    partyaNo: '',
    serial: '',
    visitTime: visitTime?.hour(hour).minute(minute).second(0).millisecond(0).toDate(),
    clockIns: [],
    pastHangUps: [],
    events: [],
    fees: [],
    exceptions: [],
    confidential: 0,
    reminders: [],
    partLines: [],
    ...given,
  }
}

/** An order that has gone through all of its process. */
export function finished(
  number: number,
  project: keyof typeof projects,
  at: Customer,
  service: string,
  daysAgo: number,
  given: Partial<Given> = {},
): Incident {
  // The last step of the process is the current one, since an order always needs a record for
  // `currentOf`. `given` comes last here too: order 44 turns 'closed' into 'cancelled' that way.
  const incident = order(number, project, at, service, {
    state: 'closed',
    step: projects[project].process.steps.length - 1,
    hoursOld: daysAgo * 24 + 20,
    visit: [-daysAgo, '10:00'],
    ...given,
  })
  // `order` leaves the last record open. An ended order needs `left` there as well, because
  // `passed` skips records without it.
  currentOf(incident).left = dayjs().subtract(daysAgo, 'day').toDate()
  return incident
}

/**
 * The parameter `hoursAgo` hides the imported function of that name, so in here it is a plain
 * number.
 */
export const urge = (
  id: string,
  hoursAgo: number,
  reason: string,
  content: string,
  reply?: string,
  repliedBy = '陈志远',
): Reminder => {
  // Kept as a dayjs value because the reply is dated from it: a reminder from 5 hours ago is
  // answered 4 hours 50 minutes ago. The reminder holds a Date, its reply a formatted string.
  // Without a reply the list is empty.
  const time = dayjs().subtract(hoursAgo, 'hour')
  return {
    id,
    sender: '林晓燕',
    time: time.toDate(),
    reason,
    content,
    replies: reply
      ? [
          {
            receivedByUserName: repliedBy,
            receivedContent: reply,
            receivedDate: time.add(10, 'minute').format('YYYY-MM-DD HH:mm:ss'),
          },
        ]
      : [],
  }
}

/**
 * A function rather than a constant, so that the dates are computed at the call. Other code refers
 * to these orders by id: order 31 names '30032' as its parent, and requests.test.ts uses 30001,
 * 30013, 30014, 30029 and 30032. Give a new order a new number instead of renumbering the old
 * ones.
 */
const createDay = (): Incident[] => [
  // Waiting to be accepted. The newest one is an ordinary order without any condition.
  order(1, 'office', xuhui, ['激光打印机卡纸', '更换进纸搓轮'], {
    hoursOld: 0.1,
    need: '<p>3 号工位旁的打印机<b>连续卡纸</b>，已自行清理两次仍无效。</p>',
    notes: '大厦需在前台登记，请携带工牌',
    commission: 85,
  }),
  order(2, 'bank', jingan, '自助柜员机存款模块报错', {
    hoursOld: 0.2,
    confidential: 2,
    notes: '须与保安同时到场开箱',
    need: '<p>2 号机存款时提示“模块故障”，取款正常。</p>',
  }),
  order(3, 'network', dataCentre, ['核心交换机月度巡检', '服务器硬件巡检'], { hoursOld: 0.4 }),
  order(4, 'office', pudong, '会议室投影机无信号', {
    hoursOld: 9,
    visit: [0, '15:30'],
    reminders: [urge('7001', 1, '客户着急', '下午四点有董事会，请尽快安排。')],
  }),
  order(5, 'office', minhang, '台式机蓝屏，无法进入系统', { hoursOld: 4, visit: [1, '09:30'] }),

  // The regional coordination: pre-dispatched, confirmed, to be accepted, to be appointed.
  order(6, 'hospital', outpatients, '自助报到机触摸屏失灵', {
    hoursOld: 0.5,
    coordination: { stage: 5, allocation: 1 },
  }),
  order(7, 'hospital', pharmacy, '标签打印机更换打印头', {
    hoursOld: 1.5,
    coordination: { stage: 5, allocation: 2 },
  }),
  order(8, 'hospital', outpatients, '收费窗口电脑开机无显示', {
    hoursOld: 0.3,
    coordination: { stage: 6 },
    need: '<p>2 号窗口，早上停电后无法开机。</p>',
  }),
  order(9, 'hospital', pharmacy, '药房扫码枪连接不稳定', {
    step: 1,
    hoursOld: 2,
    coordination: { stage: 7 },
  }),
  order(10, 'hospital', outpatients, '门诊打印机更换硒鼓组件', {
    step: 2,
    hoursOld: 20,
    visit: [0, '14:30'],
    coordination: { stage: 7 },
  }),

  // Accepted, and on the way to the customer.
  order(11, 'office', xuhui, '复印机扫描件有黑线', { step: 1, hoursOld: 2.5 }),
  order(12, 'bank', huangpu, '查询机屏幕闪烁', { step: 1, hoursOld: 6, confidential: 1 }),
  order(13, 'office', minhang, '无线打印机无法联网', {
    step: 2,
    hoursOld: 18,
    visit: [0, '10:30'],
    commission: 60,
  }),
  order(14, 'bank', baoshan, '自助柜员机凭条打印不清', {
    step: 2,
    hoursOld: 26,
    visit: [1, '13:30'],
  }),
  order(15, 'office', pudong, '打印服务器迁移', { step: 2, hoursOld: 22, visit: [1, '10:00'] }),
  order(16, 'office', xuhui, '视频会议终端升级固件', {
    step: 2,
    hoursOld: 24,
    visit: [2, '09:00'],
  }),
  order(17, 'office', minhang, '工位网线端口不通', { step: 2, hoursOld: 30, visit: [2, '14:30'] }),
  // The only order that refuses a clock-in far from the customer.
  order(18, 'bank', jingan, '自助柜员机读卡器故障', {
    step: 3,
    clockInRange: 500,
    hoursOld: 16,
    visit: [0, '11:00'],
    confidential: 1,
    reminders: [
      urge('7002', 5, '询问进度', '请问工程师几点到？', '已出发，预计 40 分钟到达。'),
      urge('7003', 2, '客户着急', '网点排队较多，麻烦尽快。'),
    ],
  }),
  order(19, 'office', pudong, '彩色打印机偏色', { step: 3, hoursOld: 15, visit: [0, '13:30'] }),
  order(20, 'office', minhang, '考勤机数据无法上传', {
    step: 3,
    hoursOld: 60,
    visit: [-1, '15:00'],
  }),

  // At the customer.
  order(21, 'office', xuhui, ['台式机更换固态硬盘', '重装系统与办公软件'], {
    step: 4,
    hoursOld: 20,
    visit: [0, '09:30'],
    serial: 'PF2XK7M9',
    notes: '报修设备序列号：PF2XK7M9',
  }),
  order(22, 'bank', huangpu, '自助柜员机出钞模块更换', {
    step: 4,
    hoursOld: 28,
    visit: [0, '09:00'],
  }),
  order(23, 'bank', baoshan, '查询机主板更换', {
    step: 4,
    hoursOld: 30,
    visit: [0, '10:00'],
  }),
  order(24, 'network', dataCentre, '存储阵列季度巡检', {
    step: 1,
    hoursOld: 11,
    visit: [0, '14:00'],
  }),
  order(25, 'office', pudong, '复印机定影组件更换', {
    step: 4,
    hoursOld: 46,
    visit: [-1, '14:00'],
    hangUp: {
      reason: '等待备件',
      begin: hoursAgo(20),
      until: dayjs().add(1, 'day').format('YYYY-MM-DD 10:00:00'),
    },
  }),

  // To be closed. The second order can't be closed while its fee awaits approval.
  order(26, 'office', minhang, '显示器更换', { step: 5, hoursOld: 25, visit: [0, '09:00'] }),
  order(27, 'office', xuhui, '机房空调漏水移机', {
    step: 5,
    hoursOld: 40,
    visit: [-1, '10:00'],
  }),

  // To be assigned: to somebody of a group, to an approver, to the head of the region.
  order(28, 'stores', songjiang, ['收银机安装', '监控点位调试'], { step: 0, hoursOld: 5 }),
  order(29, 'stores', changning, '门店无线网络改造', {
    step: 1,
    hoursOld: 9,
  }),
  order(30, 'stores', songjiang, '新店弱电布线', { step: 2, hoursOld: 30 }),

  // A technical upgrade and its parent order. The upgrade's party-A number is the parent's code.
  order(31, 'office', xuhui, '服务器宕机，需二线支持', {
    step: 4,
    hoursOld: 12,
    visit: [0, '16:30'],
    parent: '30032',
    partyaNo: 'CI2600032',
  }),
  order(32, 'office', xuhui, '服务器宕机', {
    step: 4,
    hoursOld: 14,
    visit: [0, '16:00'],
    code: 'CI2600032',
    partyaNo: 'YH-88213',
  }),

  // Exceptions: the rejections and fees areas add a rejected photo and a refused fee.
  order(33, 'office', minhang, '针式打印机色带架更换', {
    step: 5,
    hoursOld: 44,
    visit: [-1, '11:00'],
  }),
  order(34, 'office', pudong, '电话会议系统无声', {
    step: 5,
    hoursOld: 45,
    visit: [-1, '16:00'],
  }),

  // Handled by other users, or by nobody.
  order(35, 'office', pudong, '碎纸机报错', { hoursOld: 1, handler: 'coordinator' }),
  order(36, 'stores', changning, '收银系统网络割接', { hoursOld: 2, handler: 'coordinator' }),
  order(37, 'bank', huangpu, '自助柜员机吞卡', {
    step: 3,
    hoursOld: 13,
    visit: [0, '12:00'],
    handler: 'zhaolei',
    engineer: 'zhaolei',
  }),
  order(38, 'office', minhang, '打印机驱动安装', { hoursOld: 3, handler: '', state: 'pool' }),

  // Closed or cancelled.
  finished(39, 'office', xuhui, '打印机更换硒鼓', 1, { commission: 50 }),
  finished(40, 'bank', jingan, '自助柜员机键盘失灵', 2),
  finished(41, 'network', dataCentre, '核心交换机月度巡检', 3),
  finished(42, 'office', minhang, '台式机内存升级', 4),
  finished(43, 'office', pudong, '复印机例行保养', 6),
  finished(44, 'office', xuhui, '客户取消：显示器已自行修复', 5, { state: 'cancelled' }),
  finished(45, 'bank', baoshan, '查询机更换电源', 8, {
    engineer: 'coordinator',
    handler: 'coordinator',
  }),
]

export function createIncidents() {
  const list = createDay()
  // `find` searches the same array that is exposed as `list`, so an order pushed onto `list` can
  // be found at once. Assigning another array to the property would leave `find` with the old one.
  return {
    list,
    find(id: string): Incident {
      // Compares the id only, as an exact string; an order's code finds nothing. Callers get an
      // incident or the failure raised by `notFound`, so they needn't check for undefined.
      return list.find((one) => one.id === id) ?? notFound('工单不存在')
    },
  }
}
