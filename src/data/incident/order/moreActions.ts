import { is, type ServerCode } from '@/core/values'
import { link, type PageLink } from '@/platform/pages/routes'
import type { OrderActionRouteParam } from '../transitions/routes'
import { stepIdsOf, type IncidentDetail } from './incidentDetail'

/** The effect of an action: a page, an immediate request, or the upgrade dialog. */
export type MoreStep =
  /** `keepsOrder`: the page changes nothing that the order's own page shows. */
  | { kind: 'open'; link: PageLink; keepsOrder?: boolean }
  | { kind: 'returnToSoc'; body: OrderActionRouteParam }
  | { kind: 'upgrade' }

export interface MoreAction {
  label: string
  icon: string
  /** A question to confirm before the action runs. */
  question?: string
  /** Without a step the action is shown as inactive. */
  stepOf?: (detail: IncidentDetail) => MoreStep
}

type MoreType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11

const folder = 'pages/module/workorder'

const actions: Record<MoreType, MoreAction> = {
  1: {
    label: '拒单',
    icon: 'close',
    stepOf: opens((detail) => link(`${folder}/sDetailPop/refuse`, { id: recordOf(detail, 1) })),
  },
  2: {
    label: '撤单',
    icon: 'revoke',
    stepOf: opens((detail) => link(`${folder}/sDetailPop/cancel`, { id: recordOf(detail, 2) })),
  },
  3: {
    label: '退回上一步',
    icon: 'arrow-left',
    question: '是否确认退回操作?',
    stepOf: opens((detail) => link(`${folder}/sDetailPop/prev`, { id: stepIdsOf(detail) })),
  },
  4: {
    label: '退回至CC',
    icon: 'back-top',
    question: '请确认当前工单是否退回至SOC?',
    stepOf: (detail) => ({ kind: 'returnToSoc', body: recordOf(detail, 4) }),
  },
  5: {
    label: '重新预约',
    icon: 'calendar-o',
    question: '请确认是否重新预约当前工单?',
    stepOf: opens((detail) =>
      link(`${folder}/sDetailPop/reappointment`, { id: stepIdsOf(detail) }),
    ),
  },
  6: {
    label: '转派',
    icon: 'exchange',
    stepOf: opens((detail) =>
      link(`${folder}/sDetailPop/interForward/interForward`, { id: recordOf(detail, 6) }),
    ),
  },
  7: {
    label: '随手记',
    icon: 'notes-o',
    stepOf: (detail) => ({
      kind: 'open',
      link: link(`${folder}/sDetailPop/serviceLog`, { id: recordOf(detail, 7) }),
      keepsOrder: true,
    }),
  },
  8: {
    label: '特费申请',
    icon: 'balance-o',
    stepOf: opens((detail) => link(`${folder}/apSpecEx/apSpecEx`, { id: recordOf(detail, 8) })),
  },
  9: {
    label: '保外订单',
    icon: 'shield-o',
    stepOf: opens(({ incBaseInfo: { projectName, projectId, incidentCode, incidentId } }) =>
      link('pages/module/warrantyOrder/addBw', {
        param: { type: 2, projectName, projectId, incidentCode, incidentId },
      }),
    ),
  },
  10: { label: '技术升级', icon: 'upgrade', stepOf: () => ({ kind: 'upgrade' }) },
  11: {
    label: '上游特费申请',
    icon: 'cash-back-record-o',
    stepOf: opens((detail) =>
      link(`${folder}/apSpecEx/shangYouApSpecEx`, { param: { param: recordOf(detail, 11) } }),
    ),
  },
}

/** The action of an entry; an entry of an unknown type has neither a label nor a step. */
export function moreActionOf({ buttonType }: { buttonType: ServerCode }): MoreAction {
  const type = Object.keys(actions).find((known) => is(buttonType, known))
  if (type) return actions[Number(type) as MoreType]
  return { label: '', icon: is(buttonType, 0) ? '' : actions[1].icon }
}

/** The step of an action that opens a page. */
function opens(linkOf: (detail: IncidentDetail) => PageLink) {
  return (detail: IncidentDetail): MoreStep => ({ kind: 'open', link: linkOf(detail) })
}

function recordOf(detail: IncidentDetail, type: MoreType): OrderActionRouteParam {
  const { projectId, stationId, projectType } = detail.incBaseInfo
  return { groupId: '', projectId, stationId, projectType, type, ...stepIdsOf(detail) }
}
