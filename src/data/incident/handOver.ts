import type { ServerCode } from '@/core/values'
import type { CloseRouteParam, NextStepRecord, Position, ResignRouteParam } from './stepEngine'

/** Who may get an order next. */
export interface NextReceiverInfo {
  /** 1: a group and one of its users. 5: the head of the region. Otherwise: an approver. */
  type: ServerCode
  userName?: string | null
  userId?: string | null
  groupList?: { groupId: string; groupName: string }[] | null
  /** The users of the group that was asked for. */
  users?: { itCode: string; userNameCn: string }[] | null
  appoverUsers?: { userId: string; userName: string }[] | null
}

/** How an order can be closed, and who can have solved it. */
export interface ClosePageInfo {
  closeTypeList?: { value: string; name: string }[] | null
  closeUsers?: { itCode: string; userNameCn: string }[] | null
}

/** What the customer left on the order: the signature's file and the accepted statement. */
export interface CustomerConsent {
  cusSign: string
  statementAccepted: boolean
}

export function assignBody(
  param: ResignRouteParam,
  nextOperator: string,
  consent: CustomerConsent,
  position: Position,
): NextStepRecord {
  return {
    isStatement: consent.statementAccepted ? 1 : 0,
    ...stepOf(param, consent.cusSign, position),
    nextOperator,
    isSkip: param.isSkip,
  }
}

export interface Closing {
  /** The name of the reason, not its value. */
  closeReason: string
  solvePeople: string
  describe: string
  incidentReturn: '0' | '1'
}

export function closeBody(
  param: CloseRouteParam,
  closing: Closing,
  cusSign: string,
  position: Position,
): NextStepRecord {
  return { ...stepOf(param, cusSign, position), ...closing }
}

function stepOf(
  param: ResignRouteParam | CloseRouteParam,
  cusSign: string,
  position: Position,
): NextStepRecord {
  return {
    latitude: position.latitude,
    longitude: position.longitude,
    cusSign,
    type: param.type,
    incidentId: param.incidentId,
    currentActivityId: param.currentActivityId,
    activityId: param.activityId,
    breakdownClassifyId: param.breakdownClassifyId,
    breakdownClassifyName: param.breakdownClassifyName,
  }
}
