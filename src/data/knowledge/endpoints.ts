import { form, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields } from '@/core/request/endpoint'
import type { KnowledgeItem, KnowledgeListResult } from './records'
import type { KnowledgeNode, KnowledgeSearchRow } from './records'

/* The lists of the knowledge base count their pages from 0. */

export const getAllTopNodeList = form<NoFields, Data<KnowledgeNode[]>>(
  'QW_API_getAllTopNodeList',
  sign,
  userId,
  loading,
)

export const getChildrenNodeById = form<{ tuid: string }, Data<KnowledgeNode[]>>(
  'QW_API_getChildrenNodeById',
  sign,
  userId,
)

/** Without `tuid` it lists the whole base. */
export const getKnowledgeListByNodeId = form<PageFields & { tuid?: string }, KnowledgeListResult>(
  'QW_API_getKnowledgeListByNodeId',
  sign,
  userId,
)

export const getKnowledgeListBySearch = form<
  PageFields & { searchContext: string; tuid: string; itcode: '' },
  KnowledgeListResult
>('QW_API_getKnowledgeListBySearch', sign, userId)

const orderList = form<PageFields & { incidentId: string }, KnowledgeListResult>
export const getKnowledgeListByIds = orderList('QW_API_INC_getKnowledgeListByIds')
export const getSharedKnowledgeList = orderList('QW_API_INC_getKnowledgeList_Share')

/** A given `userId` replaces that of the signed-in user. */
const entry = form<{ tuid: string; userId?: string }, Data<KnowledgeItem>>
export const getKnowledgeByID = entry('QW_API_getKnowledgeByID', sign, userId)
export const getSharedKnowledgeByID = entry('QW_API_getKnowledgeByIDV1', sign, userId)

export const getKnowledgeBaseSearchInfo = form<
  { project_code: string; node_code: string; search_name: '' },
  Data<KnowledgeSearchRow[]>
>('QW_API_INC_PROBLEMLIST')

/** The seconds spent on a work order's document or video. */
export const sendVideoTime = form<{ fileId?: string; courseId: string; playTime: number }>(
  'QW_API_video',
  sign,
  userId,
)
