/*
 * Answers small lookups about an order, its project or the people in a chat, reading the shared
 * world without changing it. Two of them send their result as msg instead of data, so a caller has
 * to read the right field.
 */
import {
  getChatPhoto,
  getIncidentIdByPartyNo,
  getRobotParam,
  getSecrecyEquMsg,
  midNumBind,
} from '@/data/incident/order/endpoints'
import { handle, Refusal } from '../../../api'
import { personOf } from '../people'
import { incidentOf } from '../records'

/** What the buttons of the detail screens look up about an order. */
export const lookupRoutes = [
  handle(getIncidentIdByPartyNo, ({ world, fields }) => {
    const incident = world.incidents.list.find(({ code }) => code === fields.partyNo)
    if (!incident) throw new Refusal('未查询到甲方工单')
    return { msg: incident.id }
  }),

  handle(getSecrecyEquMsg, ({ world, fields }) => {
    // The notice belongs to the project, so the first order found for it will do. A project
    // without orders is answered like one without a notice.
    const incident = world.incidents.list.find(({ project }) => project.id === fields.projectId)
    return { msg: incident?.project.secrecy ?? '' }
  }),

  handle(midNumBind, (call) => void incidentOf(call)),

  handle(getChatPhoto, (call) => ({
    data: [call.fields.toUser, call.user.username].map((username) => ({
      photo: call.world.profiles.of(username).photo || null,
      userNameCn: personOf(call, username)?.name ?? null,
    })),
  })),

  handle(getRobotParam, (call) => {
    // Only the first service text is passed on, even if the order has several.
    const { code, service, project } = incidentOf(call)
    return {
      data: { incidentCode: code, projectName: project.name, incidentDescription: service[0] },
    }
  }),
]
