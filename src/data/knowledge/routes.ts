/*
 * Adds the knowledge pages and their queries to the app's route table, so that `link` can check
 * them, and builds the link to an entry.
 */
import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'

/**
 * Merges into the existing interface. The path must match that of the import, or the pages would
 * be unknown to `link`.
 */
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/tabBar/km/problem': { incidentId: string } & ShareQuery
    'pages/tabBar/km/problemDetails': { id: string } & ShareQuery
    'pages/tabBar/km/zhiShiChaXunYuLan': ViewerQuery
    'pages/tabBar/km/preview': ViewerQuery & { fileId?: string }
    'pages/tabBar/km/sonHomeProblemList': { tuid: string }
    'pages/tabBar/km/sunHomeProblemList': { tuid: string }
    'pages/tabBar/km/problemList': { knowledgeCode: string; projectCode: string }
  }
}

/** Sent only by the link to a shared work order, which needs no login. */
type ShareQuery = { isShare?: string; username?: string }

type ViewerQuery = { url: string; courseId?: string; fileType?: 'filePage'; type?: ServerCode }

/**
 * Without `share` the spread adds nothing and the query holds just the `id`.
 */
export const entryLink = (id: string, share?: ShareQuery) =>
  link('pages/tabBar/km/problemDetails', { id, ...share })
