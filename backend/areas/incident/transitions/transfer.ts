/*
 * Hands an order to another engineer of the same station in two calls: one fills the form, the
 * other carries out the transfer. Both use the same helpers for colleagues and signed parts, so a
 * person or part offered by the form is judged by the same rule on submission. The second call
 * makes all its checks before it logs the event and changes the order.
 */
import { forwardIncTask2, interForwardPage } from '@/data/incident/transitions/endpoints'
import { handle, Refusal } from '../../../api'
import { stageOf } from '../../parts/lines'
import { addEvent } from '../history/events'
import { nameOf } from '../people'
import { checkStep, currentOf, enter, ownIncidentOf, type Incident } from '../records'
import { stationOf } from '../stations'
import { handlersOf, upgradeModes } from '../upgrade/upgrade'

/**
 * Leaves out the current handler, so an order can't be transferred to the person who already has
 * it.
 */
const colleaguesOf = (incident: Incident) =>
  stationOf(incident).engineers.filter((username) => username !== incident.handler)

const signedLinesOf = ({ partLines }: Incident) => partLines.filter((line) => stageOf(line) === 1)

/** The transfer within a station. The order's parts move to the new engineer with it. */
export const transferRoutes = [
  handle(interForwardPage, (call) => {
    const incident = ownIncidentOf(call)
    // A single signed line is enough to switch `actionType` from 1 to '3'.
    const signed = signedLinesOf(incident)
    // Counted in two groups below: lines without a `delivery` are waiting to be sent, those with
    // one are waiting to be received.
    const awaited = incident.partLines.filter((line) => stageOf(line) === 0)
    return {
      ...(incident.parent && { upgradeMode: upgradeModes, userList: handlersOf(call) }),
      data: {
        actionType: signed.length ? '3' : 1,
        users: colleaguesOf(incident).map((id) => ({ id, userNameCn: nameOf(call, id) })),
        selectBarCodePartList: signed.map(({ id, material, barcode }) => ({
          id,
          barcodeId: barcode,
          partsCode: material.code,
          partsName: material.name,
          receiveBarcode: barcode || null,
        })),
        waitingSendCount: awaited.filter(({ delivery }) => !delivery).length,
        waitingReceiveCount: awaited.filter(({ delivery }) => delivery).length,
        signedCount: signed.length,
        returnCount: incident.partLines.filter(({ back }) => back).length,
        waitingReturnCount: signed.filter(({ use }) => use).length,
      },
    }
  }),

  handle(forwardIncTask2, (call) => {
    const incident = ownIncidentOf(call)
    const { currentActivity, receivePerson: receiver, selectedBarcode } = call.fields
    checkStep(incident, currentActivity)
    if (!colleaguesOf(incident).includes(receiver)) throw new Refusal('请选择转派人')
    // Maps the id of a part line to its barcode. An empty field counts as no confirmation at all.
    const confirmed = JSON.parse(selectedBarcode || '{}') as Record<string, string>
    // Each signed line must be confirmed with its present barcode. A line signed after the form
    // was opened has no entry, so its barcode is compared with undefined and the transfer is
    // refused. Extra ids are ignored.
    if (signedLinesOf(incident).some(({ id, barcode }) => confirmed[id] !== barcode)) {
      throw new Refusal('备件信息已变化，请重新确认转移的条码')
    }
    addEvent(incident, call.user, 'transfer', { receiver })
    incident.engineer = receiver
    // The current step is passed on again, so the order changes hands but does not advance.
    enter(incident, currentOf(incident).step, receiver)
  }),
]
