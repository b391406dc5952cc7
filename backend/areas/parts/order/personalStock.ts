/*
 * Serves three tasks around personal-stock parts on an order: finding the lines that can go back,
 * picking the address parts are shipped to, and giving the user's details for a new address. The
 * chosen address is stored per order id in `world.orderParts.addresses`, so saving a choice is
 * what a later address query reads.
 */
import * as api from '@/data/parts/order/endpoints'
import { handle, page, Refusal } from '../../../api'
import { incidentOf } from '../../incident/records'
import { entryNameOf, ownOrderOf, stageOf } from '../lines'
import { describe } from '../stock'

/** The personal-stock parts that an order has to return, and where its parts are shipped to. */
export const personalRoutes = [
  handle(api.getReturnPartsByIncident, (call) => {
    const incident = ownOrderOf(call, call.fields.incidentId)
    // A line qualifies when it is a personal-stock part (kind 4), has a use marked and is at stage
    // 1, the stage `batchReturnByIncident` also demands.
    const rows = incident.partLines
      .filter((line) => line.kind === 4 && line.use && stageOf(line) === 1)
      .map(({ id, material, use, barcode }) => ({
        ...describe(material),
        relationId: id,
        incidentCode: incident.code,
        partCode: material.code,
        partName: material.name,
        returnType: use?.type ?? null,
        returnTypeName: entryNameOf(call, 'part_exchange_use_type', use?.type),
        returnBarcode: use?.returnBarcode ?? null,
        borrowBarcode: barcode,
      }))
    return page(call, rows)
  }),

  handle(api.getEngineerAddress, (call) => {
    const chosen = call.world.orderParts.addresses.get(incidentOf(call).id)
    return {
      data: chosen ? { ...chosen, addressId: chosen.id, receiver: chosen.engineerName } : null,
    }
  }),

  handle(api.incReceiverAddressChooseList, (call) =>
    page(call, call.world.addresses.of(call.user.username)),
  ),

  handle(api.incReceiverAddressChooseSave, (call) => {
    const { world, user, fields } = call
    const incident = ownOrderOf(call, fields.incidentId)
    const own = world.addresses.of(user.username)
    // The id is looked up among the user's own addresses, so an id from another user's list is
    // refused.
    const address = own.find(({ id }) => id === fields.partEngineerAddress.id)
    if (!address) throw new Refusal('地址不存在')
    world.orderParts.addresses.set(incident.id, { ...address })
  }),

  handle(api.toAddEngineerAddress, ({ user }) => ({
    data: { id: user.username, userNameCn: user.name, mobile: user.mobile },
  })),
]
