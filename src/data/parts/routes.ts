import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import type { PendingList } from './pendingLists'
import type { PartRecord } from './records'

// The parts tab and the pages of the parts inventory.
declare module '@/platform/pages/routes' {
  interface RouteQueries {
    /** With 1 the tab opens on the parts to return. */
    'pages/tabBar/parts/parts': { subscriptIndex?: number }
    'pages/module/part/borrowPartDetail': { id: PendingPartDetailRouteParam }
    'pages/module/part/returnPartDetail': { id: PendingPartDetailRouteParam }
    'pages/module/part/oldPartDetail': { id: PendingPartDetailRouteParam }
    'pages/module/part/applyParts/applyPart': { id: NewPartApplyRouteParam }
  }
}

export interface PendingPartDetailRouteParam {
  partsId: string
  partsType: '1' | '2' | '3'
  relationId: string
  /** For the return page: the list that the part was opened from, 1 or 2. */
  beiTabIndex?: ServerCode
}

export interface NewPartApplyRouteParam {
  projectId: string
  incidentId: string
  incidentCode: string
  mobile?: string
  /** The street of the order's delivery address; empty when it has none. */
  address: string
}

export function partDetailLink({ partsId, relationId }: PartRecord, list: PendingList) {
  const part = { partsId, relationId }
  if (list === 0)
    return link('pages/module/part/borrowPartDetail', { id: { ...part, partsType: '1' } })
  if (list === 3)
    return link('pages/module/part/oldPartDetail', { id: { ...part, partsType: '3' } })
  return link('pages/module/part/returnPartDetail', {
    id: { ...part, partsType: '2', beiTabIndex: list },
  })
}
