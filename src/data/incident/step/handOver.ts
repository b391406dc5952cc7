import { is, personText, type ServerCode } from '@/core/values'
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

/** A reason, a person, or a group with its people. */
export interface Choice {
  value: string
  name: string
  children?: Choice[]
}

type Person = NonNullable<ClosePageInfo['closeUsers']>[number]

const personChoice = ({ itCode, userNameCn }: Person): Choice => ({
  value: itCode,
  name: personText(userNameCn, itCode),
})

// ---- Assigning -----------------------------------------------------------------------------------

export interface Receivers {
  /** A group whose members are not loaded yet has an empty `children`. */
  options: Choice[]
  /** Chosen unless the user changes it: an approver, or a group and its only user. */
  preset: Choice[]
  /** The order always goes to the head of the region; there is no choice. */
  isHead: boolean
  /** The message to show if the order has no approver. */
  unmatched: string
}

export function receiversOf(info: NextReceiverInfo, groupId: string): Receivers {
  const isHead = is(info.type, 5)
  if (is(info.type, 1)) {
    const groups = (info.groupList ?? []).map(({ groupId: value, groupName: name }, index) => {
      const isAsked = groupId ? is(value, groupId) : index === 0
      return { value, name, children: isAsked ? peopleOf(info) : [] }
    })
    const [first] = groups
    const preset = first?.children.length === 1 ? [first, ...first.children] : []
    return { options: groups, preset, isHead, unmatched: '' }
  }

  const { userId, userName, appoverUsers } = info
  const isUnmatched = !isHead && appoverUsers?.length === 0
  const helper = is(info.type, 4) ? 'SSL' : '协调'
  return {
    options: (appoverUsers ?? []).map((user) => ({ value: user.userId, name: user.userName })),
    preset: userId && !isUnmatched ? [{ value: userId, name: userName || userId }] : [],
    isHead,
    unmatched: isUnmatched ? `未匹配到工单审核人，请联系区域${helper}处理` : '',
  }
}

/** The people of the group that was asked for. */
export const peopleOf = (info: NextReceiverInfo | null | undefined): Choice[] =>
  (info?.users ?? []).map(personChoice)

/** The customer's signature file, and whether the service statement was accepted. */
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

// ---- Closing -------------------------------------------------------------------------------------

/** Whether the close page asks about a return visit. It does if the record lacks the field. */
export const asksReturnVisit = ({ isComeBack }: CloseRouteParam): boolean =>
  isComeBack === undefined || !(is(isComeBack, 0) || is(isComeBack, ''))

export interface ClosingOffer {
  reasons: Choice[]
  solvers: Choice[]
}

export const closingOfferOf = (info?: ClosePageInfo | null): ClosingOffer => ({
  reasons: info?.closeTypeList ?? [],
  solvers: (info?.closeUsers ?? []).map(personChoice),
})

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
