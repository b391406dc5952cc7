/*
 * Tells the page whether the current step can be hung up and for which reasons, then stores or
 * ends the hang-up on the order itself.
 */
import { getProsessActiveState, saveHangdown, saveHangup } from '@/data/incident/step/endpoints'
import { splitIds } from '../../../../src/core/values'
import { handle, Refusal } from '../../../api'
import { hangUpReasons } from '../process'
import { currentOf, endHangUp, incidentOf, ownIncidentOf } from '../records'

export const hangUpRoutes = [
  handle(getProsessActiveState, (call) => {
    const { canHangUp } = currentOf(incidentOf(call)).step
    return {
      list: {
        exception: { name: '挂起', label: '挂起原因', state: canHangUp ? '1' : '0' },
        stateList: hangUpReasons.map(({ name, value }) => ({ detailState: name, detailId: value })),
      },
    }
  }),

  handle(saveHangup, (call) => {
    const { fields } = call
    const incident = ownIncidentOf(call)
    const { id, step } = currentOf(incident)
    // The record id ties the request to the step it was made on; after the order has moved on, an
    // old page is refused.
    if (fields.activityRecordId !== id || !step.canHangUp) throw new Refusal('当前环节不能挂起')
    if (!fields.hangupState || !fields.planHangdownTime) {
      throw new Refusal('请选择原因和计划解挂时间')
    }
    // A hang-up still running is ended first, because the assignment below would overwrite it.
    endHangUp(incident)
    incident.hangUp = {
      reason: fields.hangupState,
      begin: new Date(),
      until: fields.planHangdownTime,
      fileIds: splitIds(fields.hangupFile),
    }
  }),

  // Also called after each closing, so an order that isn't hung up is accepted.
  handle(saveHangdown, (call) => endHangUp(incidentOf(call))),
]
