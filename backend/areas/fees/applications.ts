/*
 * Takes fee applications for the downstream and the upstream side of an order, and takes refused
 * ones again. Both ways in go through readApplication, which checks the form and returns the
 * fields of a fee, including its first status. A new fee is built around those fields and added to
 * its incident, while a resubmitted one is overwritten in place and keeps its id. The form routes
 * offer the same types and approvers that readApplication later checks against, so the two stay in
 * step.
 */
import { randomUUID } from 'node:crypto'
import { isPositiveDecimal } from '@/core/values/money'
import * as api from '@/data/fees/endpoints'
import type { FeeApplication, FeeFields } from '@/data/fees/records'
import type { OrderId } from '@/data/incident/order/incidentDetail'
import { handle, Refusal, type AsText, type Call } from '../../api'
import { sysFileOf } from '../files/files'
import { nameOf } from '../incident/people'
import {
  currentIncidentOf,
  currentOf,
  incidentOf,
  removeException,
  type Incident,
} from '../incident/records'
import { feesOf, feeTypes, filesOfFee, findFee, specialCostOf, type Fee } from './fees'

/** A fee below this many yuan is approved at once. */
const reviewLimit = 50

const types = Object.values(feeTypes)

/** Applying for a fee, and applying again after a refusal. */
export const applicationRoutes = [
  handle(api.apSpecExPage, (call) => {
    const config = configOf(call)
    // The first approver is preselected. An engineering project has none, and then both defaults
    // are null.
    const [first] = config.approvalPerson
    return {
      data: {
        ...config,
        defaultApproverId: first?.id ?? null,
        defaultApproverName: first?.userNameCn ?? null,
      },
    }
  }),
  handle(api.apSpecExUpPage, (call) => ({
    data: { ...configOf(call), isBack: 0, whetherUpstreamSpecialApproval: null },
  })),

  handle(api.specialFeeApplied, (call) => historyOf(call, 'downstream')),
  handle(api.specialFeeUpApplied, (call) => historyOf(call, 'upstream')),

  handle(api.apSpecEx, (call) => receiptOf(apply(call, 'downstream'), call)),
  handle(api.apSpecExUp, (call) => void apply(call, 'upstream')),

  handle(api.resubmit, (call) => {
    // Uses the same guard as the submission, so the form opens only for a fee that could be sent
    // again.
    const fee = refusedFeeOf(call)
    return {
      warnMsg: `驳回原因：${fee.opinion}`,
      historySpecialCostApply: specialCostOf(fee, call),
      applyTypeList: types.map((type) => ({
        ...type,
        applyTypeName: type.name,
        type: 'subsidy_type' as const,
      })),
      userList: approversOf(fee.incident, call),
      fileList: filesOfFee(fee, call).map((file) => sysFileOf(file, call)),
    }
  }),

  handle(api.resubmitSpecialCost, (call) => {
    const fee = refusedFeeOf(call)
    // readApplication throws before anything is assigned, so a faulty form leaves the refused fee
    // as it was. On success, the new status replaces "refused", which makes a second resubmission
    // fail in refusedFeeOf.
    Object.assign(fee, readApplication(call, fee.incident))
    // Refusing a downstream fee added an exception with the fee's id as its task; the new
    // application settles it.
    removeException(fee.incident, fee.id)
    return receiptOf(fee, call)
  }),
]

/** Engineering projects have no approver configured. */
const approversOf = ({ project, coordinator }: Incident, call: Call) =>
  (project.type === 'engineering' ? [] : [coordinator, 'supervisor']).map((id) => ({
    id,
    userNameCn: nameOf(call, id),
  }))

const configOf = (call: Call<OrderId>) => ({
  types,
  approvalPerson: approversOf(incidentOf(call), call),
  isAreaApproval: 1,
})

const historyOf = (call: Call<OrderId>, side: Fee['side']) => ({
  data: feesOf(incidentOf(call))
    .filter((fee) => fee.side === side)
    .map((fee) => specialCostOf(fee, call)),
})

/**
 * Goes through specialCostOf because the client expects the numeric status code, not the internal
 * word.
 */
function receiptOf(fee: Fee, call: Call) {
  const { specialCostId, approvalStatus } = specialCostOf(fee, call)
  const projectId = fee.incident.project.id
  return { data: { specialCostId, approvalStatus, projectId, groupId: '' } }
}

/**
 * The step name is stored as text, so the fee still shows where it was applied for after the order
 * has moved on.
 */
function apply(call: Call<AsText<FeeApplication>>, side: Fee['side']): Fee {
  const incident = currentIncidentOf(call)
  const fee: Fee = {
    id: randomUUID(),
    incident,
    side,
    stepName: currentOf(incident).step.name,
    applicant: call.user.username,
    ...readApplication(call, incident),
  }
  // The fee is added only once it is complete; a failed check has thrown by now and leaves no
  // trace.
  incident.fees.push(fee)
  return fee
}

function refusedFeeOf(call: Call<{ specialCostId: string }>): Fee {
  const fee = findFee(call)
  if (fee.applicant !== call.user.username) throw new Refusal('只能重新提交本人的特费申请')
  if (fee.status !== 'refused') throw new Refusal('该特费申请已重新提交')
  return fee
}

/** Checks what a form has sent, and returns it as fields of a fee. */
function readApplication(call: Call<FeeFields | AsText<FeeFields>>, incident: Incident) {
  const { applyType, applyAmount, reason, approvePerson, applyFile } = call.fields
  // The field may arrive as text or as another type, while the values are strings such as "1".
  const type = types.find(({ value }) => value === String(applyType))
  if (!type) throw new Refusal('特费类型不存在')
  if (!isPositiveDecimal(applyAmount)) throw new Refusal('申请金额不正确')
  if (!reason) throw new Refusal('请填写申请原因')
  // The list is worked out again from the incident, so an approver of another order is refused.
  // With the empty list of an engineering project, no id passes.
  if (!approversOf(incident, call).some(({ id }) => id === approvePerson)) {
    throw new Refusal('审批人不存在')
  }
  const amount = Number(applyAmount)
  // An amount of 49.99 is approved at once; exactly 50 waits for the approver.
  const isSmall = amount < reviewLimit
  // Used for a new and a repeated application alike: applied is reset, so a resubmitted fee sorts
  // as the newest, and a waiting one loses its old opinion. An empty applyFile gives an empty
  // list, as splitting "" would give one empty id.
  return {
    type,
    amount,
    reason,
    approver: approvePerson,
    fileIds: applyFile ? applyFile.split(',').map((id) => call.world.files.find(id).id) : [],
    applied: new Date(),
    status: isSmall ? 'approved' : 'waiting',
    opinion: isSmall ? `低于 ${reviewLimit} 元，自动通过` : '',
  } satisfies Partial<Fee>
}
