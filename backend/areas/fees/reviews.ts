/*
 * Serves the detail and history of fees, records a reviewer's decision, and pages the fees and
 * closings that wait for one. Handlers find their fee or order from the call, and the two row
 * builders at the end shape it for the lists. `mayReview` both filters the reviewer lists and
 * guards the decision, so the waiting-fee list and the decision route apply the same rule.
 */
import { isDecimal } from '@/core/values/money'
import * as api from '@/data/fees/endpoints'
import type { ReviewedOrder, WaitingFeeRow } from '@/data/fees/records'
import { handle, page, Refusal, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import { ossUrlOf } from '../files/files'
import { nameOf } from '../incident/people'
import { currentOf, incidentOf, type Incident } from '../incident/records'
import { pendingPartsOf } from '../parts/lines'
import { decideFee, feesOf, filesOfFee, findFee, ownWaitingFees } from './fees'
import { placeOf, stationOf } from '../incident/stations'
import { specialCostOf, waitingFees, type Fee } from './fees'
import { areaOf, mayReview } from './orderFacts'

/** The review of fees, and the lists of fees and closings that wait for one. */
export const reviewRoutes = [
  handle(api.getSpecialCostDetail, (call) => {
    const fee = findFee(call)
    const { incident } = fee
    const station = stationOf(incident)
    // Empty `partyaNo` and type remarks go out as null. A file with an object-store key gets the
    // number 1 as `ossUpload`, one without gets the text '0'.
    return {
      data: {
        ...specialCostOf(fee, call),
        projectShortname: incident.project.name,
        incidentCode: incident.code,
        activityName: currentOf(incident).step.name,
        partyaNo: incident.partyaNo || null,
        serviceStationName: station.name,
        veltraCode: station.code,
        serviceStationArea: placeOf(incident).city?.text ?? null,
        cusUserName: incident.customer.contact,
        cusUserArea: areaOf(incident),
        cusUserAddress: incident.customer.address,
        applyExplain: fee.type.remarks || null,
        applyReason: fee.reason,
        fileList: filesOfFee(fee, call).map((file) => ({
          id: file.id,
          ossUpload: file.ossKey ? 1 : '0',
          ossUrl: ossUrlOf(file, call),
        })),
      },
    }
  }),

  handle(api.approvalSpecialCost, (call) => {
    const fee = findFee(call)
    const { engineerAmount, approvalContent, approvalStatus } = call.fields
    if (!mayReview(call, fee.incident, fee.approver)) throw new Refusal('您无权审批该特费申请')
    // Keeps a fee that has left `waiting` from having its amount and decision overwritten.
    if (fee.status !== 'waiting') throw new Refusal('该特费申请已审批')
    // The amount is checked before the status is looked at, so a refusal needs a valid amount too.
    if (!isDecimal(engineerAmount)) throw new Refusal('确认金额不正确')
    if (!approvalContent) throw new Refusal('请填写审批意见')
    // '2' approves and '3' refuses. Without this check, any other value would count as a refusal
    // in the conditional below.
    if (!['2', '3'].includes(approvalStatus)) throw new Refusal('审批状态不正确')
    // This is the first write. All checks stand before it, so a rejected request leaves the fee
    // unchanged.
    fee.confirmedAmount = Number(engineerAmount)
    decideFee(fee, approvalStatus === '2' ? 'approved' : 'refused', approvalContent)
  }),

  handle(api.getHistorySpecialCostList, (call) => ({
    data: feesOf(incidentOf(call)).map((fee) => specialCostOf(fee, call)),
  })),

  handle(api.getWaitSpecialCostIncidentList, (call) =>
    page(
      call,
      ownWaitingFees(call).map((fee) => feeRowOf(fee, call)),
    ),
  ),

  handle(api.getWaitApprovalSpecialCostListBySSL, (call) =>
    page(
      call,
      waitingFees(call.world)
        .filter(({ incident, approver }) => mayReview(call, incident, approver))
        .map((fee) => feeRowOf(fee, call)),
    ),
  ),

  handle(api.getWaitApprovalIncListBySSL, (call) =>
    page(
      call,
      call.world.incidents.list
        .filter((one) => one.state === 'live' && one.approver && mayReview(call, one, one.approver))
        .map((incident) => ({
          ...orderRowOf(incident),
          borrowStateName: pendingPartsOf(incident) ? '备件未结清' : null,
          incidentCreateDate: timeText(incident.created),
          currentUserName: nameOf(call, incident.handler),
        })),
    ),
  ),
]

const orderRowOf = (incident: Incident): ReviewedOrder => ({
  id: incident.id,
  orderNum: incident.code,
  cusUserName: incident.customer.contact,
  projectShortname: incident.project.name,
  isDai: incident.project.coordinated ? 1 : 0,
  serviceStationName: stationOf(incident).name,
  dynamicAssigneeTypeName: '区域审核',
})

/**
 * The order's row is spread last and wins where both parts share a field, so the row's `id` is
 * that of the order.
 */
const feeRowOf = (fee: Fee, call: Call): Sent<WaitingFeeRow> => ({
  ...specialCostOf(fee, call),
  ...orderRowOf(fee.incident),
})
