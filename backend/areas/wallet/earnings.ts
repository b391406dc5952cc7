/*
 * Keeps engineers' earnings and turns them into withdrawal batches. An earning's stage is never
 * stored: `stageOf` derives it from the batch, if there is one, and otherwise from the time since
 * it was earned. Commissions come into being when `earningsOf` meets a closed order, so the lists,
 * counts and sums all start from that function. `addBatch` links batch and earnings both ways, and
 * that link is what moves an earning on from the withdrawable stage.
 */
import dayjs from 'dayjs'
import { dateTimeText } from '../../../src/core/values/dates'
import { sumMoney } from '../../../src/core/values/money'
import { splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/wallet/endpoints'
import type { Earning, EarningKind, Stage } from '../../../src/data/wallet/records'
import { handle, page, Refusal, type Call, type Sent } from '../../api'
import type { World } from '../../world'
import { currentOf, type Incident } from '../incident/records'
import { boundCard, payeeOf } from './identity'

export interface Batch {
  id: string
  code: string
  time: Date
  /** 1 applied, 2 rejected, 3 being paid, 4 paid. */
  status: 1 | 2 | 3 | 4
  /**
   * The same objects as in `wallet.earnings`, not copies.
   */
  items: StoredEarning[]
}

/** A work order's commission, or an incentive for a work order. */
export interface StoredEarning {
  id: string
  kind: EarningKind
  incident: Incident
  earned: Date
  basic: number
  special: number
  reward: number
  /** An incentive's type. */
  typeName?: string
  /** Listed as withdrawable, but blocked from withdrawal. */
  held?: boolean
  /**
   * Missing until the earning is put into a withdrawal.
   */
  batch?: Batch
}

const confirmationDays = 3
/**
 * Keeps the time of day: something earned on the 1st at 10:00 can be withdrawn from the 4th at
 * 10:00.
 */
const withdrawableFrom = ({ earned }: StoredEarning) => dayjs(earned).add(confirmationDays, 'day')

/**
 * 0 is still in the waiting period, 1 can be withdrawn, 2 is in a batch that isn't paid, 3 is
 * paid. A batch takes precedence over the date, and its statuses 1, 2 and 3 all give stage 2. At
 * the exact end of the waiting period `isAfter` is false, so the stage is already 1.
 */
function stageOf(earning: StoredEarning): Stage {
  if (earning.batch) return earning.batch.status === 4 ? 3 : 2
  return withdrawableFrom(earning).isAfter(dayjs()) ? 0 : 1
}

/**
 * A held earning still counts and is listed in stage 1; it just can't be put into a batch.
 */
const isWithdrawable = (earning: StoredEarning) => stageOf(earning) === 1 && !earning.held
const businessTypeOf = ({ incident }: StoredEarning) => (incident.project.id === '2102' ? 0 : 1)
const totalOf = (earnings: StoredEarning[]) =>
  sumMoney(earnings.flatMap(({ basic, special, reward }) => [basic, special, reward]))
const statusNames = { 1: '申请中', 2: '驳回', 3: '打款中', 4: '已打款' }
const statusNameOf = ({ status }: Batch) => statusNames[status]

/** The commission of a closed order. It is created when it is first asked for. */
export function commissionOf({ wallet }: World, incident: Incident): StoredEarning {
  // Derived from the order, so asking again finds the same earning instead of making a second one.
  const id = `TC${incident.id}`
  const { commission = 80, fees } = incident
  // An existing earning is returned as it is, so its amounts stay as they were when first
  // computed, and fees approved afterwards don't alter it. On the first call `special` adds up the
  // approved downstream fees, taking the confirmed amount where there is one and the claimed
  // amount otherwise.
  const earning = wallet.earnings.get(id) ?? {
    id,
    kind: 0,
    incident,
    earned: currentOf(incident).left ?? new Date(),
    basic: commission,
    special: sumMoney(
      fees
        .filter(({ side, status }) => side === 'downstream' && status === 'approved')
        .map((fee) => fee.confirmedAmount ?? fee.amount),
    ),
    reward: 0,
  }
  // The stored object must be the one returned, because `addBatch` later writes `batch` onto it.
  wallet.earnings.set(id, earning)
  return earning
}

export function addBatch(
  { wallet }: World,
  items: StoredEarning[],
  status: Batch['status'] = 1,
  time = new Date(),
): Batch {
  // Numbered by the count of batches: with 11 present the next gets "0012", id "PC0012" and a code
  // of "TX", the date and "0012". Numbers stay unique only as long as no batch is taken out of the
  // list.
  const number = String(wallet.batches.length + 1).padStart(4, '0')
  const code = `TX${dayjs(time).format('YYYYMMDD')}${number}`
  const batch = { id: `PC${number}`, code, time, status, items }
  // From here on `stageOf` reports these earnings as being in a batch.
  for (const item of items) item.batch = batch
  wallet.batches.push(batch)
  return batch
}

/** The user's commissions and incentives, newest first. */
function earningsOf({ world, user }: Call): StoredEarning[] {
  const isOwn = ({ engineer }: Incident) => engineer === user.username
  // Has to run before the map is read below, or orders closed since the last request would be
  // missing.
  for (const incident of world.incidents.list.filter(isOwn)) {
    if (incident.state === 'closed') commissionOf(world, incident)
  }
  // Ownership is decided by the order's engineer, for incentives as well as commissions.
  return [...world.wallet.earnings.values()]
    .filter(({ incident }) => isOwn(incident))
    .sort((one, other) => +other.earned - +one.earned)
}

/**
 * The stage is worked out at the time of the call, so an earning passes from 0 to 1 without
 * anything being written.
 */
const inStage = (call: Call, stage: number) =>
  earningsOf(call).filter((earning) => stageOf(earning) === stage)

/** What a list request asks for by `type` and `tc`. */
const listed = (call: Call<{ type: string; tc: string }>) =>
  inStage(call, Number(call.fields.type)).filter(({ kind }) => kind === Number(call.fields.tc))

/**
 * Earnings without a batch become an empty array and vanish in `flatMap`. The `Set` compares by
 * identity, so three earnings that share a batch yield it once.
 */
const batchesOf = (earnings: StoredEarning[]) =>
  [...new Set(earnings.flatMap(({ batch }) => batch ?? []))].sort(
    (one, other) => +other.time - +one.time,
  )

function rowOf(earning: StoredEarning): Sent<Earning> {
  const { id, incident, earned, batch } = earning
  const row = { id, projectName: incident.project.name, incidentCode: incident.code }
  // Kind 1 is an incentive, whose row has a single amount. A commission's row, below, lists its
  // parts as well as their total.
  if (earning.kind === 1) {
    return {
      ...row,
      createDate: dateTimeText(earned),
      commissionAmount: totalOf([earning]),
      commissionMode: 0,
      commissionTypeName: earning.typeName,
      statusName: batch ? statusNameOf(batch) : null,
    }
  }
  return {
    ...row,
    completionTime: dateTimeText(earned),
    permissionWithdrawalTime: dateTimeText(withdrawableFrom(earning)),
    specialExpenses: earning.special,
    basicCommission: earning.basic,
    rpMoney: earning.reward,
    commission: totalOf([earning]),
    businessType: businessTypeOf(earning),
    isWithdrawal: isWithdrawable(earning) ? 1 : 0,
    withdrawalStatus: batch?.status ?? null,
  }
}

function batchRowOf(batch: Batch) {
  // The first item speaks for the whole batch, since `toWithdrawal` doesn't mix business types
  // among commissions. Incentives and an empty batch give null.
  const [first] = batch.items
  return {
    id: batch.id,
    withdrawalBatchesCode: batch.code,
    withdrawalStatus: batch.status,
    withdrawalStatusName: statusNameOf(batch),
    withdrawalTime: dateTimeText(batch.time),
    money: totalOf(batch.items),
    businessType: first?.kind === 0 ? businessTypeOf(first) : null,
  }
}

export const earningRoutes = [
  handle(api.getAmountCount, (call) => {
    // Sums are sent as text with two decimals, so 80 becomes "80.00".
    const sum = (stage: Stage) => totalOf(inStage(call, stage)).toFixed(2)
    return { data: { dQrMoney: sum(0), dTxMoney: sum(1), yTxMoney: sum(3) } }
  }),

  // A tab's count includes both commissions and incentives.
  handle(api.getWithdrawalCount, (call) => ({
    data: {
      dQrCount: inStage(call, 0).length,
      dTxCount: inStage(call, 1).length,
      txzCount: batchesOf(inStage(call, 2)).length,
      ytxCount: batchesOf(inStage(call, 3)).length,
    },
  })),

  handle(api.getSpIncidentList2, (call) => page(call, listed(call).map(rowOf))),
  handle(api.getSpWithdrawalBatchesList, (call) =>
    page(call, batchesOf(listed(call)).map(batchRowOf)),
  ),
  handle(api.getBatchItems, (call) => {
    // Searches only the caller's own earnings of the requested stage and kind, so a batch id alone
    // isn't enough: `type` and `tc` must fit it too.
    const items = listed(call).filter(({ batch }) => batch?.id === call.fields.withdrawalBatchesId)
    return page(call, items.map(rowOf))
  }),

  handle(api.toWithdrawal, (call) => {
    const { spIncidentIds, businessType, tc } = call.fields
    if (!boundCard(payeeOf(call))) throw new Refusal('没有绑定银行卡，请先绑定后再提现')
    const ids = splitIds(spIncidentIds)
    // Drops whatever is unknown, someone else's, of the other kind, held or not yet due; the
    // comparison of lengths below then notices the gap.
    const items = earningsOf(call).filter(
      (earning) =>
        ids.includes(earning.id) && earning.kind === Number(tc) && isWithdrawable(earning),
    )
    // All or nothing: three ids of which one is held leave two items, and the request is refused
    // rather than cut down. An empty selection is refused as well.
    if (!ids.length || items.length !== ids.length) {
      throw new Refusal('所选工单中有不可提现的工单，请刷新后重试')
    }
    // Applies to commissions only, for which `tc` is 0. The type is turned into text because the
    // request sends it that way.
    if (!Number(tc) && items.some((item) => String(businessTypeOf(item)) !== businessType)) {
      throw new Refusal('不同类型的工单不能一起提现')
    }
    // Runs after all checks, as it changes the earnings at once. The same request sent again finds
    // them in a batch and is refused.
    return { data: { withdrawalBatchesCode: addBatch(call.world, items).code } }
  }),
]
