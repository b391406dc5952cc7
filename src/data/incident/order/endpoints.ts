import { form, get, json, loading, type Data } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { WorkCard } from '../../profile/records'
import type { OrderId, OrderRef, ReceivedDetail } from './incidentDetail'
import type { KnowledgeHit, KnowledgeQuery } from './knowledge'
import type { SlaKpiItem } from './slaItem'

// ---- The order ----------------------------------------------------------------------------------

export const workDetail = json<OrderId, Data<ReceivedDetail>>('workDetail')

export const getIncKpiInfo = json<OrderId, Data<SlaKpiItem[]>>('getIncKpiInfo')

/** `msg` is the id of the order that the other party knows by this number. */
export const getIncidentIdByPartyNo = get<{ partyNo: string }>('getIncidentIdByPartyNo', {
  path: '/:partyNo/:sign',
})

/** `msg` states the costs of the order. */
export const getIncCost = json<OrderRef>('getIncCost')

/** `msg` is the HTML notice about the project's confidential devices. */
export const getSecrecyEquMsg = form<{ loginUser: string; projectId: string }>('getSecrecyEquMsg')

/** The engineer's badge for this customer; empty if the engineer has no photo. */
export const getElectronicWorkCard = json<{ companyId: string }, Data<WorkCard>>(
  'getElectronicWorkCard',
)

/** The state of an engineering order's progress reports. */
export const getWindowInfo = form<
  OrderRef,
  { state: ServerCode; unReadCount?: ServerCode; isShowAddBtn?: boolean | ServerCode }
>('getWindowInfo')

// ---- Contacts -----------------------------------------------------------------------------------

/** Connects the user with the creator of a technical upgrade; neither sees the other's number. */
export const midNumBind = form<OrderId>('midNumBind', { user: 'callUser' }, loading)

/** Photo and name of the chat partner, then of the user. */
export const getChatPhoto = form<
  { toUser: string },
  Data<{ photo?: string; userNameCn?: string }[]>
>('QW_API_getChatPhoto', { user: 'fromUser' })

/** The summary of an order that is passed on to the assistant. */
export const getRobotParam = json<OrderRef, Data<{ incidentDescription?: string }>>('getRobotParam')

// ---- The technical manual -----------------------------------------------------------------------

export const knowledgeSearch = form<KnowledgeQuery, Data<KnowledgeHit[]>>('knowledgeSearch')
