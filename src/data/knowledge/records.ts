import { is, listOf, type Received, type ServerCode } from '@/core/values'

export interface KnowledgeNode {
  tuid: string
  nodeTitle: string
  logoPath?: string
}

export interface KnowledgeRow {
  tuid: string
  knowledgeTitle: string
  productTitle?: string
  hits?: ServerCode
}

export interface KnowledgeListResult {
  data: KnowledgeRow[]
  /** The number of rows of the whole list. */
  dataSum?: ServerCode
  /** For a work order with a `dataSum` of 0: its only entry. */
  tuid?: string
}

export interface KnowledgeFile {
  filePath: string
  fileSuffix?: string
}

/** An entry of the knowledge base; `type` 2 has documents and 3 a video. */
export type KnowledgeItem = Received<{
  title?: string
  /** HTML. */
  knowledgeContent?: string
  type?: ServerCode
  files?: KnowledgeFile[]
}>

export interface KnowledgeSearchRow {
  tuid: string
  showName: string
  productTypeName?: string
}

/** The files that an entry offers, each with the text of its button. */
export function offeredFiles({ type, files }: KnowledgeItem) {
  if (!is(type, 2) && !is(type, 3)) return []
  return listOf(files).map(({ filePath, fileSuffix = '' }) => ({
    url: filePath,
    text: is(type, 2) ? `查看文档${fileSuffix}` : '查看视频',
  }))
}

/** Entries are written for wide pages: fits their pictures and texts to a phone. */
export function cleanKnowledgeContent(html = ''): string {
  return html
    .replace(/<img\b[^>]*>/gi, (image) =>
      image.replace(/\sstyle\s*=\s*("[^"]*"|'[^']*')/i, ' style="width:100%;height:auto;"'),
    )
    .replace(/text-align:(center|right)/g, 'text-align:left')
    .replaceAll('&nbsp;', '')
}
