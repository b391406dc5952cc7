import { form, get, json, loading, sign, userId, type Data } from '@/core/request/endpoint'
import type { OrderId, OrderRef, StepIds } from '../order/incidentDetail'
import type { ActivityForm, DictionaryEntry } from './activityForm'
import type { ClosePageInfo, NextReceiverInfo } from './handOver'
import type { HangUpQuery, HangUpRecord, ProcessException } from './hangUp'
import type { LocalPartVerify, PendingLocalParts } from './localParts'
import type { NextStepRecord, SopRecord, TempSaveRecord } from './stepEngine'

// ---- The form of a step -------------------------------------------------------------------------

export const getIncActivityForm = json<OrderRef, Data<ActivityForm>>('getIncActivityForm')

/** The dictionary of a select field. */
export const getProDicForSelectN = form<
  { projectId: string; fieldName: string; type: 3 },
  Data<DictionaryEntry[]>
>('QW_API_INC_getProDicForSelectN', loading)

export const tempSaveStep = form<TempSaveRecord>('QW_API_INC_TEMP_SAVE', sign, loading)

export const modifyIncSop = json<SopRecord>('QW_API_INC_SOP_CHANGE', loading)

// ---- Local parts --------------------------------------------------------------------------------

/** Codes 10717 to 10719 stop the step; every other answer lets it go on. */
export const getLocalPartVerify = get<OrderId, Data<LocalPartVerify>>(
  'getLocalPartVerify',
  { path: '/:incidentId' },
  sign,
  userId,
)

export const getPendingLocalPartCount = get<OrderId, PendingLocalParts>(
  'getPendingLocalPartCount',
  { path: '/:incidentId' },
  sign,
  userId,
)

// ---- Going on, assigning and closing ------------------------------------------------------------

/** Code 500: `msg` asks whether the visit may be reported this early. */
export const validateVisitTime = form<Omit<StepIds, 'activityId'>>(
  'validateVisitTime',
  sign,
  userId,
)

export const nextStep = form<NextStepRecord>('QW_API_INC_NEXT_STEP', sign, loading)

/** Who may get the order. The users are those of `groupId`, or of the first group if it is "". */
export const findNextReceiver = form<OrderId & { groupId: string }, Data<NextReceiverInfo | null>>(
  'QW_API_INC_NEXT_STEP_PAGE',
  sign,
)

/** `validateType` 1: closing, forbidden by code 50006 or 500. 2: cancelling, by 50007 or 500. */
export const validateIsCloseInc = form<OrderId & { validateType: 1 | 2 }>(
  'QW_API_INC_validateIsCloseInc',
)

/** Code 50004: unsettled parts keep the order from being closed. */
export const closePage = form<OrderId & { groupId: string }, Data<ClosePageInfo | null>>(
  'QW_API_INC_CLOSE_PAGE',
  sign,
)

// ---- Hang-up ------------------------------------------------------------------------------------

export const getProsessActiveState = form<HangUpQuery, { list?: ProcessException }>(
  'QW_API_INC_getProsessActiveState',
  sign,
)

export const saveHangup = form<HangUpRecord>('QW_API_INC_saveHangup', sign)

/** Ends a hang-up. Harmless when there is none, so it also follows each closing. */
export const saveHangdown = form<OrderId>('QW_API_INC_saveHangdown', sign)
