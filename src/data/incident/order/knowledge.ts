import type { Received, ServerCode } from '@/core/values'
import type { IncidentDetail } from './incidentDetail'

/** An entry of the knowledge base; `type` 2 has a document and 3 a video. */
export type KnowledgeItem = Received<{
  title?: string
  /** HTML. */
  knowledgeContent?: string
  type?: ServerCode
  files?: { filePath: string }[]
}>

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

/** Articles are written for wide pages: fits their pictures and texts to a phone. */
export function fitToPhone(html: string): string {
  return html
    .replace(/<img\b[^>]*>/gi, (image) =>
      image.replace(/\sstyle\s*=\s*("[^"]*"|'[^']*')/i, ' style="width:100%;height:auto;"'),
    )
    .replace(/text-align:\s*(center|right)/gi, 'text-align:left')
    .replaceAll('&nbsp;', '')
}
