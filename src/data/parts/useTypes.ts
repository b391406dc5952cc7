import { is, joinIds, type ServerCode } from '@/core/values'
import { loadDictionary } from '../dictionaries/load'
import type { DictEntry } from '../dictionaries/records'
import type { SysFile } from '../files/records'
import { isPersonalStock, type PartRecord } from './records'

/** 1 exchanged, the removed unit goes back; 2 unused; 3 arrived damaged; 4 used, nothing goes back. */
export type UseType = 1 | 2 | 3 | 4
export type UseTypeOption = DictEntry

/** What the use-type pop-up needs to know about a part. */
export interface PartMarkRecord {
  partsId: string
  incidentId: string
  incidentCode: string
  projectId: string
  markFlag: ServerCode
  /** 1: barcoded. 0: has no barcode. Empty: unknown. */
  myBarCode: ServerCode
  myPartsSystemId: string
  partsBarCode: string
  receiveBarcode: string
  isOpenPartsSn: ServerCode
}

export interface UseTypeFields {
  incidentId: string
  partsId: string
  exchangeUseType: ServerCode
  isBarCode: ServerCode
  desc?: string
  returnBarCode?: string
  exchangePartImg?: string
  /** The barcode that the part carried before. */
  borrowBarCodej?: string
  borrowBarCode?: string
}

export interface UseTypeForm {
  /** The chosen unit of the personal stock. */
  partCodeXin: string
  returnBarCode: string
  photos: SysFile[]
  desc: string
}

interface UseTypeSetting {
  title: string
  action: string
  /** Shown above the barcode rows. */
  tips: string[]
  pick: { label: string; placeholder: string }
  /** The required text, with the toast for an empty one. */
  desc?: { label: string; placeholder: string; missing: string }
}

const pick = { label: '换件条码', placeholder: '请选择备件条码' }
const fault = { label: '故障描述', placeholder: '请输入故障描述', missing: '请输入故障描述' }
const barcodeTip =
  '当前备件条码必填,若未选择备件条码,则退返时需要选择;若已选择备件条码,则退返时自动带出。'

export const useTypeSettings: Record<UseType, UseTypeSetting> = {
  1: {
    title: '换件需归还',
    action: '完成',
    tips: [
      '【换件需归还】表示您在上门时将设备上存在故障的备件换下,同时将携带的好件替换到设备上,此时需要填写换下件条码和选择已使用的换上件条码.',
    ],
    pick: { label: '换上件条码', placeholder: '请选择换上件条码' },
    desc: fault,
  },
  2: {
    title: '好件未使用',
    action: '确定',
    tips: [
      '【好件未使用】表示您在上门过程中未使用工单中添加的备件,需将未使用的备件退返给库房。',
      barcodeTip,
    ],
    pick,
  },
  3: {
    title: '到货即损',
    action: '完成',
    tips: [
      '【到货即损】表示您在上门时计划使用的备件,到货时已损坏,无法正常使用,需将已损坏备件退返给库房。',
      barcodeTip,
    ],
    pick,
    desc: fault,
  },
  4: {
    title: '使用不归还',
    action: '完成',
    tips: [],
    pick,
    desc: { label: '使用不归还', placeholder: '请输入使用不归还原因', missing: '请输入不归还原因' },
  },
}

export const knownUseType = (value: unknown): UseType | undefined =>
  ([1, 2, 3, 4] as const).find((type) => is(value, type))

/** Empty for a part without a use type, or with an unknown one. */
export function nameOfUseType(value: unknown): string {
  const type = knownUseType(value)
  return type ? useTypeSettings[type].title : ''
}

export const getSelectData = () => loadDictionary('part_exchange_use_type')

/** The use types offered for a part: one that arrived damaged can have no other. */
export const rangeEv = (range: readonly UseTypeOption[], { isShDoa }: { isShDoa?: ServerCode }) =>
  range.filter(({ value }) => !is(isShDoa, 1) || is(value, 3))

type MarkSource = Pick<
  PartRecord,
  'markFlag' | 'isBarcode' | 'partsBarCode' | 'receiveBarcode' | 'partsSystemId' | 'projectId'
>
type MarkOwner = Pick<PartMarkRecord, 'partsId' | 'incidentId' | 'incidentCode' | 'isOpenPartsSn'>

/** `part` is a part line or a receipt; a part may have no receipt yet. */
export const markRecordOf = (part: Partial<MarkSource>, owner: MarkOwner): PartMarkRecord => ({
  partsId: owner.partsId,
  incidentId: owner.incidentId,
  incidentCode: owner.incidentCode,
  isOpenPartsSn: owner.isOpenPartsSn,
  projectId: part.projectId ?? '',
  markFlag: part.markFlag ?? '',
  myBarCode: part.isBarcode ?? '',
  myPartsSystemId: part.partsSystemId ?? '',
  partsBarCode: part.partsBarCode ?? '',
  receiveBarcode: part.receiveBarcode ?? '',
})

/** The engineer picks a unit only for a barcoded part of the personal stock. */
export const picksBarcode = (record: PartMarkRecord): boolean =>
  isPersonalStock(record) && is(record.myBarCode, 1)

export const hasNoBarcode = (record: PartMarkRecord): boolean => is(record.myBarCode, 0)

export const needsReturnBarcode = (record: PartMarkRecord): boolean =>
  !hasNoBarcode(record) && (is(record.isOpenPartsSn, 1) || picksBarcode(record))

/** A damaged part starts without a barcode, so that the engineer names the damaged unit. */
const formerBarcode = (type: UseType, record: PartMarkRecord) =>
  type === 3 ? '' : record.partsBarCode

export const blankUseTypeForm = (type: UseType, record: PartMarkRecord): UseTypeForm => ({
  partCodeXin: formerBarcode(type, record) || (type === 1 ? record.receiveBarcode : ''),
  returnBarCode: '',
  photos: [],
  desc: '',
})

export function validateUseType(type: UseType, record: PartMarkRecord, form: UseTypeForm) {
  const setting = useTypeSettings[type]
  if (picksBarcode(record) && !form.partCodeXin) return setting.pick.placeholder
  if (type === 1 && needsReturnBarcode(record) && !form.returnBarCode) return '请输入换下件条码'
  if (type === 1 && !form.photos.length) return '请上传换下件照片'
  return form.desc.trim() ? undefined : setting.desc?.missing
}

export const fieldsOfUseType = (
  type: UseType,
  record: PartMarkRecord,
  form: UseTypeForm,
): UseTypeFields => ({
  incidentId: record.incidentId,
  partsId: record.partsId,
  exchangeUseType: type,
  isBarCode: record.myBarCode,
  ...(useTypeSettings[type].desc && { desc: form.desc.trim() }),
  ...(type === 1 && { returnBarCode: form.returnBarCode, exchangePartImg: joinIds(form.photos) }),
  ...(picksBarcode(record) && {
    borrowBarCodej: formerBarcode(type, record),
    borrowBarCode: form.partCodeXin,
  }),
})
