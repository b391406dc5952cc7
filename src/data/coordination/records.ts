import type { ServerCode } from '@/core/values'

/** A coordination region. */
export interface SysRegion {
  id: string
  name: string
  /** The region's coordinator. */
  responsibleUser: string
  responsibleUserName: string
  responsibleUserMobile: string
  /** The supervisor who holds the region; empty without one. */
  stadholder: string
  stadholderName: string
  backupUser: string
  backupUserName: string
}

export interface FoundUser {
  id: string
  userId: string
  user: { userNameCn: string; itCode: string }
}

export interface ProjectRow {
  id: string
  projectShortname: string
}

/** A node of the city tree or of the tree of follow-up reasons. */
export interface NamedNode {
  id: string
  name: string
  children?: NamedNode[]
}
export type OcReasonNode = NamedNode

export interface ProjectTypeTab {
  name: string
  value: ServerCode
}

/** The search text and the filters of the city board. */
export interface CityFilter {
  incCode: string
  projectId: string
  cityId: string
}
