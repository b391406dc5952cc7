import { is, toCount } from '@/core/values'
import type { PageLink } from '@/platform/pages/routes'
import { orderPartsLink } from '../../parts/order/routes'
import { logsLink } from '../history/routes'
import { attachmentsLink, preDispatchLink, signatureHistoryLink } from '../onSite/routes'
import { conditionsOf, type IncidentDetail } from './incidentDetail'

/** An entry of the list at the foot: it opens a page, or says why it doesn't. */
export interface FootEntry {
  label: string
  link?: PageLink
  refusal?: string
}

/** The entries for this order; `readOnly` is true where the user only looks on. */
export function footEntriesOf(detail: IncidentDetail, readOnly: boolean): FootEntry[] {
  const addresses = addressEntryOf(detail)
  return [
    ...(addresses ? [addresses] : []),
    partsEntryOf(detail, readOnly),
    { label: '附件信息', link: attachmentsLink(detail) },
    { label: '处理日志', link: logsLink(detail) },
    { label: '客户签名', link: signatureHistoryLink(detail) },
  ]
}

/** Where the engineer is expected, and where the parts go; known once the dispatch is confirmed. */
function addressEntryOf(detail: IncidentDetail): FootEntry | undefined {
  const allocation = allocationOf(detail)
  if (!allocation || !is(allocation.status, 2)) return undefined
  return {
    label: allocation.dispatched ? '上门及收货地址' : '预派单信息',
    link: preDispatchLink(detail, allocation.dispatched),
  }
}

export function partsEntryOf(detail: IncidentDetail, readOnly: boolean): FootEntry {
  const allocation = allocationOf(detail)
  if (allocation && !allocation.dispatched && toCount(allocation.status) <= 2) {
    return { label: '备件信息', refusal: '正式派单前不能申请备件' }
  }
  return { label: '备件信息', link: orderPartsLink(detail, readOnly) }
}

/** The pre-dispatch of a live order of ours. */
function allocationOf(detail: IncidentDetail) {
  const { appointmentVo: appointment, incAdvanceAllocationVo: allocation } = detail
  const { newCoordination, ours, live } = conditionsOf(detail)
  if (!newCoordination || !ours || !live || !appointment || !allocation) return undefined
  return { status: allocation.status, dispatched: toCount(appointment.incDetailedStatus) >= 6 }
}
