import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { previewsSettlement } from '@/data/incident/settlement/billPreview'

/** Shows the settlement preview, and tells whether the user has confirmed it. */
export type PreviewSettlement = (detail: IncidentDetail) => Promise<boolean>

/** Gives the body to post for an action, or nothing when its preview was not confirmed. */
export type Settle = <Body extends object>(
  detail: IncidentDetail,
  body: Body,
) => Promise<Body | undefined>

/** A confirmation holds until the order is loaded again, so a retry needs no second preview. */
export function createSettle(preview: PreviewSettlement): Settle {
  let confirmedFor: IncidentDetail | undefined
  return async (detail, body) => {
    if (!previewsSettlement(detail)) return body
    if (confirmedFor !== detail && !(await preview(detail))) return undefined
    confirmedFor = detail
    return { ...body, isOpenBmIncBillCompare: 1 }
  }
}
