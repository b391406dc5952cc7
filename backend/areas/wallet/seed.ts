/*
 * Fills the wallet with payees, earnings and withdrawal batches. It builds on accounts and
 * incidents that are already in the world, and adds more of both. `seedPayees` gives accounts
 * their identity details and cards. In `seedEarnings`, `close` turns past days into closed orders
 * and their commissions, `incentives` derives further earnings from the same orders, and
 * `withdraw` bundles either kind into a batch.
 */
import { daysAgo } from '../../time'
import type { World } from '../../world'
import { account } from '../account/accounts'
import { projects } from '../incident/process'
import type { Incident } from '../incident/records'
import { finished } from '../incident/seed'
import { addBatch, commissionOf, type Batch, type StoredEarning } from './earnings'
import type { Payee } from './identity'

export function seedWallets(world: World): void {
  seedPayees(world)
  seedEarnings(world)
}

function seedPayees(world: World): void {
  const serviceProviders = [
    ['unverified', '孙浩然', '13800012201'],
    ['verifyfailed', '高子轩', '13800012202'],
    ['verifying', '唐雨桐', '13800012203'],
    ['platform', '冯立新', '13800012204'],
    ['platformerr', '邓文博', '13800012205'],
  ] as const
  for (const [username, name, mobile] of serviceProviders) {
    world.accounts.list.push(account({ username, name, mobile, job: '服务商工程师', isSpUser: 1 }))
  }

  const pictures = {
    idCardJust: world.files.addPicture('身份证头像面', 'portrait').id,
    idCardBack: world.files.addPicture('身份证国徽面', 'receipt').id,
    signature: world.files.addPicture('电子签名', 'signature').id,
  }
  const nothingEntered = { icard: '', idCardJust: '', idCardBack: '', signature: '' }

  // The account has to be listed by now, since its name and mobile fill the card. A mobile ending
  // in 2204 gives the card id `YHK2204`.
  function add(user: string, isCertification: 0 | 1 | 2 | 3, platformCard?: Payee['platformCard']) {
    const { name: username = '', mobile = '' } = world.accounts.find(user) ?? {}
    const digits = mobile.slice(-4)
    // Only state 0 leaves the identity fields empty; 1, 2 and 3 all come with pictures and a
    // number.
    const entered = isCertification ? { ...pictures, icard: `31010419900312${digits}` } : undefined
    const card = {
      id: `YHK${digits}`,
      status: '1',
      openAccountName: username,
      bankCardNumber: `622202100100000${digits}`,
      bankName: '江南银行',
      subBranchName: '上海徐汇支行',
      city: '上海市',
      mobile,
    }
    world.wallet.payees.set(user, {
      realName: { username, mobile, sex: 1, ...(entered ?? nothingEntered), isCertification },
      cards: isCertification === 1 ? [card] : [],
      platformCard,
    })
  }

  add('engineer', 1)
  add('provider', 1)
  add('unverified', 0)
  add('verifyfailed', 2)
  add('verifying', 3)
  add('platform', 1, { holder: '冯立新', number: '6217001180000008866' })
  // This holder lacks the last character of the account's name, whereas the one above matches in
  // full.
  add('platformerr', 1, { holder: '邓文', number: '6217001180000007755' })
}

const jobs = [
  ['office', '打印机更换定影器', 65],
  ['office', '台式机更换硬盘', 80],
  ['bank', '自助柜员机读卡器更换', 120],
  ['office', '会议室投影仪除尘', 45.1],
  ['office', '复印机卡纸维修', 70.2],
] as const

function seedEarnings(world: World): void {
  const { list } = world.incidents
  // Shared by all calls of `close`, so that the orders of different engineers get successive
  // numbers.
  let number = 260

  /** Closes one order for each of the given days before today, and returns their commissions. */
  const close = (engineer: string, days: number[]) =>
    days.flatMap((day, index) => {
      // Each call starts again from the first job and repeats after five, so the sixth day gets
      // the first job once more.
      const [project, service, commission] = jobs[index % jobs.length] ?? jobs[0]
      // The customer is taken from an order already listed for the same project. Without one, the
      // day yields no order and uses up no number.
      const at = list.find((one) => one.project === projects[project])?.customer
      if (!at) return []
      const given = { engineer, handler: engineer, commission }
      const incident = finished(number++, project, at, service, day, given)
      list.push(incident)
      return commissionOf(world, incident)
    })

  function incentive(incident: Incident, typeName: string, basic: number): StoredEarning {
    const { earned } = commissionOf(world, incident)
    // The id depends on the order alone, so a second incentive for one order would replace the
    // first in the map.
    const id = `JL${incident.id}`
    const earning = {
      id,
      kind: 1,
      incident,
      earned,
      typeName,
      basic,
      special: 0,
      reward: 0,
    } as const
    world.wallet.earnings.set(id, earning)
    return earning
  }
  // Even positions get 20.2 and odd ones 15.1: three commissions yield 20.2, 15.1 and 20.2.
  const incentives = (commissions: StoredEarning[]) =>
    commissions.map(({ incident }, index) =>
      index % 2
        ? incentive(incident, '及时完工激励', 15.1)
        : incentive(incident, '客户好评激励', 20.2),
    )
  const withdraw = (items: StoredEarning[], status: Batch['status'], days: number) =>
    addBatch(world, items, status, daysAgo(days))

  // `provider` has every stage and status, and more than a page to withdraw.
  incentives(close('provider', [1, 2]).slice(0, 1))
  const withdrawable = close('provider', [4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16])
  incentives(withdrawable.slice(0, 3))
  // Matched by position to the 13 commissions. From the seventh on there is no entry, and
  // `Object.assign` skips undefined.
  const adjustments = [{ special: 35.5, reward: 10 }, { reward: -15 }, {}, {}, {}, { held: true }]
  withdrawable.forEach((earning, index) => Object.assign(earning, adjustments[index]))
  // Status, days since the withdrawal, and days since each order was closed. The last are larger,
  // because an order closes before its commission is withdrawn: 17 and 18 against 1.
  const batches = [
    [1, 1, [17, 18]],
    [3, 4, [19, 20]],
    [2, 9, [21]],
    [4, 20, [25, 27]],
    [4, 35, [40, 44]],
  ] as const
  for (const [status, day, closedOn] of batches) {
    const commissions = close('provider', [...closedOn])
    withdraw(commissions, status, day)
    // Incentives get a batch of their own, so these five rows make eight batches.
    if (status === 1 || status === 4) withdraw(incentives(commissions), status, day)
  }

  incentives(close('unverified', [4, 6, 9, 1]))
  incentives(close('platform', [4, 6, 9]))
  close('platformerr', [5, 7])
  // The home area adds this account.
  close('newcomer', [4, 5])

  // `engineer` earns from the orders that other areas have seeded.
  const own = list.filter(({ engineer, state }) => engineer === 'engineer' && state === 'closed')
  const commissions = own.slice(0, 5).map((incident) => commissionOf(world, incident))
  withdraw(commissions.slice(-1), 4, 2)
  // Each of these orders gets an incentive, but only the last incentive is withdrawn.
  withdraw(incentives(commissions).slice(-1), 3, 1)
}
