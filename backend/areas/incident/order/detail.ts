/*
 * Builds the large record behind the detail screen of an order, and hands out its SLA items.
 * detailOf puts the answer together: baseOf adds the order and its project, activityOf the current
 * step, and appointmentOf the appointment part for orders under regional coordination. Everything
 * is computed from the stored order on each request and nothing is changed here. What a user may
 * do depends on the state of the order, its current step and the user who asks, so the same order
 * can show different buttons to different people.
 */
import { getIncKpiInfo, workDetail } from '@/data/incident/order/endpoints'
import type {
  AppointmentVo,
  IncidentActivity,
  IncidentBase,
  IncidentPerson,
  ReceivedDetail,
} from '@/data/incident/order/incidentDetail'
import { handle, type Call, type Sent } from '../../../api'
import { timeText } from '../../../time'
import { coordinates } from '../../coordination/regions'
import { waitingBookings } from '../../fees/bookings'
import { sysFileOf } from '../../files/files'
import { openRejectionOf } from '../../rejections/tasks'
import { personOf } from '../people'
import { appointmentReasons, faultClasses, serviceStatement, type Step } from '../process'
import { currentOf, incidentOf, mayAct, stateOf, type Incident } from '../records'
import { asksSettlement } from '../settlement/settlement'
import { slaItemsOf } from '../sla'
import { stationOf } from '../stations'
import { mayRejectForm } from '../step/rejectForm'
import { signatureOf } from '../onSite/evidence'

/** The order record. Codes are sent as numbers and as texts, as the real server does. */
export const detailRoutes = [
  handle(workDetail, (call) => ({ data: detailOf(incidentOf(call), call) })),

  handle(getIncKpiInfo, (call) => ({ data: slaItemsOf(incidentOf(call)) })),
]

function detailOf(incident: Incident, call: Call): Sent<ReceivedDetail> {
  const { project, customer, coordination, coordinator, handler, state } = incident
  const { step, sop } = currentOf(incident)
  // Gates the main button, the "more" menu and the form rejection: the order must be live and the
  // user allowed to act on it.
  const mine = state === 'live' && mayAct(call, incident)
  // An order that is pre-dispatched or still needs its appointment has no main button yet.
  const waits = coordination && (coordination.stage < 6 || step.appoints)
  // Once refused, an order no longer waits for an answer.
  const allocation = state === 'pool' ? undefined : coordination?.allocation
  // Stays undefined for an order that was not upgraded from another one, and the creator of the
  // upgrade is then sent as null. If the upgrade names no creator, the parent's coordinator stands
  // in.
  const parent = call.world.incidents.list.find(({ id }) => id === incident.parent)
  // The ids of the work items count from 1, but the set of ticked items counts from 0: in step
  // bx-5 the second item is bx-5-2 and is ticked if the set has 1. A service text is sent as
  // serviceContent only when it is the sole one, while serviceContentList holds them all.
  return {
    incBaseInfo: baseOf(incident, call),
    incActivityInfo: activityOf(incident, step),
    incCusInfo: {
      cusUserName: customer.contact,
      mobile: Number(customer.mobile),
      address: customer.address,
      theirCus: customer.company,
      userLevel: customer.level ? String(customer.level) : null,
      incidentRemarks: null,
      latitude: customer.latitude,
      longitude: customer.longitude,
      cusCompanyId: project.id,
    },
    handlerInfo: personRecord(call, handler),
    upgradeCreaterInfo: parent
      ? personRecord(call, incident.upgradeCreator ?? parent.coordinator)
      : null,
    upgradeList: childrenOf(incident, call).map(({ id, code }) => ({
      upgradeIncId: id,
      upgradeIncCode: code,
    })),
    mainButtonInfo:
      mine && !waits ? { buttonType: step.button.type, buttonName: step.button.name } : null,
    incButtonInfoList: mine
      ? [...step.more, ...(incident.extraActions ?? [])].map((type) => ({
          buttonType: String(type),
        }))
      : null,
    formSkipButtonInfo: step.skip ? { buttonName: step.skip } : null,
    formRejectButtonInfo: mine && mayRejectForm(incident, call) ? { buttonName: '驳回' } : null,
    activitySopInfo: {
      sopDetailVoList: (step.sop ?? []).map(({ text, confirm }, index) => ({
        id: `${step.id}-${index + 1}`,
        incSopId: `${incident.id}-${index + 1}`,
        tagContent: text,
        isSelected: sop.has(index) ? '1' : null,
        isNotSelect: confirm ? 1 : 0,
      })),
    },
    newRegionalCoordination: Boolean(coordination),
    appointmentVo: coordination ? appointmentOf(incident, call) : null,
    incAdvanceAllocationVo: allocation
      ? {
          status: allocation,
          providePartsState: coordination?.providePartsState ?? 0,
          provideProveState: coordination?.provideProveState ?? 0,
        }
      : null,
    sysRegion: { responsibleUserMobile: personOf(call, coordinator)?.mobile ?? null },
    serviceContent: incident.service.length === 1 ? (incident.service[0] ?? null) : null,
    serviceContentList: incident.service.map((text) => ({ text })),
    bmeqCount: incident.confidential,
    orderPerson: handler,
    chatShowFlag: 0,
    incExpInfo: incident.serial ? [{ fieldName: '设备序列号', fieldValue: incident.serial }] : null,
    grabInfo: null,
    allowGrabIncOrder: 0,
  }
}

