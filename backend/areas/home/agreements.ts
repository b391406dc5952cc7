/*
 * Serves the supplement agreements and records who has accepted them. The agreements are built
 * once at load and shared by all users; what differs per user is the set of pending ids in
 * world.home.pendingAgreements. Listing splits the agreements by that set, and saving takes an id
 * out of it, so the agreement moves to the other list on the next request.
 */
import { dateFromToday } from '@/core/values/dates'
import * as api from '@/data/home/endpoints'
import type { SupplementAgreement } from '@/data/home/records'
import { handle, Refusal, type Call } from '../../api'
import { agreement } from '../account/agreements'

const agreements: SupplementAgreement[] = [
  agreement('服务费结算补充协议', {
    '一、结算周期': [
      '工单关单满三天后，服务费转入可提现余额。',
      '提现申请在五个工作日内完成审核和付款。',
    ],
    '二、特殊费用': ['高速通行费、停车费等特殊费用须在关单前申请，并上传票据。'],
  }),
  agreement('现场作业安全承诺', {
    '一、作业要求': ['拆机前断开电源并佩戴防静电手环。', '登高作业须有第二人在场。'],
    '二、事故报告': ['发生人身或设备事故时，应立即停止作业并通知区域协调。'],
  }),
].map((text, index) => {
  // The first agreement gets XY1 and offset -20, the second XY2 and offset -40.
  const id = `XY${index + 1}`
  return { ...text, id, protocolId: id, updateDate: dateFromToday(-20 * (index + 1), 'day') }
})

/** The ids of the agreements that each user has yet to accept. All others count as accepted. */
export const createPendingAgreements = () =>
  new Map([['newcomer', new Set(agreements.map(({ id }) => id))]])

const pendingOf = ({ world, user }: Call) => world.home.pendingAgreements.get(user.username)

export const agreementRoutes = [
  handle(api.supplementProtocol, (call) => ({
    isSupplement: agreements.filter(({ id }) => pendingOf(call)?.has(id)),
    recordList: agreements.filter(({ id }) => !pendingOf(call)?.has(id)),
  })),

  handle(api.saveSupplementProtocol, (call) => {
    const { protocolId } = call.fields
    if (!agreements.some(({ id }) => id === protocolId)) throw new Refusal('协议不存在')
    // A user without a pending set, or an id accepted earlier, changes nothing and raises no
    // refusal.
    pendingOf(call)?.delete(protocolId)
  }),
]
