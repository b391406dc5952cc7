import { is, listOf, type OrEmpty, type Received, type ServerCode } from '@/core/values'
import type { IncidentDetail } from '../order/incidentDetail'

/** The settlement of an order. The server may send more fields; all of them go into the log. */
export type BillPreview = Received<{
  incCode: string
  /** 0 in order, 1 an anomaly that can be forced through, 2 blocked. */
  settlementStatus: ServerCode
  /** Reasons, separated by "；". */
  settlementErrorMsg?: string
  upErrorMsg?: string
  downErrorMsg?: string
  /** 0 shows the upstream card, and likewise the downstream one. */
  upStatus?: ServerCode
  downStatus?: ServerCode
  /** `…Field` is the JSON text of an object, `…Detail` that of a list of `SettlementEntry`. */
  up?: { upTotalMoney?: ServerCode; upField?: string; upDetail?: string }
  down?: { downTotalMoney?: ServerCode; downField?: string; downDetail?: string }
}>

export interface SettlementEntry {
  settlementType?: string
  money?: ServerCode
  record?: string
}

export interface SpecialFeeType {
  name: string
  remarks?: string
}

/** One side of a settlement, decoded for display. */
export interface SettlementSide {
  title: string
  /** Empty where there is no amount to show. */
  total: ServerCode
  fields: string[]
  entries: SettlementEntry[]
  /** Upstream only: the special fees that the customer can be asked for. */
  feeTypes?: string[]
}

export const previewsSettlement = ({ incBaseInfo }: IncidentDetail): boolean =>
  is(incBaseInfo.isOpenBmIncBillCompare, 1)

export function anomaliesOf(bill: BillPreview): string[] {
  const { settlementErrorMsg = '', upErrorMsg = '', downErrorMsg = '' } = bill
  return [...settlementErrorMsg.split('；'), upErrorMsg, downErrorMsg].filter(Boolean)
}

export function sidesOf(bill: BillPreview, feeTypes: OrEmpty<SpecialFeeType[]>): SettlementSide[] {
  const sides: SettlementSide[] = []
  if (is(bill.upStatus, 0)) {
    const { upTotalMoney, upField, upDetail } = bill.up || {}
    const side = sideOf('上游结费', upTotalMoney, upField, upDetail)
    sides.push({ ...side, feeTypes: listOf(feeTypes).map(feeTypeText) })
  }
  if (is(bill.downStatus, 0)) {
    const { downTotalMoney, downField, downDetail } = bill.down || {}
    sides.push(sideOf('下游结费', downTotalMoney, downField, downDetail))
  }
  return sides
}

function sideOf(title: string, total: ServerCode = '', fields = '', entries = ''): SettlementSide {
  const record = decoded(fields)
  const list = decoded(entries)
  return {
    title,
    total: is(total, 0) ? '' : total,
    fields: Object.entries<ServerCode | null>(Array.isArray(record) ? {} : { ...record }).map(
      ([name, value]) => `${name}:${value ?? ''}`,
    ),
    entries: Array.isArray(list) ? (list as SettlementEntry[]).filter(Boolean) : [],
  }
}

/** The object or list in a JSON text. Any other text counts as none. */
function decoded(text: string): object | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return value && typeof value === 'object' ? value : undefined
  } catch {
    return undefined
  }
}

const feeTypeText = ({ name = '', remarks }: SpecialFeeType, index: number): string =>
  `${index + 1}.${name}${remarks ? `,${remarks.replace('。', '')}` : ''}；`
