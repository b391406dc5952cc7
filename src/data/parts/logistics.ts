import { invalidMobileText, isMobile } from '@/core/values/mobile'
import type { Received, ServerCode } from '@/core/values'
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

/** Where personal-stock parts go back to. The fields are next to `code`, not under `data`. */
export type ReturnWarehouseInfo = Received<{
  partStore: Partial<PartStore>
  logisticsList: Courier[]
  user: { mobile?: string; userNameCn?: string }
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

export const partStoreOf = ({ partStore }: ReturnWarehouseInfo) => partStore || {}

/** The form starts with the signed-in engineer as the sender. */
export function courierFormOf({ user }: ReturnWarehouseInfo): CourierForm {
  const { userNameCn: faHuoRen = '', mobile: phone = '' } = user || {}
  return { kuaiDi: '', kuaiDiId: '', danHao: '', faHuoRen, phone }
}

/** The courier and the waybill number, as far as they are filled in. The next opening keeps them. */
export const waybillOf = ({ kuaiDi, kuaiDiId, danHao }: Partial<CourierForm>) => ({
  ...(kuaiDi && { kuaiDi, kuaiDiId }),
  ...(danHao && { danHao }),
})

export function validateCourier(form: CourierForm) {
  if (!form.kuaiDi) return '请选择物流商'
  if (!form.danHao) return '请填写物流单号'
  if (!form.faHuoRen) return '请填写发货人'
  if (!form.phone) return '请填写手机号'
  return isMobile(form.phone) ? undefined : invalidMobileText
}

export const courierFieldsOf = (
  warehouse: ReturnWarehouseInfo,
  form: CourierForm,
): CourierFields => ({
  projectId: partStoreOf(warehouse).projectId ?? '',
  storeId: partStoreOf(warehouse).id ?? '',
  logisticsId: form.kuaiDiId,
  logisticsNo: form.danHao,
  consigner: form.faHuoRen,
  consignerMobile: form.phone,
})
