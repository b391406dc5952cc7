/*
 * Converts local receipts and returns between the server's prefill, the editable form and the
 * fields of a save. receiptFormOf and returnFormOf replace missing values with empty ones, the
 * validators give the first problem as a text or undefined, and receiptFieldsOf and returnFieldsOf
 * rename the form values for sending. Validation has to run before the fields are made, because
 * those functions check nothing and send an empty text for a missing choice. After a save,
 * showsSaved can compare the sent fields with those of the form before and after reloading.
 */
import { formatDate, readDate } from '@/core/values/dates'
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { is, listOf, type ServerCode } from '@/core/values'
import { serverNow } from '@/platform/clock'
import type { DictEntry } from '../../dictionaries/records'
import {
  slotFieldsOf,
  validateSlots,
  type ReturnPhotoTemplate,
  type SlotPhotos,
} from '../photoTemplate'
import type { ReceiptFields, ReturnFields } from './endpoints'
import type {
  LocalReceiptPrefill,
  LocalReturnPrefill,
  ReturnTypeOption,
  ShipperOption,
} from './records'

/** What the receipt forms and the return form have in common. */
export interface LocalPartForm {
  /** The part code. */
  number: string
  name: string
  /**
   * Required only when the barcode switch isOpenPartsSn is 1.
   */
  partsBarCode: string
  /** The chosen shipper, if any. */
  shipper: ShipperOption[]
  /**
   * Filling this in makes the shipper and the mobile number required for a new part; receipts and
   * returns require all three anyway.
   */
  trackingNumber: string
  trackingMobile: string
  /** YYYY-MM-DD HH:mm:00, or empty. */
  signInTime: string
}

/** Each photo slot is a field of its own, so that a draft holds only the changed ones. */
export interface ReturnForm extends LocalPartForm, SlotPhotos {
  /** The chosen return type, if any. */
  type: ReturnTypeOption[]
}

type SentFields = Record<string, ServerCode>

/**
 * Whether the reloaded form shows that the save was stored. A save that changes no field can't be
 * detected.
 */
export function showsSaved(sent: SentFields, before: SentFields, after: SentFields) {
  // Only the sent fields are compared, and loosely, so a sent 2 agrees with a shown '2'.
  const agreesWith = (shown: SentFields) =>
    Object.entries(sent).every(([field, value]) => is(shown[field], value))
  // Gives true or undefined, never false: a form that agreed before the save, or still disagrees
  // after it, leaves the outcome open.
  return (!agreesWith(before) && agreesWith(after)) || undefined
}

export const isPrePositioned = (part: { markFlag?: ServerCode } | '' = ''): boolean =>
  part !== '' && is(part.markFlag, 3)

/**
 * A time that readDate can't supply falls back to now, which isn't later than itself, so an empty
 * time passes. The server clock is the default, which keeps a wrong device clock from shifting the
 * limit.
 */
export const validateSigningTime = (time: string, now = new Date(serverNow())) =>
  (readDate(time) ?? now) > now ? '签收时间应小于当前时间' : undefined

/**
 * Gives the matching options as an array, the form in which the pickers hold a choice. A value
 * that isn't in the list gives an empty array, which validation then reports as not chosen.
 */
const chosen = (options: DictEntry[] | '' | undefined, value: ServerCode | undefined) =>
  listOf(options).filter((option) => is(value, option.value))

/** The pickers have no seconds. */
const signingTimeOf = (time = '') => formatDate(time, 'YYYY-MM-DD HH:mm:00')

function validatePart(form: LocalPartForm, isOpenPartsSn: ServerCode) {
  if (!form.number) return '请输入物料编码'
  if (!form.name) return '请输入物料名称'
  return is(isOpenPartsSn, 1) && !form.partsBarCode ? '请输入物料条码' : undefined
}

const validateShipper = ({ shipper }: LocalPartForm) =>
  shipper.length ? undefined : '请选择物流发货商'

const validateMobile = ({ trackingMobile }: LocalPartForm) =>
  isMobile(trackingMobile) ? undefined : invalidMobileText

/**
 * The number is checked before the mobile, and a blank mobile gets a different text from a
 * malformed one. Only the text for a missing number varies between receipt and return.
 */
function validateWaybill(form: LocalPartForm, missingNumber: string) {
  if (!form.trackingNumber) return missingNumber
  return form.trackingMobile ? validateMobile(form) : '请填写发/收件人手机号'
}

const partFieldsOf = (form: LocalPartForm) => ({
  partBarCode: form.partsBarCode,
  partsCode: form.number,
  partsName: form.name,
  mobile: form.trackingMobile,
})

