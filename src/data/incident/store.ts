import { $store, addToStore, markOrderListsStale } from '@/core/store'
import type { Rating } from './transitions/evaluation'

/** The customer's signature on one work order, handed from page to page. */
export interface OrderSignature {
  qinMinUrl: string
  qinMinId: string
  /** The customer has accepted the service statement. */
  isDetailShengMIng: boolean
  /** The text that the customer has signed; unknown for a signature that was loaded. */
  statement?: string
}

export interface ClockIn {
  time: string
  address: string
}

/** The step that the order was in when its working screen last showed it. */
interface ShownStep {
  key: string
  /** The service statement of the step; empty without one. */
  statement: string
  /** The order was resumed, and an earlier clock-in no longer counts. */
  isClockInDue?: boolean
}

const defaults = () => ({
  /** Counts the changes to work orders that their detail pages show. */
  flagImgAppGenXin: 0,
  /** The detail screen in front is the read-only one. */
  isChaKanPage: false,
  /** By `incidentId`: several detail pages can be open at once. */
  signatures: {} as Record<string, OrderSignature>,
  /** By `incidentId`. */
  shownSteps: {} as Record<string, ShownStep>,
  /** The ratings that the server has accepted, by order and step. */
  acceptedRatings: {} as Partial<Record<string, Rating>>,
  /** The address that the assistant's web view opens. */
  jiQiRenPath: '',
  knowledgeSearchDataState: '',
  knowledgeSearchDataStateTitle: '',
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}

declare module '@/core/bus' {
  interface BusEvents {
    /** The list of urged orders may have changed. */
    cuiDanListRenovate: []
  }
}

/** The notice that an order is no longer in the state that the user has seen. */
export const orderMovedText = '工单已更新，请核对后再操作'

/** Makes each open work-order detail reload: now if it is in front, else when it shows again. */
export function markOrderDetailStale(): void {
  $store.flagImgAppGenXin++
}

/** Makes the work-order details and lists reload. */
export function markOrderChanged(): void {
  markOrderDetailStale()
  markOrderListsStale()
}

const noSignature = (): OrderSignature => ({
  qinMinUrl: '',
  qinMinId: '',
  isDetailShengMIng: false,
})

/** The signature that counts: none, once the order shows another statement than the signed one. */
export function signatureOf(incidentId: string): OrderSignature {
  const signature = ($store.signatures[incidentId] ??= noSignature())
  const shown = $store.shownSteps[incidentId]
  const counts =
    !shown || signature.statement === undefined || signature.statement === shown.statement
  return counts ? signature : noSignature()
}

/** Call when the order leaves a step: each step needs its own signature. */
export function forgetSignature(incidentId: string): void {
  Object.assign(signatureOf(incidentId), { qinMinUrl: '', qinMinId: '' })
}
