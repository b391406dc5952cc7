/*
 * Lets an engineer confirm or refuse a pre-dispatched order and supplies the certificates and the
 * default address that fill the form. Both answers start with `waitingOf`, which accepts an order
 * at stage 5 with allocation 1. Confirming records the form and sets the allocation to 2; refusing
 * adds an event and passes the order to `refuse`.
 */
import { isIdNumber } from '@/core/values/idCard'
import { isMobile } from '@/core/values/mobile'
import * as api from '@/data/incident/stage/endpoints'
import type { EntryCertificate } from '@/data/incident/stage/preDispatch'
import { handle, page, Refusal, type Call } from '../../../api'
import { addEvent } from '../history/events'
import { engineers } from '../people'
import { refuse } from '../records'
import { coordinatedOf } from './coordination'

/** The user's own certificate comes first. The ID numbers are made up. */
const certificatesOf = ({ user }: Call): EntryCertificate[] =>
  [user, ...engineers].map(({ name, mobile }, index) => ({
    engineerName: name,
    engineerMobile: mobile,
    engineerIdcard: `310104199${index}0101000${index}`,
  }))

/** The engineer's answer to a pre-dispatch, and the records that it can be filled from. */
export const preDispatchRoutes = [
  handle(api.getIncEntryCertificate, (call) => ({ data: certificatesOf(call)[0] ?? null })),

  handle(api.getIncEntryCertificateList, (call) =>
    page(
      call,
      certificatesOf(call).filter(({ engineerName }) =>
        engineerName.includes(call.fields.engineer),
      ),
    ),
  ),

  handle(api.getDefaultPartAddress, ({ world, user }) => ({
    data: world.addresses.of(user.username).find(({ isDefault }) => isDefault) ?? null,
  })),

  handle(api.confirmKeJieDan, (call) => {
    const { fields, world, user } = call
    const { coordination } = waitingOf(call)
    // These two states say what the order asks for. If one is unset, the matching check below is
    // skipped.
    const { provideProveState, providePartsState } = coordination
    const hasCertificate =
      fields.engineerName && isMobile(fields.engineerMobile) && isIdNumber(fields.engineerIdcard)
    if (provideProveState && !hasCertificate) throw new Refusal('出入证明信息不完整')
    // The address id has to belong to the user's own addresses, and the four delivery fields must
    // be filled in.
    const hasAddress =
      world.addresses.of(user.username).some(({ id }) => id === fields.engineerAddressId) &&
      [fields.consignee, fields.consigneeMobile, fields.city, fields.receiveAddress].every(Boolean)
    if (providePartsState && !hasAddress) throw new Refusal('备件收货地址不完整')

    // Writing starts after both checks, so a refused confirmation leaves the order unchanged.
    coordination.allocation = 2
    coordination.confirmation = { ...fields }
    // Only what was asked for is marked as provided; an order that wants just an address keeps its
    // certificate state unset.
    if (provideProveState) coordination.provideProveState = 2
    if (providePartsState) coordination.providePartsState = 2
  }),

  handle(api.newModelRefuse, (call) => {
    const { incident } = waitingOf(call)
    if (!call.fields.refuseReason) throw new Refusal('请填写拒单原因')
    addEvent(incident, call.user, 'engineerRefuse', { text: call.fields.refuseReason })
    refuse(incident, call.fields.refuseReason)
  }),
]

/**
 * Confirming leaves the stage at 5, so the allocation is what stops a second confirmation or a
 * refusal afterwards.
 */
function waitingOf(call: Call<{ incidentId: string }>) {
  const found = coordinatedOf(call, 5)
  if (found.coordination.allocation !== 1) throw new Refusal('该预派单已确认')
  return found
}
