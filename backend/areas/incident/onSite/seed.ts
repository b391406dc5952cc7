/*
 * Fills the world with three orders for one account, so that the on-site screens have data. One
 * order is driven through a long history by calling the same functions for events, bookings and
 * rejections as the rest of the backend, with their times then set to a simulated past. The second
 * waits with a confirmed allocation, and the third carries six daily reports with replies. The
 * existing sample orders must already be in the world, because new orders borrow their customers.
 */
import dayjs from 'dayjs'
import { minuteText } from '@/core/values/dates'
import { hoursAgo } from '../../../time'
import type { World } from '../../../world'
import { account } from '../../account/accounts'
import { decideBooking, requestBooking } from '../../fees/bookings'
import { attach, type StoredFile } from '../../files/files'
import { rejectForm, submitTask } from '../../rejections/tasks'
import { addEvent, type EventKind } from '../history/events'
import { projects } from '../process'
import { currentOf, enter, type Incident } from '../records'
import { order, type Given } from '../seed'

const user = { username: 'onsite', name: '杨帆', mobile: '13800010150' }

/** The orders of the demo account `onsite`: a long history, a pre-dispatch, and progress reports. */
export function seedOnSite(world: World): void {
  world.accounts.list.push(account({ ...user, job: '驻场工程师' }))

  // Puts an order into the world with the customer of the first order of the same project; without
  // such an order this fails. Values in given override the default handler and engineer, which is
  // how order 151 gets an empty engineer.
  function add(number: number, project: keyof typeof projects, service: string[], given: Given) {
    const { list } = world.incidents
    const sample = list.find((one) => one.project === projects[project])!
    const own = { handler: user.username, engineer: user.username }
    const incident = order(number, project, sample.customer, service, { ...own, ...given })
    list.push(incident)
    return incident
  }

  // The 400 hours leave room for the history: the steps in seedHistory up to the rejection add up
  // to about 182.
  const longLived = { hoursOld: 400, coordination: { stage: 7 }, serial: 'KS215T0931' } as const
  seedHistory(world, add(150, 'hospital', ['自助报到机反复死机', '凭条打印不清'], longLived))

  const confirmation = {
    incidentId: '30151',
    engineerName: user.name,
    engineerMobile: user.mobile,
    engineerIdcard: '310104199001010000',
    consignee: user.name,
    consigneeMobile: user.mobile,
    province: '310000',
    city: '310100',
    county: '310110',
    receiveAddress: '黄兴路 1725 号备件中转仓',
  }
  const given = { provideProveState: 2, providePartsState: 2, confirmation } as const
  add(151, 'hospital', ['影像科工作站无法开机'], {
    hoursOld: 0.4,
    engineer: '',
    coordination: { stage: 5, allocation: 2, ...given },
  })

  seedReports(world, add(152, 'stores', ['收银机安装', '监控点位调试'], { step: 3, hoursOld: 170 }))
}

