import { link, type PageLink } from '@/platform/pages/routes'
import { incidentIdOf, type IncidentRow } from './incidentRow'

/** The page that mends what was rejected; none for an order that was withdrawn. */
export function mendLinkOf(row: IncidentRow): PageLink | undefined {
  const { abnormalDescription: kind, operationDataId, projectId } = row
  const rejectedForm = (page: 'boHiuChuLIPage' | 'fuJianDaiTijiao') =>
    link(`pages/tabBar/other/fu-jian-bo-hui/${page}`, {
      param: {
        isUpLoad: true,
        urlData: operationDataId,
      },
    })
  if (kind === '附件不合格') return rejectedForm('boHiuChuLIPage')
  if (kind === '表单不合格') return rejectedForm('fuJianDaiTijiao')
  if (kind !== '特费驳回') return undefined
  return link('pages/module/workorder/apSpecEx/homeApSpecEx', {
    id: {
      projectId,
      incidentId: incidentIdOf(row),
      operationDataId,
    },
  })
}

/** What the server has to know when the engineer has taken notice: the fee, or else the order. */
export const noticeOf = (row: IncidentRow) =>
  row.abnormalDescription === '特费驳回'
    ? { incidentId: '', specialCostId: row.operationDataId ?? '' }
    : { incidentId: incidentIdOf(row), specialCostId: '' }
