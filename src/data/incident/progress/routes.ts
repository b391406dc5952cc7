/*
 * Types the queries of the progress pages, so that a link to one of them can be checked against
 * the record its page expects.
 */
import type { OrderQuery } from '../onSite/records'
import type { ProjectHeading } from './records'

/**
 * Merges into the existing `RouteQueries` interface, so the module path must stay exact.
 */
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/progress-hui-Bao-Page/gongDan-hui-Bao-Page': {
      param: ProgressRouteParam
    }
    'pages/module/workorder/progress-hui-Bao-Page/add-riZhi-Page': { param: NewLogRouteParam }
    'pages/module/workorder/progress-hui-Bao-Page/qiwei-reply': { recordId: string }
  }
}

export interface ProgressRouteParam extends OrderQuery {
  projectId: string
  isShowAddBtn?: boolean
}

export interface NewLogRouteParam extends ProjectHeading {
  incidentId: string
  projectId: string
}
