import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { $http, postForm, SIGN, type ApiResponse, type HttpResponse } from '@/core/http'
import { is, type ServerCode } from '@/core/values'
import type { RefusalRecord, VisitRecord } from './stage/acceptStage'
import type { ActivityForm, DictionaryEntry } from './step/activityForm'
import type { AppointmentRecord } from './stage/appointmentForm'
import type { ClosePageInfo, NextReceiverInfo } from './step/handOver'
import type { HangUpRecord, ProcessException } from './step/hangUp'
import {
  stepIdsOf,
  type IncidentBase,
  type IncidentDetail,
  type Reason,
  type StepIds,
} from './order/incidentDetail'
import type { KnowledgeHit, KnowledgeItem } from './order/knowledge'
import type { LocalPartVerify } from './step/localParts'
import type { OrderActionRouteParam } from './transitions/routes'
import type { ReminderRecord } from './history/reminders'
import type { SlaKpiItem } from './order/slaItem'
import type { NextStepRecord, SopRecord, TempSaveRecord } from './step/stepEngine'

/*
 * The requests of the work orders. Each gives the answer as it is, a refusal too: the caller reads
 * it with `answerOf`, and names the codes that mean something to it.
 */

interface Data<T> {
  data: T | ''
}

const user = () => ({ sign: SIGN, userId: $cache.get('username') })
const loading = { loading: true }
const segment = encodeURIComponent

// ---- Reading an order --------------------------------------------------------------------------

export const workDetail = (incidentId: string) =>
  $http.postJson<Data<IncidentDetail>>(cigApi.workDetail, { incidentId })

export const getIncKpiInfo = (incidentId: string) =>
  $http.postJson<Data<SlaKpiItem[]>>(cigApi.getIncKpiInfo, { incidentId })

export const getIncActivityForm = (incidentId: string, isBack: ServerCode) =>
  $http.postJson<Data<ActivityForm>>(cigApi.getIncActivityForm, { isBack, incidentId })

export const getProDicForSelectN = (projectId: string, fieldName: string) =>
  $http.post<Data<DictionaryEntry[]>>(
    cigApi.QW_API_INC_getProDicForSelectN,
    { projectId, fieldName, type: 3 },
    loading,
  )

export const getProsessActiveState = ({
  incBaseInfo: { incidentId },
  incActivityInfo: { projectId, processDefinitionId, activityId },
}: IncidentDetail) =>
  $http.post<{ list?: ProcessException | '' }>(cigApi.QW_API_INC_getProsessActiveState, {
    sign: SIGN,
    project: projectId,
    processId: processDefinitionId,
    activityId,
    incidentId,
  })

/** `sort` 0: the newest first. */
export const getReminderListByIncidentId = (incidentId: string, sort: 0 | 1 = 0) =>
  $http.post<Data<ReminderRecord[]>>(cigApi.getReminderListByIncidentId, { incidentId, sort })

/** The record for the engineer's badge at the customer's; empty without a photo. */
export const getElectronicWorkCard = (companyId: string) =>
  $http.postJson<Data<object>>(cigApi.getElectronicWorkCard, { companyId }, loading)

/** The answer's `msg` is the id of the order that the other party knows by its number. */
export const getIncidentIdByPartyNo = (partyNo: string) =>
  $http.get(`${cigApi.getIncidentIdByPartyNo}/${segment(partyNo)}/${SIGN}`)

/** Connects the user with the creator of a technical upgrade; neither sees the other's number. */
export const midNumBind = (incidentId: string) =>
  $http.post(cigApi.midNumBind, { incidentId, callUser: $cache.get('username') }, loading)

/** Photos and names for a chat: the other's, then the user's own. */
export const getChatPhoto = (toUser: string) =>
  $http.post<Data<{ photo?: string; userNameCn?: string }[]>>(cigApi.QW_API_getChatPhoto, {
    fromUser: $cache.get('username'),
    toUser,
  })

