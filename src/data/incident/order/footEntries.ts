import { is, toCount } from '@/core/values'
import type { PageLink } from '@/platform/pages/routes'
import { orderPartsLink } from '../../parts/order/routes'
import { logsLink } from '../history/routes'
import { attachmentsLink, preDispatchLink, signatureHistoryLink } from '../onSite/routes'
import { conditionsOf, type IncidentDetail } from './incidentDetail'

/** A link in the footer of the detail screen: it opens a page, or shows why it can't. */
export interface FootEntry {
  label: string
  link?: PageLink
  refusal?: string
}

/** The footer links of an order. `readOnly` is true on the read-only screens. */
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

/** The entry certificate and the parts address exist once the pre-dispatch is confirmed. */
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

/** The pre-dispatch of an open order. */
function allocationOf(detail: IncidentDetail) {
  const { appointmentVo: appointment, incAdvanceAllocationVo: allocation } = detail
  const { newCoordination, ours, live } = conditionsOf(detail)
  if (!newCoordination || !ours || !live || !appointment || !allocation) return undefined
  return { status: allocation.status, dispatched: toCount(appointment.incDetailedStatus) >= 6 }
}
