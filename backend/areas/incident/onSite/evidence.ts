/*
 * Records arrivals at a customer and serves the arrival and signature histories of an order. A
 * clock-in is checked against the customer's position and then appended to the incident's
 * clockIns, which the history route reads back. Signatures are not kept on the incident but picked
 * out of the files stored under its id.
 */
import gcoord from 'gcoord'
import * as api from '@/data/incident/onSite/endpoints'
import { handle, Refusal, type Call } from '../../../api'
import { timeText } from '../../../time'
import { isSignature, ossUrlOf, type StoredFile } from '../../files/files'
import { operatorOf, recordAt } from '../history/events'
import { nameOf } from '../people'
import { serviceStatement } from '../process'
import { currentIncidentOf, incidentOf, type Incident } from '../records'

export const evidenceRoutes = [
  handle(api.activityClockIn, (call) => {
    const incident = currentIncidentOf(call)
    const { customer, clockInRange, clockIns } = incident
    const [longitude, latitude] = [Number(call.fields.longitude), Number(call.fields.latitude)]
    // Number gives 0 for an empty field and NaN for unreadable text; both are falsy and end here,
    // before the conversion.
    if (!longitude || !latitude) throw new Refusal('未获取到您的位置，请重新打卡')
    // The phone sends WGS-84 coordinates; orders store GCJ-02.
    const here = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
    const away = distance(here, [customer.longitude, customer.latitude])
    // A range of 0 or none switches the distance check off. At 1,540 metres the message says 1.5
    // 公里.
    if (clockInRange && away > clockInRange) {
      throw new Refusal(`您距离客户 ${(away / 1000).toFixed(1)} 公里，不在打卡范围内`)
    }
    clockIns.push({ time: new Date(), address: customer.address })
    return { address: customer.address }
  }),

  handle(api.getIncHistoryClockInfo, (call) => {
    const incident = incidentOf(call)
    const data = incident.clockIns.map(({ time, address }) => ({
      updateUser: nameOf(call, operatorOf(incident, recordAt(incident, time))),
      address,
      createDate: timeText(time),
    }))
    // Clock-ins are appended as they happen, so reversing puts the newest first. The array comes
    // from map, so the stored order stays untouched.
    return { data: data.reverse() }
  }),

  handle(api.getIncHistoryCusSignInfo, (call) => {
    const signatures = call.world.files.of(incidentOf(call).id).filter(isSignature)
    const data = signatures.map((file) => ({
      updateUser: file.link?.userName ?? null,
      updateDate: timeText(file.link?.time),
      serviceStatement,
      cusSignOssUrl: ossUrlOf(file, call),
      cusSign: file.id,
    }))
    return { data: data.reverse() }
  }),
]

/** The customer's latest signature. */
export const signatureOf = ({ id }: Incident, { world }: Call): StoredFile | undefined =>
  world.files.of(id).findLast(isSignature)

/** Metres between two places, exact enough within a city. */
function distance(a: [number, number], b: [number, number]): number {
  // Metres in one degree of latitude. A degree of longitude shrinks with the cosine of the middle
  // latitude: at 31° north, 0.01° is about 1,113 metres northwards but only about 954 eastwards.
  const degree = 111_320
  const middle = (((a[1] + b[1]) / 2) * Math.PI) / 180
  return Math.hypot((a[0] - b[0]) * degree * Math.cos(middle), (a[1] - b[1]) * degree)
}
