import { is } from '@/core/values'
import type { InvoiceFields, Option } from './records'

export const titleTypes: Option[] = [
  { name: '个人/非企业单位', value: 0 },
  { name: '企业单位', value: 1 },
]

export const blankInvoice = (): InvoiceFields => ({
  type: '',
  invoiceContent: '',
  invoiceTitle: '',
  TaxNumber: '',
  invoiceTakerEmail: '',
  addres: '',
  mobile: '',
  accountBank: '',
  account: '',
})

/** Whether none of the required fields has been touched: the customer wants no invoice. */
export const isInvoiceBlank = (form: InvoiceFields): boolean =>
  [form.type, form.invoiceContent, form.invoiceTitle, form.TaxNumber, form.invoiceTakerEmail].every(
    (value) => value === '',
  )

export function validateInvoice(form: InvoiceFields): string | undefined {
  const isEnterprise = is(form.type, 1)
  if (form.type === '') return '请选择抬头类型'
  if (form.invoiceContent === '') return '请选择发票内容'
  if (!form.invoiceTitle) return '请输入公司名称'
  if (isEnterprise && form.invoiceTitle.length < 4) return '公司名称不得少于四个字'
  if (isEnterprise && !form.TaxNumber) return '请输入税号'
  return form.invoiceTakerEmail ? undefined : '请输入收票人邮件'
}

/** A personal title has no tax number, even if one was typed before it was chosen. */
export const invoiceBody = (form: InvoiceFields): InvoiceFields => ({
  ...form,
  TaxNumber: is(form.type, 0) ? '' : form.TaxNumber,
})
