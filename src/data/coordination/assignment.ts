import { isDecimal } from '@/core/values/money'
import { is, type OrEmpty, type ServerCode } from '@/core/values'
import type { DictEntry } from '../dictionaries/records'

export interface RefuseRecord {
  id: string
  refuseReasonName: string
  refuseDescription: string
}

/** What the assignment wizard starts from. */
export interface AssignmentSeed {
  serviceType?: ServerCode
  areaId: string
  projectId: string
  currentActivity: string
  operationType: ServerCode
  /** Only for an order that an engineer has refused. */
  incRefuseRecord?: OrEmpty<RefuseRecord>
}

export interface StationRow {
  id: string
  serviceStationName: string
  veltraCode: string
}

export interface EngineerRow {
  id: string
  userNameCn: string
  serviceStationId: string
}

export interface AssignmentForm {
  /** The engineer is a freelancer who settles the order directly, for the income `money`. */
  selfSettled: boolean
  money: string
  /** The reason for assigning a refused order again, and its description. */
  reason?: DictEntry
  bill: string
  engineer?: EngineerRow
}

export interface AssignmentRecord {
  incidentId: string
  isUsedMap: '0'
  currentActivity: string
  stationId: string
  orderPrice: ServerCode
  orderType: 0 | 1
  operationType: ServerCode
  receivePerson: string
  redistributionReason: ServerCode
  redistributionDescription: string
  refuseReasonId: string
}

/** The expected cost of an income; empty while the income is no number. */
export const costOf = (money: string): string =>
  money && Number.isFinite(Number(money)) ? (Number(money) * 1.075).toFixed(3) : ''

export const refusalTextOf = ({ refuseReasonName: name, refuseDescription }: RefuseRecord) =>
  name === '其他' ? `${name}(${refuseDescription ?? ''})` : name

export const needsDescription = (reason?: DictEntry): boolean => is(reason?.value, 8)

export const hasNegativeIncome = ({ selfSettled, money }: AssignmentForm): boolean =>
  selfSettled && money.includes('-')

/** The validation message of the assignment form, if any. */
export function validateAssignment(seed: AssignmentSeed, form: AssignmentForm): string | undefined {
  if (hasNegativeIncome(form)) return '不能输入负数'
  if (form.selfSettled && !isDecimal(form.money)) return '请填写预计收入金额'
  if (seed.incRefuseRecord) {
    if (!form.reason) return '请选择分配原因'
    if (needsDescription(form.reason) && !form.bill.trim()) return '请填写分配原因'
  }
  return form.engineer ? undefined : '选择工程师'
}

export const assignmentRecordOf = (
  incidentId: string,
  { currentActivity, operationType, incRefuseRecord }: AssignmentSeed,
  { selfSettled, money, reason, bill, engineer }: AssignmentForm,
): AssignmentRecord => ({
  incidentId,
  isUsedMap: '0',
  currentActivity,
  stationId: engineer?.serviceStationId ?? '',
  orderPrice: selfSettled ? money : 0,
  orderType: selfSettled ? 1 : 0,
  operationType,
  receivePerson: engineer?.id ?? '',
  redistributionReason: reason?.value ?? '',
  redistributionDescription: needsDescription(reason) ? bill : '',
  refuseReasonId: incRefuseRecord ? incRefuseRecord.id : '',
})
