/*
 * Fills the world with three demo accounts and the orders 130 to 139, each set up for a different
 * case. The inner `add` builds an order, pushes it to `world.incidents.list` and returns it, so
 * the special cases are finished by changing the returned object in place. It borrows the customer
 * from an order already in the list, so orders of the same project must have been seeded before.
 * Order 136 then goes through `seedLog`, which gives it a transfer, a note, a fee and a changed
 * appointment, with times counted back from now.
 */
import dayjs from 'dayjs'
import type { Area } from '../../../api'
import { hoursAgo, timeText } from '../../../time'
import type { World } from '../../../world'
import { account } from '../../account/accounts'
import { decideBooking, requestBooking } from '../../fees/bookings'
import { feeTypes } from '../../fees/fees'
import { materials } from '../../parts/catalogue'
import { addLine } from '../../parts/lines'
import { addEvent, recordAt } from '../history/events'
import { processes, projects } from '../process'
import { currentOf, newRecord, type Incident } from '../records'
import { order, urge, type Given } from '../seed'

/**
 * The orders of the demo account `senior`: one for each entry of the "more" menu, and one with a
 * full log. `evaluator` has the two evaluations, and `luohao` is alone at a station.
 */
export const transitionOrdersArea: Area = { seed: seedTransitionOrders, routes: [] }

const senior = account({ username: 'senior', name: '许立峰', mobile: '13800010130' })

function seedTransitionOrders(world: World): void {
  world.accounts.list.push(
    senior,
    account({ username: 'evaluator', name: '苏婉', mobile: '13800010131', job: '区域协调' }),
    account({ username: 'luohao', name: '罗浩', mobile: '13800010044', stationNo: 'ZD0201' }),
  )

  // Only `number`, `project` and `service` are always needed; the rest follows from `step`. Step 0
  // gives an order 0.2 hours old with no engineer, step 1 one that is 24 hours old with the
  // handler as engineer, and steps above 1 add a visit at 16:00.
  function add(
    number: number,
    project: keyof typeof projects,
    service: string,
    given: Partial<Given>,
  ): Incident {
    const { list } = world.incidents
    // Takes the first listed order with the very same project object. If there is none, the
    // destructuring throws and seeding stops.
    const { customer } = list.find((one) => one.project === projects[project])!
    const { handler = senior.username, step = 0 } = given
    // `given` is spread last, so explicit values win over the derived ones: order 136 passes
    // `hoursOld: 40`, which replaces the 24 of its step.
    const incident = order(number, project, customer, service, {
      handler,
      engineer: step ? handler : '',
      hoursOld: step ? 24 : 0.2,
      visit: step > 1 ? [0, '16:00'] : undefined,
      ...given,
    })
    list.push(incident)
    return incident
  }
  // `begin` is in hours before now, and the planned end lies 24 hours after it. A `begin` of 15
  // gives `hoursAgo(-9)`, nine hours ahead.
  const hangUp = (reason: string, begin: number) => ({
    reason,
    begin: hoursAgo(begin),
    until: timeText(hoursAgo(begin - 24)),
  })

  add(130, 'office', '绘图仪进纸歪斜', {})
  add(131, 'office', '前台电话无拨号音', { step: 1 })
  add(132, 'office', '扫描仪搓纸轮磨损', { step: 3 })
  add(133, 'office', '会议室音箱有杂音', { step: 2 })

  // Parts: signed ones move along with a transfer, and an awaited one forbids cancelling.
  const withParts = add(134, 'office', '台式机更换硬盘与搓纸轮', { step: 2 })
  addLine(withParts, 4, materials.ssd, { barcode: 'SN260134', received: hoursAgo(2) })
  addLine(withParts, 4, materials.roller, { received: hoursAgo(2) })
  addLine(add(135, 'office', '复印机定影组件异响', { step: 1 }), 4, materials.fuser)

  const long = add(136, 'hospital', '住院部腕带打印机反复脱机', {
    step: 2,
    hoursOld: 40,
    coordination: { stage: 7, allocation: 2 },
    pastHangUps: [
      {
        ...hangUp('客户不在现场', 15),
        end: hoursAgo(12),
        fileIds: [world.files.addPicture('机房门禁', 'rack').id],
      },
    ],
    hangUp: hangUp('等待第三方配合', 1),
    reminders: [
      urge('7136', 9, '询问进度', '科室想知道今天能否修好。', '下午四点到现场。', senior.name),
      urge('7137', 3, '客户着急', '新入院病人无法打印腕带，请优先处理。'),
    ],
  })
  seedLog(world, long)

  // The project is copied with another process, so the shared `projects.office` keeps its own for
  // the other orders.
  const rated = {
    project: { ...projects.office, process: processes.freeAgent },
    handler: 'evaluator',
    coordinator: 'evaluator',
    engineer: 'fangyi',
  }
  add(137, 'office', '工位电脑批量加装内存', { ...rated, step: 2 })
  add(138, 'office', '培训室投影机吊装', { ...rated, step: 3 })

  const alone = add(139, 'office', '打印机无法双面打印', { handler: 'luohao' })
  // The customer came from another order, so a changed copy is assigned; writing to its fields
  // could move that order's customer too.
  alone.customer = {
    ...alone.customer,
    company: '远航保险浙江分公司',
    address: '浙江省杭州市西湖区文三路 478 号 9 楼',
    latitude: 30.27652,
    longitude: 120.12563,
  }
}

/** A transfer from a colleague, a note, a fee and a changed appointment. */
function seedLog(world: World, incident: Incident): void {
  // Fetched before the new record is pushed, because the leaving time below belongs to the old
  // one.
  const before = currentOf(incident)
  const time = hoursAgo(18)
  addEvent(incident, { username: 'zhaolei' }, 'transfer', { receiver: senior.username, time })
  before.left = time
  // Must run before the push: the earlier records are ascribed to the colleague, the one added
  // next is not.
  for (const record of incident.records) record.operator = 'zhaolei'
  // Repeats the old step and starts at the moment the old record ends, so the transfer changes the
  // person without moving the order on.
  incident.records.push(newRecord(before.step, time))

  addEvent(incident, senior, 'note', {
    reason: '客户沟通',
    text: '护士长要求避开上午查房时间，从住院部东门进。',
    time: hoursAgo(16),
  })
  // The step name is looked up for the same moment as `applied`, ten hours ago, which is after the
  // transfer of eighteen hours ago.
  incident.fees.push({
    id: 'tf-136',
    incident,
    side: 'downstream',
    stepName: recordAt(incident, hoursAgo(10)).step.name,
    type: feeTypes.toll,
    amount: 45,
    reason: '从嘉定备件库取件，往返高速。',
    fileIds: [world.files.addPicture('通行费发票', 'receipt').id],
    applicant: senior.username,
    approver: incident.coordinator,
    applied: hoursAgo(10),
    status: 'approved',
    opinion: '同意',
  })
  // Asks for the visit time the order already has, so the appointment stays as seeded and the
  // earlier one is made up below.
  const change = requestBooking(world, {
    incident,
    kind: 'change',
    approvalNum: 1,
    applicant: senior.username,
    visitTime: incident.visitTime,
    remarks: '科室昨天下午不便接待',
    reason: { id: '11', name: '客户原因/客户要求改期' },
  })
  decideBooking(change, 1, '同意')
  const previousTime = dayjs(incident.visitTime).subtract(1, 'day').toDate()
  // Comes after the decision, so these times replace whatever the two calls have set: asked 11
  // hours ago, decided 10 hours ago, moved from the day before.
  Object.assign(change, { previousTime, applied: hoursAgo(11), decided: hoursAgo(10) })
}
