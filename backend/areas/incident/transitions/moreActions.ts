import {
  againAppointment,
  cancelInc,
  cancelIncCause,
  forwardIncTask2,
  interForwardPage,
  prevStep,
  refuseInc,
  returnActivityConfig,
  returnToSoc,
} from '@/data/incident/transitions/endpoints'
import { handle, Refusal } from '../../../api'
import { pendingPartsOf } from '../../parts/lines'
import { addEvent } from '../history/events'
import { engineers } from '../people'
import {
  checkStep,
  currentIncidentOf,
  currentOf,
  dropAppointment,
  end,
  enter,
  incidentOf,
  move,
  ownIncidentOf,
  reappoint,
  refuse,
} from '../records'
import { checkSettled } from '../settlement/settlement'
import { handlersOf, upgradeModes } from '../upgrade/upgrade'

/** The entries of the "more" menu. */
export const moreActionRoutes = [
  handle(refuseInc, (call) => {
    const incident = currentIncidentOf(call)
    if (!call.fields.describe) throw new Refusal('请填写拒单原因')
    addEvent(incident, call.user, 'refuse', { text: call.fields.describe })
    refuse(incident, call.fields.describe)
  }),

  handle(cancelIncCause, (call) => {
    incidentOf(call)
    const causes = ['客户取消报修', '重复报修', '远程已解决']
    const offered = causes.map((name, index) => ({ value: String(index + 1), name }))
    return { data: { cancelIncCause: offered } }
  }),

  handle(cancelInc, (call) => {
    const incident = currentIncidentOf(call)
    const { cause: reason, describe: text } = call.fields
    if (!reason) throw new Refusal('请选择撤单原因')
    addEvent(incident, call.user, 'cancel', { reason, text })
    end(incident, 'cancelled')
  }),

  handle(returnToSoc, (call) => {
    const incident = currentIncidentOf(call)
    checkSettled(incident)
    addEvent(incident, call.user, 'returnToSoc')
    end(incident, 'pool')
  }),

  handle(returnActivityConfig, () => ({
    showRollbackReason: 1,
    rollbackReasonOption: {
      id: '0',
      text: '回退原因',
      children: ['操作失误', '客户改期', '信息填写有误'].map((text, index) => ({
        id: String(index + 1),
        text,
      })),
    },
  })),

  handle(prevStep, (call) => {
    const incident = currentIncidentOf(call)
    const { returnReasonSelected: reason, rollbackReason: text } = call.fields
    if (!reason && !text) throw new Refusal('请填写原因')
    const record = currentOf(incident)
    move(incident, -1)
    addEvent(incident, call.user, 'stepBack', { record, reason, text })
    if (currentOf(incident).step.appoints) dropAppointment(incident)
  }),

  handle(againAppointment, (call) => {
    const incident = currentIncidentOf(call)
    const text = call.fields.changeAppointmentReason
    if (!text) throw new Refusal('请填写原因')
    const record = currentOf(incident)
    reappoint(incident)
    addEvent(incident, call.user, 'reappoint', { record, text })
  }),

  handle(interForwardPage, (call) => {
    const parts = pendingPartsOf(ownIncidentOf(call))
    const counts = { waitingSendCount: 0, waitingReceiveCount: 0, signedCount: parts?.count ?? 0 }
    return {
      ...(incidentOf(call).parent && { upgradeMode: upgradeModes, userList: handlersOf(call) }),
      data: {
        actionType: 1,
        users: engineers.map(({ username, name }) => ({ id: username, userNameCn: name })),
        selectBarCodePartList: [],
        ...counts,
        returnCount: 0,
        waitingReturnCount: 0,
      },
    }
  }),

  handle(forwardIncTask2, (call) => {
    const incident = ownIncidentOf(call)
    checkStep(incident, call.fields.currentActivity)
    const receiver = engineers.find(({ username }) => username === call.fields.receivePerson)
    if (!receiver) throw new Refusal('请选择转派人')
    addEvent(incident, call.user, 'transfer', { receiver: receiver.username })
    incident.engineer = receiver.username
    enter(incident, currentOf(incident).step, receiver.username)
  }),
]