/** What the assistant is told of an order. */
export const getRobotParam = ({ isBack, incidentId }: IncidentBase) =>
  $http.postJson<Data<{ incidentDescription?: string }>>(cigApi.getRobotParam, {
    isBack,
    incidentId,
  })

/** The costs of an order, told in `msg`. */
export const getIncCost = ({ isBack, incidentId }: IncidentBase) =>
  $http.postJson(cigApi.getIncCost, { isBack, incidentId }, loading)

// ---- The technical manual ------------------------------------------------------------------------

export const knowledgeSearch = ({ incBaseInfo, incActivityInfo, incCusInfo }: IncidentDetail) =>
  $http.post<Data<KnowledgeHit[]>>(cigApi.knowledgeSearch, {
    serviceDirName: incBaseInfo.serviceType,
    processName: incActivityInfo.processDefinitionName,
    cusUserName: incCusInfo.cusUserName,
    projectName: incBaseInfo.projectName,
  })

/** How many articles fit the order, or the id of the only one. */
export const getKnowledgeListByIds = (incidentId: string) =>
  $http.post<{ dataSum?: ServerCode; tuid?: string }>(cigApi.QW_API_INC_getKnowledgeListByIds, {
    pageNo: 0,
    pageSize: 15,
    incidentId,
  })

export const getKnowledgeByID = (tuid: string) =>
  $http.post<Data<KnowledgeItem>>(cigApi.QW_API_getKnowledgeByID, { ...user(), tuid })

// ---- On the step ---------------------------------------------------------------------------------

/** 10717 to 10719 stop the step; every other answer lets it go on. */
export const getLocalPartVerify = (incidentId: string) =>
  $http.get<Data<LocalPartVerify>>(
    `${cigApi.getLocalPartVerify}/${segment(incidentId)}`,
    user(),
    loading,
  )

/** `data` is the number of parts that are still pending. */
export const getPendingLocalPartCount = (incidentId: string) =>
  $http.get<{ type?: ServerCode; content?: string; data?: ServerCode }>(
    `${cigApi.getPendingLocalPartCount}/${segment(incidentId)}`,
    user(),
  )

/** 500 asks whether the visit may really be reported now. */
export const validateVisitTime = (detail: IncidentDetail) => {
  const { incidentId, currentActivityId } = stepIdsOf(detail)
  return $http.post(cigApi.validateVisitTime, { ...user(), incidentId, currentActivityId })
}

/** 500: too far away. `source` 1 replaces an earlier clock-in. */
export const activityClockIn = (
  ids: StepIds,
  position: { latitude: ServerCode; longitude: ServerCode },
  source: 0 | 1,
) =>
  $http.post<{ address?: string }>(
    cigApi.QW_API_activityClockIn,
    { ...ids, ...position, address: '', source },
    loading,
  )

export const modifyIncSop = (record: SopRecord) =>
  $http.postJson(cigApi.QW_API_INC_SOP_CHANGE, record, loading)

export const tempSaveStep = (record: TempSaveRecord) =>
  postForm(cigApi.QW_API_INC_TEMP_SAVE, { sign: SIGN, ...record }, loading)

export const nextStep = (record: NextStepRecord) =>
  postForm(cigApi.QW_API_INC_NEXT_STEP, { sign: SIGN, ...record }, loading)

export const returnToSoc = (record: OrderActionRouteParam) =>
  postForm(cigApi.QW_API_INC_RETURN_TO_SOC, { sign: SIGN, ...record }, loading)

export const saveHangup = (record: HangUpRecord) =>
  postForm(cigApi.QW_API_INC_saveHangup, { sign: SIGN, ...record })

/** Ends a hang-up. Harmless when there is none, so it also follows each closing. */
export const saveHangdown = (incidentId: string) =>
  $http.post(cigApi.QW_API_INC_saveHangdown, { sign: SIGN, incidentId })

