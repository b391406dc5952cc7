import { link, type PageLink } from '@/platform/pages/routes'
import { incidentIdOf, type IncidentRow } from './incidentRow'

/** The page for correcting the rejected item; none for a withdrawn order. */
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

/** Tells the exceptions of one list apart. */
export const exceptionKeyOf = (row: IncidentRow): string => Object.values(noticeOf(row)).join()

/** The fields that acknowledge an exception: the id of the fee, or else that of the order. */
export const noticeOf = (row: IncidentRow) =>
  row.abnormalDescription === '特费驳回'
    ? { incidentId: '', specialCostId: row.operationDataId ?? '' }
    : { incidentId: incidentIdOf(row), specialCostId: '' }
