/*
 * Reads and saves the delivery record of an order and fills the pickers for stations, engineers
 * and free persons. The record sits on the order itself, so a save is visible to the next read.
 * The pickers share one path: rows come from the station list, are narrowed by the search text,
 * and are then paged.
 */
import * as api from '@/data/incident/delivery/endpoints'
import { handle, page, Refusal, type Call } from '../../../api'
import { nameOf } from '../people'
import { incidentOf } from '../records'
import { stations, type Station } from '../stations'

const stationRows = stations
  .filter(({ isSp }) => !isSp)
  .map(({ name, code }) => ({ serviceStationName: name, veltraCode: code }))

const peopleOf = (call: Call, fits: (station: Station) => boolean | undefined) =>
  stations
    .filter(fits)
    .flatMap(({ engineers }) => engineers.map((code) => ({ username: nameOf(call, code), code })))

/**
 * The text may occur in any column, so a search finds a name or a code. An empty search keeps all
 * rows.
 */
const matching = <Row extends Record<string, string>>(rows: Row[], search: string) =>
  rows.filter((row) => Object.values(row).some((text) => text.includes(search)))

/** The delivery record of an order, and the lists that its pickers offer. */
export const deliveryRoutes = [
  handle(api.incDeliveryAdd, (call) => ({ data: incidentOf(call).delivery?.record ?? null })),

  handle(api.incDeliverySave, (call) => {
    const { delivery, state, id: incidentId } = incidentOf(call)
    if (!delivery || state !== 'live') throw new Refusal('交付信息不能修改')
    const { fields } = call
    // The first save must send an empty id, later ones the stored id. For order 7 that is jf-7, so
    // a form opened before the first save is refused afterwards.
    if (fields.id !== (delivery.record?.id ?? ''))
      throw new Refusal('交付信息已更新，请刷新后再操作')
    if (!['1', '2', '3', '4'].includes(fields.resourceType)) throw new Refusal('资源类型不正确')
    delivery.record = { ...fields, id: `jf-${incidentId}` }
    return { data: delivery.record.id }
  }),

  handle(api.listServiceStation, (call) => page(call, matching(stationRows, call.fields.search))),

  handle(api.listEngineer, (call) => {
    const engineers = peopleOf(call, ({ code }) => code === call.fields.serviceStationNo)
    return page(call, matching(engineers, call.fields.search))
  }),

  handle(api.listSpUser, (call) => {
    const freePersons = peopleOf(call, ({ isSp }) => isSp)
    return page(call, matching(freePersons, call.fields.search))
  }),
]
