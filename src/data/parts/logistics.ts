import { invalidMobileText, isMobile } from '@/core/values/mobile'
import type { Always, Received, ServerCode } from '@/core/values'
import type { DictEntry } from '../dictionaries/records'

/** The shipping data of local parts, on their way in or back. */
export interface ShippingForm {
  /** The chosen entry of the shipper dictionary, if any. */
  shipper: DictEntry[]
  invoiceNo: string
  mobile: string
}

export const blankShipping = (): ShippingForm => ({ shipper: [], invoiceNo: '', mobile: '' })

/** The receipt form asks with "请输入", the return form with "请填写". */
export function validateShipping(form: ShippingForm, ask: '请输入' | '请填写') {
  if (!form.shipper.length) return '请选择发货商'
  if (!form.invoiceNo) return `${ask}发货单号`
  if (!form.mobile) return `${ask}手机号`
  return isMobile(form.mobile) ? undefined : invalidMobileText
}

/** The range of the signing-time pickers. */
export const signingTimeRange = { min: '1900-01-01', max: '2099-12-31' }

export interface Courier {
  name: string
  value?: ServerCode
  children?: Courier[] | ''
}

export interface PartStore {
  id: string
  projectId: string
  projectShortname: string
  storeName: string
  address: string
  receiver: string
  phone: string
}

/** Where personal-stock parts go back to. The fields stand beside `code`, not under `data`. */
export type ReturnWarehouseInfo = Received<{
  partStore: Always<PartStore>
  logisticsList: Courier[]
  user: { mobile: string; userNameCn: string }
}>

/** The courier data of a return to the warehouse. */
export interface CourierForm {
  kuaiDi: string
  kuaiDiId: ServerCode
  danHao: string
  faHuoRen: string
  phone: string
}

export interface CourierFields {
  projectId: string
  storeId: string
  logisticsId: ServerCode
  logisticsNo: string
  consigner: string
  consignerMobile: string
}

/** The sender comes from the warehouse answer; courier and waybill stay as in the `former` form. */
export const courierFormOf = (
  { user }: ReturnWarehouseInfo,
  former?: CourierForm,
): CourierForm => ({
  kuaiDi: former?.kuaiDi ?? '',
  kuaiDiId: former?.kuaiDiId ?? '',
  danHao: former?.danHao ?? '',
  faHuoRen: user ? user.userNameCn : '',
  phone: user ? user.mobile : '',
})

export function validateCourier(form: CourierForm) {
  if (!form.kuaiDi) return '请选择物流商'
  if (!form.danHao) return '请填写物流单号'
  if (!form.faHuoRen) return '请填写发货人'
  if (!form.phone) return '请填写手机号'
  return isMobile(form.phone) ? undefined : invalidMobileText
}

export const courierFieldsOf = (
  { partStore }: ReturnWarehouseInfo,
  form: CourierForm,
): CourierFields => ({
  projectId: partStore.projectId,
  storeId: partStore.id,
  logisticsId: form.kuaiDiId,
  logisticsNo: form.danHao,
  consigner: form.faHuoRen,
  consignerMobile: form.phone,
})
