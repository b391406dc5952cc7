/*
 * Keeps the model of a fee and the ways to find, decide and send one. Fees live in the list of
 * their incident and there is no central store, so searches across orders flatten all incidents
 * first. A decision changes the fee in place and, for a refused downstream fee, also the
 * incident's exceptions. Since a fee points back to its incident, it can't be serialised as it is;
 * specialCostOf builds the flat record that is sent.
 */
import type { SpecialCostRecord } from '@/data/fees/records'
import { joinIds } from '../../../src/core/values'
import { notFound, type Call, type Sent } from '../../api'
import { timeText } from '../../time'
import type { World } from '../../world'
import { ossUrlOf } from '../files/files'
import { nameOf } from '../incident/people'
import { type Incident } from '../incident/records'

export interface FeeType {
  value: string
  name: string
  remarks: string
}

/**
 * The value is what a form sends back and what an application is matched against, so it must be
 * unique and stay a string.
 */
export const feeTypes = {
  toll: { value: '1', name: '高速通行费', remarks: '凭通行费发票据实报销，请上传发票照片。' },
  carrying: { value: '2', name: '搬运费', remarks: '单件 30 公斤以上或无电梯时适用。' },
  distance: { value: '3', name: '远程交通费', remarks: '单程超过 50 公里的部分，每公里 1.2 元。' },
  overtime: { value: '4', name: '夜间加班费', remarks: '22:00 至次日 6:00 的现场服务。' },
  other: { value: '5', name: '其他费用', remarks: '' },
} satisfies Record<string, FeeType>

/**
 * The keys are used inside the backend, the codes and names only in what is sent.
 */
const feeStatuses = {
  waiting: { code: 1, name: '待审批' },
  approved: { code: 2, name: '审批通过' },
  refused: { code: 3, name: '审批不通过' },
}

export interface Fee {
  id: string
  /**
   * The order that holds this fee in its own list. The two must agree, as the searches read the
   * order's state from here.
   */
  incident: Incident
  side: 'downstream' | 'upstream'
  /** The step in which it was applied for. */
  stepName: string
  type: FeeType
  amount: number
  reason: string
  fileIds: string[]
  applicant: string
  approver: string
  applied: Date
  status: keyof typeof feeStatuses
  opinion: string
  confirmedAmount?: number
}

/** The fees of an order, newest first. */
export const feesOf = ({ fees }: Incident): Fee[] => fees.toSorted(newestFirst)

/**
 * flatMap returns a new array, so waitingFees can sort its result in place without reordering any
 * order's own list.
 */
const allFees = ({ incidents }: World) => incidents.list.flatMap(({ fees }) => fees)

/** The fees of live orders that wait for their review, newest first. */
export const waitingFees = (world: World): Fee[] =>
  allFees(world)
    .filter(({ status, incident }) => status === 'waiting' && incident.state === 'live')
    .sort(newestFirst)

/** The waiting fees that the user has applied for or has to approve. */
export const ownWaitingFees = ({ world, user }: Call): Fee[] =>
  waitingFees(world).filter((fee) => [fee.applicant, fee.approver].includes(user.username))

/**
 * A positive result puts b first, which happens when b was applied for later.
 */
const newestFirst = (a: Fee, b: Fee) => b.applied.getTime() - a.applied.getTime()

export const statusNameOf = ({ status }: Fee): string => feeStatuses[status].name

/**
 * Looks through the orders in any state and the fees in any status, so callers check the status
 * themselves.
 */
export function findFee({ world, fields }: Call<{ specialCostId: string }>): Fee {
  return allFees(world).find(({ id }) => id === fields.specialCostId) ?? notFound('特费申请不存在')
}

/** Approves or refuses a fee. A refused downstream fee becomes an exception of its applicant. */
export function decideFee(fee: Fee, status: 'approved' | 'refused', opinion: string): void {
  // The status before the change isn't checked here; deciding a fee twice would add a second
  // exception.
  Object.assign(fee, { status, opinion })
  if (status === 'refused' && fee.side === 'downstream') {
    const { incident, id: task, applicant: owner } = fee
    // The fee's id becomes the task, which is how a resubmission finds this exception and removes
    // it. An upstream refusal adds none.
    incident.exceptions.push({ kind: '特费驳回', cause: opinion, task, owner })
  }
}

/**
 * The result follows the order of the file store, not that of fileIds, and an id without a stored
 * file is left out.
 */
export const filesOfFee = (fee: Fee, { world }: Call) =>
  world.files.list.filter(({ id }) => fee.fileIds.includes(id))

/** A fee as the histories and the order's log send it. */
export function specialCostOf(fee: Fee, call: Call): Sent<SpecialCostRecord> {
  const files = filesOfFee(fee, call)
  // A file without a URL is dropped from applyFileUrl but still listed in applyFile, so the two
  // can't be paired by position. An empty opinion is sent as null.
  return {
    specialCostId: fee.id,
    incidentId: fee.incident.id,
    activityName: fee.stepName,
    applyType: fee.type.value,
    applyTypeName: fee.type.name,
    applyAmount: fee.amount,
    reason: fee.reason,
    applyFile: joinIds(files),
    applyFileUrl: files.flatMap((file) => ossUrlOf(file, call) ?? []).join(),
    approvalPerson: fee.approver,
    approvalPersonName: nameOf(call, fee.approver),
    applyUser: fee.applicant,
    applyUserName: nameOf(call, fee.applicant),
    applyDate: timeText(fee.applied),
    createDate: timeText(fee.applied),
    approvalStatus: feeStatuses[fee.status].code,
    approvalStatusName: statusNameOf(fee),
    approvalContent: fee.opinion || null,
  }
}
