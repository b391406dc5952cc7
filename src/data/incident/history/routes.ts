/*
 * Builds the links to an order's reminder list, reply page and processing log, and adds the
 * queries of these pages to the types of the routes module. The builders take their parameters
 * from the loaded order detail, and the two reminder links share the same service content.
 */
import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import { stepIdsOf, type IncidentDetail, type OrderId, type StepIds } from '../order/incidentDetail'
import type { ReminderRecord } from './reminders'

// The customer's reminders and the processing log of an order.
declare module '@/platform/pages/routes' {
  // Merges with the interface of the same name in the routes module; the keys are page paths, so
  // they must match the paths given to `link` below.
  interface RouteQueries {
    'pages/module/workorder/sDetailParams/cuiDan/cuiDanRecord': {
      params: UrgeRecordRouteParam
    }
    'pages/module/workorder/sDetailParams/cuiDan/cuiDanReply': {
      params: UrgeReplyRouteParam
    }
    'pages/module/workorder/logs/logs': { id: LogRouteParam }
    'pages/module/workorder/logs/shareLogs': { id: OrderId }
  }
}

type ServiceContent = Pick<IncidentDetail, 'serviceContent' | 'serviceContentList'>

export type UrgeRecordRouteParam = ServiceContent & OrderId
export type UrgeReplyRouteParam = ServiceContent & ReminderRecord

export function remindersLink(detail: IncidentDetail) {
  const { incidentId } = detail.incBaseInfo
  const record = { ...serviceContentOf(detail), incidentId }
  return link('pages/module/workorder/sDetailParams/cuiDan/cuiDanRecord', { params: record })
}

export function reminderReplyLink(detail: IncidentDetail, reminder: ReminderRecord) {
  // The order's service content comes last, so it would replace fields of the same names in the
  // reminder.
  const record = { ...reminder, ...serviceContentOf(detail) }
  return link('pages/module/workorder/sDetailParams/cuiDan/cuiDanReply', { params: record })
}

/**
 * Picks just these two fields, which keeps the rest of the detail out of the query.
 */
const serviceContentOf = ({ serviceContent, serviceContentList }: IncidentDetail) => ({
  serviceContent,
  serviceContentList,
})

export interface LogRouteParam extends StepIds {
  detailType: boolean
  groupId: ''
  projectId: string
  activityStateName?: string
  projectType?: ServerCode
  stationId?: string
  type: ServerCode
}

export function logsLink(detail: IncidentDetail) {
  const { projectId, projectType, stationId } = detail.incBaseInfo
  return link('pages/module/workorder/logs/logs', {
    id: {
      ...stepIdsOf(detail),
      detailType: true,
      groupId: '',
      projectId,
      activityStateName: detail.incActivityInfo.activityStateName,
      projectType,
      stationId,
      type: 8,
    },
  })
}
