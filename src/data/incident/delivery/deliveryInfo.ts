import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { is, type OrEmpty, type ServerCode } from '@/core/values'
import type { IncidentBase } from '../order/incidentDetail'

/** 1 sub-contractor or franchise station, 2 own station, 3 temporary worker, 4 freelancer. */
export type ResourceType = 1 | 2 | 3 | 4

/** The types that have a tab on the delivery card. */
const tabTypes = [1, 2, 4] as const
export type TabType = (typeof tabTypes)[number]

const deliveryFields = [
  'stationCode',
  'engineerCode',
  'standardAmount',
  'approvedAmount',
  'notApprovedAmount',
  'rejectedAmount',
  'spUser',
  'tempUser',
  'tempMobile',
  'sslDeliveryDays',
] as const

export type DeliveryField = (typeof deliveryFields)[number]

/** Who delivered the service of an order, and what it cost. An order has at most one. */
export interface DeliveryInfo extends Partial<Record<DeliveryField, ServerCode>> {
  id: ServerCode
  resourceType: ServerCode
}

/** What one tab of the delivery card holds. */
export type DeliveryDraft = Record<DeliveryField, string>

export interface DeliveryTabs {
  /** None for a record whose type has no tab. */
  active?: TabType
  drafts: Record<TabType, DeliveryDraft>
}

const draftOf = (record?: DeliveryInfo) =>
  Object.fromEntries(
    deliveryFields.map((field) => [field, String(record?.[field] ?? '')]),
  ) as DeliveryDraft

/**
 * The tabs after a load: the tab of the record's type is active and filled; the others are blank.
 */
export function deliveryTabsOf(record: OrEmpty<DeliveryInfo>): DeliveryTabs {
  const drafts = { 1: draftOf(), 2: draftOf(), 4: draftOf() }
  if (!record) return { active: 1, drafts }
  const active = tabTypes.find((type) => is(record.resourceType, type))
  if (active) drafts[active] = draftOf(record)
  return { active, drafts }
}

/**
 * The tabs as the fields of one draft, so that only what the user changed is kept: the active tab,
 * and "<type> <field>" for each value. A station and its engineer are one field.
 */
export type DeliveryFields = { active?: TabType } & Record<
  `${TabType} ${string}`,
  Partial<DeliveryDraft>
>

/** The fields that hold the values of one tab. */
export function fieldsOfTab(
  type: TabType,
  { stationCode, engineerCode, ...others }: DeliveryDraft,
): DeliveryFields {
  const fields: DeliveryFields = {}
  fields[`${type} station`] = { stationCode, engineerCode }
  for (const [field, value] of Object.entries(others))
    fields[`${type} ${field}`] = { [field]: value }
  return fields
}

export const fieldsOfTabs = ({ active, drafts }: DeliveryTabs): DeliveryFields =>
  tabTypes.reduce<DeliveryFields>(
    (fields, type) => Object.assign(fields, fieldsOfTab(type, drafts[type])),
    { active },
  )

/** The values of one tab. */
export const tabOf = (fields: DeliveryFields, type: TabType): DeliveryDraft =>
  Object.entries(fields)
    .filter(([key]) => key.startsWith(`${type} `))
    .reduce((tab, [, values]) => Object.assign(tab, values), draftOf())

export const canEditDelivery = ({ isEditDeliveryInfo: value = '' }: IncidentBase): boolean =>
  value !== '' && !is(value, 0)

export function validateDelivery(type: ResourceType, draft: DeliveryDraft): string | undefined {
  if (type === 3) {
    if (!draft.stationCode) return '请输入代结站编号'
    if (!draft.tempUser) return '请输入临时人姓名'
    if (!draft.tempMobile) return '请输入手机号'
    return isMobile(draft.tempMobile) ? undefined : invalidMobileText
  }
  if (type === 4) {
    if (!draft.spUser) return '请输入自由人编号'
  } else {
    if (!draft.stationCode) return '请输入服务站编号'
    if (!draft.engineerCode) return '请输入工程师账号'
  }
  if (!draft.sslDeliveryDays) return '请输入SSL交付天数'
  return Number(draft.sslDeliveryDays) === 0 ? 'SSL交付天数不能为0' : undefined
}

export interface DeliveryRecord extends Omit<DeliveryDraft, 'sslDeliveryDays'> {
  /** Empty for the first save of an order. */
  id: string
  incidentCode: string
  incidentId: string
  resourceType: ResourceType
  sslDeliveryDays?: string
}

export function deliveryBody(
  { incidentCode, incidentId }: IncidentBase,
  id: string,
  resourceType: ResourceType,
  { sslDeliveryDays, ...values }: DeliveryDraft,
): DeliveryRecord {
  const record = { id, incidentCode, incidentId, resourceType, ...values }
  return resourceType === 3 ? record : { ...record, sslDeliveryDays }
}

/** A row of the pickers: a station has the first two fields, a person the other two. */
export interface DeliveryChoice {
  serviceStationName?: string
  veltraCode?: string
  username?: string
  code?: string
}