// Receipts

export function receiptFormOf({ list, partsBorrow }: Partial<LocalReceiptPrefill>): LocalPartForm {
  const receipt = partsBorrow || {}
  return {
    number: receipt.partsCode ?? '',
    name: receipt.partsName ?? '',
    partsBarCode: receipt.partsBarCode ?? '',
    shipper: chosen(list, receipt.shippingDeler),
    trackingNumber: receipt.invoiceNo ?? '',
    trackingMobile: receipt.mobile ?? '',
    signInTime: signingTimeOf(receipt.partsReceiveTime),
  }
}

/** A new part needs shipping data only together with a waybill number. */
export const validateNewPart = (form: LocalPartForm, isOpenPartsSn: ServerCode) =>
  validatePart(form, isOpenPartsSn) ??
  (form.trackingNumber ? (validateShipper(form) ?? validateMobile(form)) : undefined)

/**
 * The ?? chain stops at the first text, so the user sees one problem at a time: part, then
 * shipper, then waybill.
 */
export const validateReceipt = (form: LocalPartForm, isOpenPartsSn: ServerCode) =>
  validatePart(form, isOpenPartsSn) ??
  validateShipper(form) ??
  validateWaybill(form, '填写发货单号')

/**
 * The ids of the order, the relation and the receipt aren't part of the form, so the caller must
 * add them to complete ReceiptFields.
 */
export const receiptFieldsOf = (form: LocalPartForm) =>
  ({
    ...partFieldsOf(form),
    shippingDeler: form.shipper[0]?.value ?? '',
    invoiceNo: form.trackingNumber,
    partsReceiveTime: form.signInTime,
  }) satisfies Partial<ReceiptFields>

// Returns

export function returnFormOf(prefill: Partial<LocalReturnPrefill>): ReturnForm {
  const sent = prefill.partsReturn || {}
  const receipt = prefill.partsBorrow || {}
  // An empty slot id yields no photo, and slice keeps at most one file per slot. The file id is
  // copied to id.
  const photosOf = (slotFileId?: string) =>
    listOf(sent.fileList)
      .filter(({ fileId }) => slotFileId && is(fileId, slotFileId))
      .slice(0, 1)
      .map((file) => ({ ...file, id: file.fileId }))

  // After an exchange the removed unit goes back, otherwise the received one.
  const barcode = is(receipt.exchangeUseType, 1)
    ? sent.barCode
    : is(receipt.exchangeUseType, 2)
      ? receipt.partsBarCode
      : sent.barCode || receipt.partsBarCode
  // The value becomes text, with '1' for a missing type: 2 gives '2', an empty text gives '1'.
  const value = String(sent.partsReturnType || 1)
  // A saved name wins over the list. If neither has one the name stays empty, but the type still
  // counts as chosen.
  const name = sent.partsReturnTypeName || chosen(prefill.returnTypeList, value)[0]?.name
  return {
    number: sent.partsCode ?? '',
    name: sent.partsName ?? '',
    partsBarCode: barcode ?? '',
    shipper: chosen(prefill.list, sent.logisticsId),
    trackingNumber: sent.logisticsNo ?? '',
    trackingMobile: sent.mobile ?? '',
    signInTime: signingTimeOf(sent.signingBackTime),
    type: [{ name: name ?? '', value }],
    1: photosOf(sent.tfzp1),
    2: photosOf(sent.tfzp2),
    3: photosOf(sent.tfzp3),
  }
}

/**
 * Photos come first, so a missing required photo is reported even when the part code is empty as
 * well. The type is checked after the shipper and before the waybill.
 */
export const validateReturn = (
  form: ReturnForm,
  template: ReturnPhotoTemplate,
  isOpenPartsSn: ServerCode,
) =>
  validateSlots(template, form) ??
  validatePart(form, isOpenPartsSn) ??
  validateShipper(form) ??
  (form.type.length ? validateWaybill(form, '请输入发货单号') : '退返类型不能为空')

/**
 * The template goes along because the slot fields are built from it and the photos. As with
 * receipts, the ids are left to the caller.
 */
export const returnFieldsOf = (form: ReturnForm, template: ReturnPhotoTemplate) =>
  ({
    ...slotFieldsOf(template, form),
    ...partFieldsOf(form),
    logisticsId: form.shipper[0]?.value ?? '',
    logisticsNo: form.trackingNumber,
    partsReturnType: form.type[0]?.value ?? '',
    signingBackTime: form.signInTime,
  }) satisfies Partial<ReturnFields>