/** Gives an order every kind of node that its trajectory can show. */
function seedHistory(world: World, incident: Incident): void {
  const { username, name } = user
  // A clock shared by the helpers below. Each call of later moves it forward and returns the new
  // time, so the order of the calls is the order of the history.
  let time = incident.created
  const later = (hours: number) => (time = dayjs(time).add(hours, 'hour').toDate())
  // Every event takes half an hour. The time comes after the details, so it wins over one given
  // there.
  const event = (by: string, kind: EventKind, details: Parameters<typeof addEvent>[3] = {}) =>
    addEvent(incident, { username: by }, kind, { ...details, time: later(0.5) })
  // Closes the current record, enters the step and replaces the entry time with the simulated
  // clock. currentOf is called again after enter, because by then it must give the new record.
  // With 0 hours, leaving and entering share the time of the preceding event.
  function go(step: number, hours = 0, handler = username) {
    currentOf(incident).left = later(hours)
    enter(incident, incident.project.process.steps[step]!, handler)
    currentOf(incident).entered = time
  }
  /** A booking is created with the current time, and then backdated. */
  function book(request: Partial<Parameters<typeof requestBooking>[1]>, opinion: string) {
    // The clock moves on two hours to the request, and the visit is set for 10:00 two days after
    // that: a request on the 5th at 15:20 asks for the 7th at 10:00.
    const visitTime = dayjs(later(2)).add(2, 'day').hour(10).startOf('hour').toDate()
    const base = { kind: 'appointment', approvalNum: 1, remarks: '已与科室确认' } as const
    const booking = requestBooking(world, {
      ...base,
      incident,
      applicant: username,
      visitTime,
      ...request,
    })
    decideBooking(booking, 1, opinion)
    // Properties are evaluated in order, so applied takes the clock as it stands and decided comes
    // one hour later.
    Object.assign(booking, { applied: time, decided: later(1) })
  }

  const offer = { start: later(0.1), state: 3 as const, engineers: ['赵磊'] }
  world.coordination.grabs.push({ incident, price: 120, offers: [offer] })
  // The order starts with zhaolei, so that the refusal and the redispatches after it have a
  // handler to move away from.
  incident.handler = 'zhaolei'
  event('zhaolei', 'refuse', { text: '当天已排满，无法上门' })
  event('coordinator', 'redispatch', { receiver: 'sunqian' })
  go(0, 0, 'sunqian')
  event('sunqian', 'engineerRefuse', { reason: '技能不匹配', text: '未接受过该机型培训' })
  event('coordinator', 'redispatch', { receiver: 'zhoubin' })
  go(0, 0, 'zhoubin')
  event('zhoubin', 'engineerAccept')
  go(1, 0, 'zhoubin')
  event('zhoubin', 'transfer', { receiver: username })
  go(1)
  incident.coordination!.attempts = [
    { time: later(1), user: username, outcome: 1, reason: '无人接听', explanation: '拨打两次' },
  ]
  go(2, 20)
  book({}, '同意')
  event(username, 'noVisit', { reason: '入场证明未办理', text: '院方保卫科尚未审批' })
  // Going back to step 1 and then to step 2 again gives the order repeated steps, which a straight
  // run would not have.
  go(1)
  go(2, 100)
  const changeClass = {
    value: '212',
    name: '服务方原因/备件/备件未到货',
    statisticsType: '服务方原因',
  }
  book(
    { kind: 'change', changeClass, reason: { id: '21', name: '备件原因/备件未到' } },
    '备件到货后尽快上门',
  )
  incident.visitStatus = 2
  go(3, 44)
  // 0.005 hours is 18 seconds, so the clock-in falls just before step 4 begins.
  incident.clockIns.push({ time: later(0.005), address: incident.customer.address })
  go(4, 0.005)

  const { files } = world
  const link = (file: StoredFile, moduleName: string) => {
    // The link gets the simulated time at the moment of the call, so the calls below must stay in
    // the order of the story.
    Object.assign(attach(file, incident.id, moduleName).link!, { userName: name, time })
    return file.id
  }
  const repair = currentOf(incident)
  const evidence = [files.addPicture('主板故障位置', 'part'), files.addVideo('修复后试机')]
  repair.sop = new Set([0, 1])
  // The entries are evaluated from top to bottom: the evidence and the start time share one
  // moment, then later(2) moves the clock to the recovery time two hours on. The files linked
  // afterwards carry that later time.
  repair.values = new Map([
    ['现场照片', { value: evidence.map((file) => link(file, 'ACT')).join() }],
    ['设备序列号', { value: incident.serial }],
    ['开始处理时间', { value: minuteText(time) }],
    ['故障恢复时间', { value: minuteText(later(2)) }],
    ['处理说明', { value: '更换主板和打印头，连续试机一小时正常。' }],
  ])
  link(
    files.addDocument('自助报到机检测报告', '主板供电不稳，已更换。', '试机一小时无异常。'),
    'INC',
  )
  link(files.addPicture('签名', 'signature'), 'CSF')
  go(5, 0.2)

  const rejection = {
    reviewer: 'coordinator',
    reason: '缺少设备铭牌照片',
    fieldNames: ['现场照片'],
    fileIds: [],
  }
  const task = rejectForm(world, incident, rejection)
  // The rejected form is submitted again before its status is set to 2 and its times are
  // rewritten.
  submitTask(task)
  task.status = 2
  task.rejection!.time = later(5)
  // A rejection entry adds no hours and keeps the clock's present time; any other entry comes two
  // hours after the one before.
  for (const entry of task.log) entry.time = later(entry.isRejection ? 0 : 2)
}

const dailyProgress = [
  '完成现场勘查，确认 12 个监控点位',
  '收银区线槽敷设完成',
  '完成弱电柜安装和 8 条网线布放',
  '安装摄像机 6 台',
  '其余 6 台摄像机安装完成',
  '两台收银机上架并联网',
]

/** The reports have the ids 9001 to 9006, for their links. */
function seedReports(world: World, incident: Incident): void {
  // One report a day: with six texts, day 0 lies 124 hours back and day 5 only 4. The plan is the
  // next day's progress without its first 完成, so day 0 plans 收银区线槽敷设, and the last day has a text
  // of its own.
  const reports = dailyProgress.map((progress, day) => ({
    id: String(9001 + day),
    incident,
    author: user.username,
    time: hoursAgo((dailyProgress.length - day) * 24 - 20),
    texts: {
      progress,
      plan: dailyProgress[day + 1]?.replace('完成', '') ?? '联调收银系统，请店长验收',
      securityCheck: '登高作业有人监护，临时用电已检查',
      abnormalFeedback: day === 3 ? '吊顶内有消防管道，两个点位需要移位' : '',
      constructionPersonCount: 2 + (day % 2),
      remarks: '',
    },
    atRisk: day === 3,
    fileIds: day % 2 ? [world.files.addPicture('施工现场').id] : [],
    receivers: ['coordinator', 'supervisor'],
    replies: [],
  }))
  world.progressReports.push(...reports)
  // The last report is 9006, written 4 hours ago, so replies from 3 and 2 hours ago follow it. The
  // first has an answer and counts as read; the second has none, which gives an unread count of 1.
  world.progressReports.at(-1)?.replies.push(
    {
      id: '9101',
      user: 'supervisor',
      time: hoursAgo(3),
      text: '联调请避开营业高峰。',
      answers: ['好的，安排在早上开门前。'],
    },
    {
      id: '9102',
      user: 'coordinator',
      time: hoursAgo(2),
      text: '明天能否完成验收？',
      answers: [],
    },
  )
}
