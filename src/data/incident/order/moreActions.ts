import { is, type ServerCode } from '@/core/values'
import { stepIdsOf, type IncidentDetail, type StepIds } from './incidentDetail'
import { link, type PageLink } from './pageLinks'

/** The record of the pages that the "more" menu opens. */
export interface OrderActionRouteParam extends StepIds {
  groupId: ''
  projectId: string
  stationId?: string
  projectType?: ServerCode
  type: ServerCode
}

/** What an action leads to: a page, or a request at once. */
export type MoreStep =
  { kind: 'open'; link: PageLink } | { kind: 'returnToSoc'; body: OrderActionRouteParam }

export interface MoreAction {
  label: string
  icon: string
  /** Asked before the step is taken. */
  question?: string
  /** Without one the action is drawn inactive. */
  stepOf?: (detail: IncidentDetail) => MoreStep
}

type MoreType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11

const actions: Record<MoreType, MoreAction> = {
  1: { label: '拒单', icon: 'close', stepOf: opens('sDetailPop/refuse', 1) },
  2: { label: '撤单', icon: 'revoke', stepOf: opens('sDetailPop/cancel', 2) },
  3: {
    label: '退回上一步',
    icon: 'arrow-left',
    question: '是否确认退回操作?',
    stepOf: (detail) => openStep('sDetailPop/prev', 'id', stepIdsOf(detail)),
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
    stepOf: (detail) => openStep('sDetailPop/reappointment', 'id', stepIdsOf(detail)),
  },
  6: { label: '转派', icon: 'exchange', stepOf: opens('sDetailPop/interForward/interForward', 6) },
  7: { label: '随手记', icon: 'notes-o', stepOf: opens('sDetailPop/serviceLog', 7) },
  8: { label: '特费申请', icon: 'balance-o', stepOf: opens('apSpecEx/apSpecEx', 8) },
  9: {
    label: '保外订单',
    icon: 'shield-o',
    stepOf: ({ incBaseInfo: { projectName, projectId, incidentCode, incidentId } }) => ({
      kind: 'open',
      link: link('pages/module/warrantyOrder/addBw', 'param', {
        type: 2,
        projectName,
        projectId,
        incidentCode,
        incidentId,
      }),
    }),
  },
  // It has no dialog yet.
  10: { label: '技术升级', icon: 'upgrade' },
  11: {
    label: '上游特费申请',
    icon: 'cash-back-record-o',
    stepOf: (detail) =>
      openStep('apSpecEx/shangYouApSpecEx', 'param', { param: recordOf(detail, 11) }),
  },
}

/** The action of an entry; an entry of an unknown type has neither a label nor a step. */
export function moreActionOf({ buttonType }: { buttonType: ServerCode }): MoreAction {
  const type = Object.keys(actions).find((known) => is(buttonType, known))
  if (type) return actions[Number(type) as MoreType]
  return { label: '', icon: is(buttonType, 0) ? '' : actions[1].icon }
}

function opens(page: string, type: MoreType) {
  return (detail: IncidentDetail) => openStep(page, 'id', recordOf(detail, type))
}

const openStep = (page: string, key: string, record: object): MoreStep => ({
  kind: 'open',
  link: link(`pages/module/workorder/${page}`, key, record),
})

function recordOf(detail: IncidentDetail, type: MoreType): OrderActionRouteParam {
  const { projectId, stationId, projectType } = detail.incBaseInfo
  return { groupId: '', projectId, stationId, projectType, type, ...stepIdsOf(detail) }
}
