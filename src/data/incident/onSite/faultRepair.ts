/*
 * Holds the fault repair form from its blank state through validation to the request body.
 */
import { dateTimeText } from '@/core/values/dates'
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { settings } from '@/core/settings'

/**
 * A function rather than a constant, so that every new form gets the time of its own creation.
 */
export const blankRepairForm = () => ({
  classroom: '',
  repairName: '',
  repairPhone: '',
  guZhangDesc: '',
  repairTime: dateTimeText(),
})
export type RepairForm = ReturnType<typeof blankRepairForm>

export interface FaultRepairRequest {
  /** The form's fixed sign, not a user's sign key. */
  sign: string
  address: string
  userName: string
  mobile: string
  outline: string
  repairTime: string
}

/**
 * Returns the first problem in field order, or undefined for a valid form. The number's format is
 * checked after its presence, so an empty phone gets its own message.
 */
export function validateRepair(form: RepairForm): string | undefined {
  if (!form.classroom) return '请填写办公司/教室名称'
  if (!form.repairName) return '请填写报修人姓名'
  if (!form.repairPhone) return '请填写报修人电话'
  if (!isMobile(form.repairPhone)) return invalidMobileText
  if (!form.guZhangDesc) return '请填写故障描述'
  return form.repairTime ? undefined : '请选择日期'
}

/**
 * Renames the fields without checking them, so validateRepair has to run first.
 */
export const repairBody = (form: RepairForm): FaultRepairRequest => ({
  sign: settings.repairFormSign,
  address: form.classroom,
  userName: form.repairName,
  mobile: form.repairPhone,
  outline: form.guZhangDesc,
  repairTime: form.repairTime,
})