function baseOf(incident: Incident, call: Call): Sent<IncidentBase> {
  const { project, customer, hangUp, state } = incident
  const parent = call.world.incidents.list.find(({ id }) => id === incident.parent)
  const signature = signatureOf(incident, call)
  // The last entry of the list, whatever step it belongs to. activityOf asks a different question:
  // whether there was a clock-in during the current step.
  const clockIn = incident.clockIns.at(-1)
  const station = stationOf(incident)
  // The three dispatch fields are set together if any step of the process asks for a rating, not
  // just the current one. For upgradeStatus a parent wins: an order that has both a parent and
  // children gets 1, one with children only gets '0', and one with neither gets null. Delivery
  // data stays visible after the order ends but can be edited only while it is live.
  return {
    incidentId: incident.id,
    incidentCode: incident.code,
    partyaNo: incident.partyaNo,
    projectId: project.id,
    projectName: project.name,
    projectType: project.type === 'engineering' ? 2 : 1,
    isBack: state === 'closed' || state === 'cancelled' ? 1 : 0,
    stationId: station.id,
    stationNo: station.code,
    stationName: station.name,
    serviceType: '现场维修',
    serviceOutline: incident.need,
    serviceScope: project.scope,
    appointmentNotes: incident.notes,
    makeVisitTime: timeText(incident.visitTime),
    createTime: timeText(incident.created),
    orderType: incident.commission ? 1 : 0,
    basicCommission: incident.commission ?? null,
    isMultipleRepairs: customer.level === 3,
    appointmentActivityId: project.process.steps.find((step) => step.appoints)?.id ?? null,
    cusEquSn: incident.serial,
    ...(project.process.steps.some(({ evaluation }) => evaluation)
      ? { dispatchType: 1, dynamicAssigneeType: '4', engineerType: 3 }
      : { dispatchType: null, dynamicAssigneeType: null, engineerType: null }),
    responsibleUser: incident.coordinator,
    engineer: incident.engineer,
    isComeback: '1',
    isRequiredGps: project.requiresGps ? 1 : 0,
    isPartVerify: project.verifiesParts ? '1' : '0',
    isOpenBmIncBillCompare: asksSettlement(incident) ? 1 : 0,
    isShowDeliverySSLInfo: incident.delivery ? '1' : 0,
    isEditDeliveryInfo: incident.delivery && state === 'live' ? 1 : null,
    isOpenBreakdownClassify: 1,
    isElectronicWorkCard: project.workCard ? 1 : 0,
    isNewKnowledgeBase: project.workCard ? 1 : 0,
    isOpenSslOrder: project.type === 'engineering' ? 1 : 0,
    formTaskStatus: openRejectionOf(call.world, incident) ? 1 : null,
    showResume: hangUp ? 1 : 0,
    upgradeStatus: parent ? 1 : childrenOf(incident, call).length ? '0' : null,
    parentId: parent?.id ?? null,
    parentIncCode: parent?.code ?? null,
    hangFlag: hangUp ? '1' : '0',
    hangStatus: hangUp?.reason ?? null,
    cusSign: signature?.id ?? null,
    cusSignOssUrl: signature ? sysFileOf(signature, call).ossUrl : null,
    serviceStatement: signature ? serviceStatement : null,
    clockTime: timeText(clockIn?.time),
    clockAddress: clockIn?.address ?? null,
  }
}

