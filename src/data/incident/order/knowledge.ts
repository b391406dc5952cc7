import type { IncidentDetail } from './incidentDetail'

/** A hit of the newer knowledge base; `content` is HTML. */
export interface KnowledgeHit {
  name: string
  content: string
}

export interface KnowledgeQuery {
  serviceDirName?: string
  processName?: string
  cusUserName?: string
  projectName?: string
}

/** What the newer knowledge base is searched by. */
export const knowledgeQueryOf = (detail: IncidentDetail): KnowledgeQuery => ({
  serviceDirName: detail.incBaseInfo.serviceType,
  processName: detail.incActivityInfo.processDefinitionName,
  cusUserName: detail.incCusInfo.cusUserName,
  projectName: detail.incBaseInfo.projectName,
})