/** Why a posted form has not been accepted, or has not brought what it asked for. */
export function postFault(
  answer: HttpResponse | undefined,
  unexplained = '保存失败，请联系管理员',
): string | undefined {
  if (!answer) return '数据异常'
  if (answer.statusCode !== 200) return '网络请求失败'
  const body = answer.data as Partial<ApiResponse> | null
  return is(body?.code, 0) ? undefined : body?.msg || unexplained
}

/** Empty while nobody has entered how the order is delivered. */
export const incDeliveryAdd = (incidentId: string) =>
  $http.post<Data<object>>(cigApi.incDeliveryAdd, { incidentId })

// ---- Assigning and closing -------------------------------------------------------------------------

/** Who may get the order; `groupId` asks for the users of one more group. */
export const findNextReceiver = (incidentId: string, groupId = '') =>
  postForm<{ data: NextReceiverInfo | null }>(cigApi.QW_API_INC_NEXT_STEP_PAGE, {
    sign: SIGN,
    groupId,
    incidentId,
  })

/** 50006 and 500 forbid the closing, 50007 and 500 the cancelling. */
export const validateIsCloseInc = (incidentId: string, what: 'close' | 'cancel') =>
  $http.post(cigApi.QW_API_INC_validateIsCloseInc, {
    incidentId,
    validateType: what === 'close' ? 1 : 2,
  })

/** 50004: parts are in the way, and the order can't be closed. */
export const closePage = (incidentId: string, groupId = '') =>
  postForm<{ data: ClosePageInfo | null }>(cigApi.QW_API_INC_CLOSE_PAGE, {
    sign: SIGN,
    groupId,
    incidentId,
  })

// ---- The regional coordination ---------------------------------------------------------------------

export const sureAcceptByEngineer = (incidentId: string) =>
  $http.post(cigApi.QW_API_INC_POST_sureAcceptByEngineer, { incidentId })

export const refuseIncByEngineer = (record: RefusalRecord) =>
  $http.post(cigApi.QW_API_INC_POST_refuseIncByEngineer, { ...record })

export const markIncVisitStatus = (record: VisitRecord) =>
  $http.post(cigApi.QW_API_INC_POST_markIncVisitStatus, { ...record })

export const changeAppointmentForm = (record: AppointmentRecord) =>
  $http.post(cigApi.QW_API_INC_POST_changeAppointmentForm, { ...record }, loading)

/** Refuses a pre-dispatched order. */
export const newModelRefuse = (incidentId: string, refuseReason: string) =>
  $http.post(cigApi.newModelRefuse, { incidentId, refuseReason })

export const getDictListByType = (dictType: 'visit_failure_reason' | 'inc_refuse_reason') =>
  $http.get<Data<Reason[]>>(`${cigApi.QW_API_INC_POST_getDictListByType}/${dictType}/${SIGN}`, {
    dictType,
  })

/** What to mind with the confidential devices of a project: its HTML stands in `msg`. */
export const getSecrecyEquMsg = (projectId: string) => {
  const { itCode = '' } = $cache.get('userinfo') || {}
  return $http.post(cigApi.getSecrecyEquMsg, { loginUser: itCode, projectId }, loading)
}

/** How an engineering order stands with its progress reports. */
export const getWindowInfo = ({ incidentId, isBack }: IncidentBase) =>
  $http.post<{
    state: ServerCode
    unReadCount?: ServerCode
    isShowAddBtn?: boolean | ServerCode
  }>(cigApi.getWindowInfo, { incidentId, isBack })

// ---- Grabbing ----------------------------------------------------------------------------------------

export const grabInc = (incidentId: string) =>
  $http.get(cigApi.GET_GRAB_INCLIST + segment(incidentId), undefined, loading)

export const validateGrabState = (incidentId: string, grabId: string) =>
  $http.post<Data<unknown>>(cigApi.validateGrabState, { ...user(), incidentId, grabId })
