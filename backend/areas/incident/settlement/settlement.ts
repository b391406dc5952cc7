/*
 * Builds the settlement preview of an order and keeps track of the step in which it was confirmed.
 * The preview route computes the bill afresh, and the confirming route stores the id of the
 * current step record in `confirmedIn`. `checkSettled` compares that id with the current record,
 * so a confirmation counts for one step and lapses once the order moves on.
 */
import type { BillPreview, SettlementEntry } from '@/data/incident/settlement/billPreview'
import { getIncBillWin, saveIncBillLog } from '@/data/incident/settlement/endpoints'
import { handle, notFound, Refusal, type Call, type Sent } from '../../../api'
import { feeTypes } from '../../fees/fees'
import { currentOf, type Incident } from '../records'

export const settlementRoutes = [
  handle(getIncBillWin, (call) => {
    const incident = incidentByCode(call, call.fields.incidentCode)
    if (incident.settlement?.status === 'unavailable') {
      return {
        code: 403,
        data: { ...billOf(incident), settlementErrorMsg: '该项目未配置结费规则，请联系项目经理' },
      }
    }
    return {
      data: billOf(incident),
      proApplayTypes: Object.values(feeTypes).map(({ name }, index) => ({
        name,
        remarks: index ? null : '凭票据实报实销。',
      })),
    }
  }),

  handle(saveIncBillLog, (call) => {
    const incident = incidentByCode(call, call.fields.incCode)
    const { settlement } = incident
    // Status 2, 'unavailable' and an order without a settlement all end here, so `confirmedIn` is
    // written for 0 and 1 alone.
    if (settlement?.status !== 0 && settlement?.status !== 1) throw new Refusal('此工单不能结费')
    settlement.confirmedIn = currentOf(incident).id
  }),
]

/** The approver of a closing gets no preview, because the sender has already confirmed it. */
export const asksSettlement = ({ settlement, approver }: Incident): boolean =>
  settlement !== undefined && !approver

/** Refuses to move an order whose settlement has not been confirmed in its current step. */
export function checkSettled(incident: Incident): void {
  // An order that asks for no settlement passes at once. One that was never confirmed has an
  // undefined `confirmedIn`, which differs from the record id and is refused.
  if (asksSettlement(incident) && incident.settlement?.confirmedIn !== currentOf(incident).id) {
    throw new Refusal('请先确认结费预览')
  }
}

function incidentByCode({ world }: Call, code: string): Incident {
  return world.incidents.list.find((one) => one.code === code) ?? notFound('工单不存在')
}

const anomalies = {
  1: { settlementErrorMsg: '下游结费高于上游结费；上门里程未填写', upErrorMsg: null },
  2: { settlementErrorMsg: '服务站未签订结费协议', upErrorMsg: '上游价格表已过期' },
}

function billOf({ code, service, settlement, commission = 120 }: Incident): Sent<BillPreview> {
  // 'unavailable' and a missing settlement have no number and are shown as 2.
  const status = typeof settlement?.status === 'number' ? settlement.status : 2
  const visit = { settlementType: '上门费', money: 60, record: '市区 20 公里以内' }
  const work = (money: number) => ({ settlementType: '服务费', money, record: service.join('、') })
  // With the default commission of 120, status 1 gives 60 + 90 = 150 upstream against 60 + 120 =
  // 180 downstream, which matches its message. The other statuses give 60 + 180 = 240 upstream.
  const up = [visit, work(status === 1 ? commission - 30 : commission + 60)]
  const down = [visit, work(commission)]
  return {
    incCode: code,
    settlementStatus: status,
    ...(status ? anomalies[status] : { settlementErrorMsg: null, upErrorMsg: null }),
    downErrorMsg: null,
    upStatus: status === 2 ? 1 : 0,
    downStatus: 0,
    up: {
      upTotalMoney: totalOf(up),
      upField: JSON.stringify({ 城市级别: '一线城市', 服务类型: '现场维修' }),
      upDetail: JSON.stringify(up),
    },
    down: { downTotalMoney: totalOf(down), downField: '{}', downDetail: JSON.stringify(down) },
  }
}

const totalOf = (entries: SettlementEntry[]) =>
  entries.reduce((sum, { money }) => sum + Number(money), 0)