/**
 * The step passed in has to be that of the current record, because the record's id and time of
 * entry are read again here and sent along with it.
 */
function activityOf(incident: Incident, step: Step): Sent<IncidentActivity> {
  const { project, customer } = incident
  const { id, entered } = currentOf(incident)
  // Only clock-ins since the step was entered count. If it was entered at 10:05, a clock-in at
  // 10:00 doesn't count and one at 10:05 does, so a step entered again needs a new clock-in.
  const clockedIn = incident.clockIns.some(({ time }) => time >= entered)
  // A rating decides usedType before a visit does: rating 1 gives '6', rating 2 gives '7', a visit
  // without a rating '2', and other steps '1'.
  return {
    activityId: step.id,
    activityRecordId: id,
    activityName: step.name,
    activityStateName: stateOf(incident),
    processDefinitionId: project.process.id,
    processDefinitionName: project.process.name,
    projectId: project.id,
    usedType: step.evaluation ? { 1: '6', 2: '7' }[step.evaluation] : step.visit ? '2' : '1',
    activityTips: step.tips ?? null,
    activityMsgWarnContent: step.warning ?? null,
    breakdownClassifyList: step.classifies ? faultClasses : null,
    isBreakdownClassifyVerify: step.classifies ? 1 : 0,
    isBreakdownClassifyRequired: step.classifies ? '1' : '0',
    isClockIn: step.clockIn ? '1' : '0',
    isClockInRange: incident.clockInRange ? 1 : 0,
    clockInRange: incident.clockInRange ?? null,
    latitude: customer.latitude,
    longitude: customer.longitude,
    isHistoryClockInRecord: clockedIn ? 1 : 0,
    isCusSign: step.signature ? 1 : 0,
    isSignRequired: step.signature ? '1' : '0',
    isEnableStatement: step.signature ? 1 : 0,
    serviceStatement: step.signature ? serviceStatement : null,
  }
}

function appointmentOf(incident: Incident, call: Call): Sent<AppointmentVo> {
  const { user, world } = call
  const { coordination, visitStatus } = incident
  const { step } = currentOf(incident)
  // Stage 7 is the condition for the form, the log, the change and the visit button alike. At an
  // earlier stage the screen gets the appointment data without them.
  const accepted = coordination?.stage === 7
  const isCoordinator = coordinates(call, incident)
  // A change needs an agreed visit time and no booking of this order still waiting, so a second
  // request can't pile up on an open one. Both the handler and the coordinator may ask. The chain
  // can end in undefined, so it is turned into 1 or 0 below.
  const changeable =
    accepted &&
    incident.state === 'live' &&
    incident.visitTime &&
    (incident.handler === user.username || isCoordinator) &&
    !waitingBookings(world).some((booking) => booking.incident === incident)
  // The form appears in the steps where detailOf holds back the main button, so the form is the
  // way on from there. The visit button disappears once a visit status is set, and isn't offered
  // in a step that takes a signature. An order in the pool hides its stage.
  return {
    id: `yy-${incident.id}`,
    showAppointmentForm: accepted && step.appoints ? 1 : 0,
    showAppointmentLogBtn: accepted ? '1' : '0',
    showChangeContractBtn: changeable ? 1 : 0,
    showVisitBtn: accepted && incident.visitTime && !visitStatus && !step.signature ? 1 : 0,
    makeVisitTime: timeText(incident.visitTime),
    incDetailedStatus: incident.state === 'pool' ? null : (coordination?.stage ?? null),
    isEngineer: incident.handler === user.username ? 1 : 0,
    isCoordinator: isCoordinator ? 1 : 0,
    notAppointmentReasonList: appointmentReasons.notAppointed,
    appointmentFailedReasonList: appointmentReasons.failed,
    incAppointmentForm: coordination?.appointment ?? null,
  }
}

/**
 * Unlike nameOf, which falls back to the user name, an unknown person gives null here. The user
 * name serves as both userId and itCode.
 */
function personRecord(call: Call, username: string): Sent<IncidentPerson> | null {
  const person = personOf(call, username)
  if (!person) return null
  return { userId: username, userNameCn: person.name, itCode: username, mobile: person.mobile }
}

/** The upgrade orders created from this one. */
const childrenOf = ({ id }: Incident, { world }: Call) =>
  world.incidents.list.filter((one) => one.parent === id)
