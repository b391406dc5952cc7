/*
 * Runs the writes by which an engineer answers an order or its visit, all through one `save` and
 * so under one `busy`. Each action pairs a request with a test of the order's state that tells
 * whether the request has taken effect. Refusing the order and cancelling the visit also validate
 * the dialog's input and need the loaded form to build their bodies.
 */
import { useSave } from '@/composables/useSave'
import { isTiaoHomeEv } from '@/core/session/account'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { conditionsOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import {
  refusalBody,
  validateRefusal,
  unableVisitBody,
  validateUnableVisit,
  type Refusal,
  type UnableVisit,
} from '@/data/incident/stage/acceptStage'
import {
  markIncVisitStatus,
  refuseIncByEngineer,
  sureAcceptByEngineer,
} from '@/data/incident/stage/endpoints'
import type { Order } from '../order/useGetDetail'

/** Milliseconds for reading the toast before the screen changes. */
const delay = 1000

/**
 * Both must hold: an order that is not live does not count as answered, even when it has no accept
 * stage.
 */
const isAnswered = (detail: IncidentDetail) =>
  conditionsOf(detail).live && !conditionsOf(detail).acceptStage
const isEngineer = ({ appointmentVo: appointment }: IncidentDetail) =>
  is(appointment && appointment.isEngineer, 1)
/**
 * The same test serves confirming and cancelling a visit, so it tells that the visit was answered
 * but not which way.
 */
const isVisitMarked = (detail: IncidentDetail) =>
  conditionsOf(detail).live && !conditionsOf(detail).visitBar

/** Accepts or refuses an order, and confirms or cancels its visit. */
export function useAcceptStage(order: Order) {
  const { busy, save } = useSave()
  // Read when a body is built rather than at setup, so an order that loads later is still picked
  // up.
  const incidentId = () => order.detail.value?.incBaseInfo.incidentId ?? ''

  const accept = () =>
    save({
      ...order.writing,
      confirm: '请是否确认接单？',
      send: () => write(sureAcceptByEngineer, { incidentId: incidentId() }),
      // A refused order has left the accept stage too, so `ours` is needed to recognise an
      // acceptance.
      isDone: () => order.shows((now) => isAnswered(now) && conditionsOf(now).ours),
      notice: '接单成功',
      async accepted() {
        // The wait stands here because the reload is what changes the screen: this action does not
        // leave the page, and passes no `delay`.
        await new Promise<void>((resolve) => setTimeout(resolve, delay))
        await order.resetDetailsRequest()
      },
      leave: false,
    })

  const refuse = (refusal: Refusal, closeDialog: () => void) =>
    save({
      ...order.writing,
      input: refusal,
      validate: validateRefusal,
      prepare: order.loadedForm,
      send: (entered, form) => write(refuseIncByEngineer, refusalBody(incidentId(), form, entered)),
      isDone: () => order.shows((now) => isAnswered(now) && !isEngineer(now)),
      notice: '拒单成功',
      accepted: closeDialog,
      delay,
      leave: isTiaoHomeEv,
    })

  const confirmVisit = () =>
    save({
      ...order.writing,
      confirm: '请是否确认上门？',
      send: () => write(markIncVisitStatus, { incidentId: incidentId(), visitStatus: 2 }),
      isDone: () => order.shows(isVisitMarked),
      notice: '操作成功',
      accepted: order.resetDetailsRequest,
      leave: false,
    })

  const cancelVisit = (unable: UnableVisit, closeDialog: () => void) =>
    save({
      ...order.writing,
      input: unable,
      validate: validateUnableVisit,
      prepare: order.loadedForm,
      send: (entered, form) =>
        write(markIncVisitStatus, unableVisitBody(incidentId(), form, entered)),
      isDone: () => order.shows(isVisitMarked),
      // The reload is not awaited, so the dialog closes and this callback returns while the order
      // is still loading.
      accepted() {
        closeDialog()
        void order.resetDetailsRequest()
      },
      delay,
      leave: isTiaoHomeEv,
    })

  return { busy, accept, refuse, confirmVisit, cancelVisit }
}
