/*
 * Seeds a demo account with its orders, fees in several states and three booking requests. New
 * orders come from `addApplicantOrder`, which borrows the customer of an order already in the
 * world, so the basic orders have to be seeded first. A fee is pushed onto its order as waiting,
 * and decided ones then pass through `decideFee`, as in the review route. The order numbers 170 to
 * 177 run on across both seeding functions.
 */
import dayjs from 'dayjs'
import { hoursAgo } from '../../time'
import type { World } from '../../world'
import { account } from '../account/accounts'
import { attach } from '../files/files'
import type { projects } from '../incident/process'
import { currentOf, type Incident } from '../incident/records'
import { order } from '../incident/seed'
import { requestBooking } from './bookings'
import { decideFee, feeTypes, type Fee, type FeeType } from './fees'

/** Adds an order of the demo account `applicant`, at the customer of the project's first order. */
export function addApplicantOrder(
  { incidents }: World,
  number: number,
  project: keyof typeof projects,
  service: string,
  given: Partial<Parameters<typeof order>[4]>,
): Incident {
  // The key type covers every project, so adding a project means adding the id of an existing
  // order here.
  const at = {
    office: '30001',
    bank: '30002',
    network: '30003',
    hospital: '30006',
    stores: '30028',
  }
  // `given` is spread last and replaces these defaults: order 174 gets the handler `supervisor`. A
  // key given as undefined replaces its default as well.
  const incident = order(number, project, incidents.find(at[project]).customer, service, {
    handler: 'applicant',
    engineer: 'applicant',
    hoursOld: 30,
    visit: [0, '09:00'],
    ...given,
  })
  incidents.list.push(incident)
  return incident
}

export function seedFees(world: World): void {
  world.accounts.list.push(
    account({ username: 'applicant', name: '唐文博', mobile: '13800010170' }),
  )

  function fee(
    id: string,
    incident: Incident,
    type: FeeType,
    amount: number,
    reason: string,
    given: Partial<Fee> = {},
  ): Fee {
    const photo = attach(world.files.addPicture(`${type.name}凭证`, 'receipt'), '', 'TFSQ')
    // The step name is copied now, so it stays as it was when the order later moves on. Applicant
    // and approver default to the order's engineer and coordinator.
    const added: Fee = {
      id,
      incident,
      side: 'downstream',
      stepName: currentOf(incident).step.name,
      type,
      amount,
      reason,
      fileIds: [photo.id],
      applicant: incident.engineer,
      approver: incident.coordinator,
      applied: hoursAgo(3),
      status: 'waiting',
      opinion: '',
      ...given,
    }
    incident.fees.push(added)
    return added
  }
  const { toll, carrying, distance, overtime } = feeTypes
  const existing = (id: string) => world.incidents.find(id)

  fee('8003', existing('30027'), carrying, 300, '空调室内机需两人搬至 12 楼，货梯停用。')
  const refused = fee('8002', existing('30034'), toll, 68, '往返走外环高速。')
  decideFee(refused, 'refused', '缺少通行费发票')

  // Two orders without any fee, one with a fee in each state, and one whose project has no approver.
  addApplicantOrder(world, 170, 'office', '复印机移机并调试', { step: 5 })
  addApplicantOrder(world, 171, 'office', '会议室大屏更换电源板', { step: 5 })
  const busy = addApplicantOrder(world, 172, 'hospital', '急诊挂号机夜间抢修', {
    step: 5,
    partyaNo: 'RH-20417',
  })
  fee('8004', busy, overtime, 200, '急诊不能停机，23:00 至次日 1:30 现场抢修。')
  fee('8005', busy, overtime, 260, '夜间抢修，向甲方结算。', { side: 'upstream', fileIds: [] })
  // Applied 20 hours ago, this fee is older than the two waiting ones, which keep the default of 3
  // hours.
  const approved = fee('8006', busy, distance, 120.5, '从金山赶往现场。', { applied: hoursAgo(20) })
  decideFee(approved, 'approved', '里程属实')
  const unproven = fee('8007', busy, toll, 85, '夜间走高速。', { applied: hoursAgo(21) })
  decideFee(unproven, 'refused', '发票日期与上门日期不符')
  addApplicantOrder(world, 173, 'stores', '门店机柜整理', { step: 4 })

  // A closing that waits for its review.
  addApplicantOrder(world, 174, 'office', '打印机定影器更换', {
    step: 5,
    handler: 'supervisor',
    approver: 'supervisor',
  })
}

export function seedBookings(world: World): void {
  // Starts the list afresh before the requests below; resetting it after them would drop whatever
  // they had added.
  world.bookings = []
  const applicant = 'applicant'
  // Counts from midnight today, so the time of seeding doesn't matter: `inDays(2, 14)` is 14:00 on
  // the day after tomorrow.
  const inDays = (days: number, hour: number) =>
    dayjs().startOf('day').add(days, 'day').hour(hour).toDate()
  // At step 1 the explicit undefined overrides the default visit, which leaves the order without
  // one. Step 2 gets a visit tomorrow at 10:00.
  const coordinated = (number: number, service: string, step: number) =>
    addApplicantOrder(world, number, 'hospital', service, {
      step,
      coordination: { stage: 7 },
      visit: step > 1 ? [1, '10:00'] : undefined,
    })

  // `applied` is set on the returned booking, which backdates the request by two hours.
  requestBooking(world, {
    incident: coordinated(175, '检验科打印机卡纸', 2),
    kind: 'change',
    approvalNum: 1,
    applicant,
    visitTime: inDays(2, 14),
    reason: { id: '11', name: '客户原因/客户临时有事' },
    remarks: '科室明天上午盘点，已与护士长约到后天下午。',
  }).applied = hoursAgo(2)
  requestBooking(world, {
    incident: coordinated(176, '自助缴费机更换读卡器', 2),
    kind: 'change',
    approvalNum: 2,
    applicant,
    visitTime: inDays(3, 10),
    reason: { id: '21', name: '备件原因/备件未到货' },
    remarks: '读卡器预计后天到货。',
  }).applied = hoursAgo(5)
  requestBooking(world, {
    incident: coordinated(177, '分诊台显示屏无信号', 1),
    kind: 'appointment',
    approvalNum: 1,
    applicant,
    visitTime: inDays(1, 15),
    remarks: '避开上午就诊高峰。',
  }).applied = hoursAgo(1)
}
