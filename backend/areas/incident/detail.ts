/*
 * Turns an order from the world into the answers that the detail screens expect. Nearly every
 * request finds its order with incidentOf and takes the present step from currentOf; detailOf then
 * assembles the large answer from baseOf, activityOf and appointmentOf, while fieldsOf supplies
 * the form of that step. Buttons and flags are worked out afresh from the order's state, step and
 * coordination, so none of them is stored. Replying to a reminder is the one request here that
 * changes data.
 */
import type { ActivityField, ActivityForm } from '../../../src/data/incident/step/activityForm'
import type { ProcessException } from '../../../src/data/incident/step/hangUp'
import type {
  AppointmentVo,
  IncidentActivity,
  IncidentBase,
  IncidentDetail,
  IncidentPerson,
} from '../../../src/data/incident/order/incidentDetail'
import type { ReminderRecord } from '../../../src/data/incident/history/reminders'
import { Refusal, type LegacyArea, type Call, type Sent } from '../../api'
import { sysFileOf, type StoredFile } from '../files/files'
import { personOf } from './people'
import {
  appointmentReasons,
  faultClasses,
  fieldDictionaries,
  hangUpReasons,
  reasonDictionaries,
  serviceStatement,
  type Step,
} from './process'
import { currentOf, incidentOf, timeText, type Incident } from './records'
import { slaItemsOf } from './sla'

/** What the detail screens read. Codes come as numbers and as texts, as they do from the real one. */
export const incidentDetail: LegacyArea = {
  workDetail: (call) => ({ data: detailOf(incidentOf(call), call) }),

  getIncKpiInfo: (call) => ({ data: slaItemsOf(incidentOf(call)) }),

  // The form belongs to the step the order is in now. For a process P and an order 7 the instance
  // id reads P-7, so it stays the same while the order moves through its steps.
  getIncActivityForm(call): { data: Sent<ActivityForm> } {
    const incident = incidentOf(call)
    return {
      data: {
        activityId: currentOf(incident).step.id,
        processInstanceId: `${incident.project.process.id}-${incident.id}`,
        activityFieldInfoList: fieldsOf(incident, call),
      },
    }
  },

  // The name is used directly as a key, so one that has no dictionary gives undefined data.
  QW_API_INC_getProDicForSelectN: ({ text }) => ({ data: fieldDictionaries[text('fieldName')] }),

  QW_API_INC_getProsessActiveState(call): { list: Sent<ProcessException> } {
    // Whether suspension is allowed depends on the current step. The reasons are sent either way,
    // and the state '1' or '0' tells the screen if they apply.
    const { canHangUp } = currentOf(incidentOf(call)).step
    return {
      list: {
        exception: { name: '挂起', label: '挂起原因', state: canHangUp ? '1' : '0' },
        stateList: hangUpReasons.map(({ name, value }) => ({ detailState: name, detailId: value })),
      },
    }
  },

  getReminderListByIncidentId(call) {
    const incident = incidentOf(call)
    // Only the value '1' asks for the oldest first; a missing or other value means newest first.
    const newestFirst = call.text('sort') !== '1'
    // toSorted returns a copy, so neither the sort nor the reversal below disturbs the reminders
    // stored on the order.
    const reminders = incident.reminders.toSorted((a, b) => b.time.getTime() - a.time.getTime())
    if (!newestFirst) reminders.reverse()
    return { data: reminders.map((reminder) => reminderOf(incident, reminder)) }
  },

  reminderIncident({ world, user, text }) {
    // The request names only the reminder, so the reminders of all orders are searched. What is
    // found is the stored object itself, and the reply pushed onto it below shows up in the next
    // list.
    const reminder = world.incidents.list
      .flatMap((incident) => incident.reminders)
      .find(({ id }) => id === text('reminderRecordId'))
    if (!reminder) throw new Refusal('催单记录不存在')
    // Both refusals come before the push, so a failed request leaves no partial reply.
    if (!text('replyContent')) throw new Refusal('请输入回复内容')
    reminder.replies.push({
      receivedByUserName: user.name,
      receivedContent: text('replyContent'),
      receivedDate: timeText(new Date()),
    })
  },

  /** No order has a delivery record yet. */
  incDeliveryAdd: (call) => void incidentOf(call),

  // The answer keeps the order receiver, then sender. An unknown user still takes a place, with a
  // null name, so the positions stay reliable.
  QW_API_getChatPhoto: (call) => ({
    data: [call.text('toUser'), call.text('fromUser')].map((username) => ({
      photo: null,
      userNameCn: personOf(call, username)?.name ?? null,
    })),
  }),

  getRobotParam(call) {
    // Only the first service text serves as the description, even if the order lists several.
    const { code, service, project } = incidentOf(call)
    return {
      data: { incidentCode: code, projectName: project.name, incidentDescription: service[0] },
    }
  },

  getSecrecyEquMsg({ world, text }) {
    // Any order of the project will do, because the secrecy text belongs to the project. A project
    // without orders gets an empty text.
    const incident = world.incidents.list.find(({ project }) => project.id === text('projectId'))
    return { msg: incident?.project.secrecy ?? '' }
  },

  /** Nobody here has a photo for the badge. */
  getElectronicWorkCard: () => ({ data: null }),

  getIncidentIdByPartyNo: {
    path: ':partyNo/:sign',
    answer({ world, text }) {
      const incident = world.incidents.list.find(({ code }) => code === text('partyNo'))
      if (!incident) throw new Refusal('未查询到甲方工单')
      return { msg: incident.id }
    },
  },

  /** Nobody has reported progress yet. */
  getWindowInfo(call) {
    // The order is looked up but its data is not used; the state in the answer is the same for
    // every order.
    incidentOf(call)
    return { state: 0 }
  },

  // void discards the order, so the lookup happens but nothing of it is sent back.
  midNumBind: (call) => void incidentOf(call),

  QW_API_INC_POST_getDictListByType: {
    path: ':type/:sign',
    answer: ({ text }) => ({ data: reasonDictionaries[text('type')] }),
  },
}

function detailOf(incident: Incident, call: Call): Sent<IncidentDetail> {
  const { project, customer, coordination, coordinator, handler, state } = incident
  // sop holds the zero-based positions of the ticked checklist entries, while the ids sent out
  // count from one: position 0 appears as the step id followed by -1.
  const { step, sop } = currentOf(incident)
  // Actions are offered only to the present handler of a live order. For that user at coordination
  // stage 5 the main button is withheld, yet the additional buttons are still listed. From stage 6
  // the main button appears, unless the step is the one that appoints.
  const mine = state === 'live' && handler === call.user.username
  // A pre-dispatched order, and one that is still to be appointed, have no step to take yet.
  const waits = coordination && (coordination.stage < 6 || step.appoints)
  // The parent is stored as an id on the child, so the link upwards is a search by id and the link
  // downwards, in childrenOf, a search for orders naming this one.
  const parent = call.world.incidents.list.find(({ id }) => id === incident.parent)
  return {
    incBaseInfo: baseOf(incident, call),
    incActivityInfo: activityOf(incident, step),
    incCusInfo: {
      cusUserName: customer.contact,
      mobile: customer.mobile,
      address: customer.address,
      theirCus: customer.company,
      userLevel: customer.level ? String(customer.level) : null,
      incidentRemarks: null,
      latitude: customer.latitude,
      longitude: customer.longitude,
      cusCompanyId: project.id,
    },
    handlerInfo: personRecord(call, handler),
    upgradeCreaterInfo: parent ? personRecord(call, parent.coordinator) : null,
    upgradeList: childrenOf(incident, call).map(({ id, code }) => ({
      upgradeIncId: id,
      upgradeIncCode: code,
    })),
    mainButtonInfo:
      mine && !waits ? { buttonType: step.button.type, buttonName: step.button.name } : null,
    incButtonInfoList: mine ? step.more.map((type) => ({ buttonType: String(type) })) : null,
    formSkipButtonInfo: step.skip ? { buttonName: step.skip } : null,
    formRejectButtonInfo: null,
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
    incAdvanceAllocationVo: coordination?.allocation
      ? { status: coordination.allocation, providePartsState: 0, provideProveState: 0 }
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

/**
 * Builds the part of the detail that depends on the order and its project rather than on the
 * current step. The upgrade status follows the links between orders: 1 with a parent, '0' with
 * children only, and null with neither, so an order that has both counts as a child.
 */
function baseOf(incident: Incident, call: Call): Sent<IncidentBase> {
  const { project, customer, hangUp, state } = incident
  const parent = call.world.incidents.list.find(({ id }) => id === incident.parent)
  // The signature id, its address and the service statement are all filled or all null, depending
  // on this one lookup.
  const signature = signatureOf(incident, call)
  // The last entry of the list is shown, whichever step it was made in; activityOf is stricter and
  // looks only at the current step.
  const clockIn = incident.clockIns.at(-1)
  return {
    incidentId: incident.id,
    incidentCode: incident.code,
    partyaNo: incident.partyaNo,
    projectId: project.id,
    projectName: project.name,
    projectType: project.type === 'engineering' ? 2 : 1,
    isBack: state === 'closed' || state === 'cancelled' ? 1 : 0,
    stationId: '101',
    stationNo: 'ZD0101',
    stationName: '上海徐汇服务站',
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
    dispatchType: null,
    dynamicAssigneeType: null,
    engineerType: null,
    responsibleUser: incident.coordinator,
    engineer: incident.engineer,
    isComeback: '1',
    isRequiredGps: project.requiresGps ? 1 : 0,
    isPartVerify: project.verifiesParts ? '1' : '0',
    isOpenBmIncBillCompare: 0,
    isShowDeliverySSLInfo: 0,
    isOpenBreakdownClassify: 1,
    isElectronicWorkCard: project.workCard ? 1 : 0,
    isNewKnowledgeBase: project.workCard ? 1 : 0,
    isOpenSslOrder: project.type === 'engineering' ? 1 : 0,
    formTaskStatus: null,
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
 * Describes the current step. Settings of the step become paired flags, such as a signature that
 * is both offered and required, while the clock-in range comes from the project and the position
 * from the customer.
 */
function activityOf(incident: Incident, step: Step): Sent<IncidentActivity> {
  const { project, customer } = incident
  // This id identifies the order's stay in the step and goes out as activityRecordId; activityId
  // is the id of the step in the process.
  const { id, entered } = currentOf(incident)
  // Clock-ins made before the step was entered do not count. If it was entered at 10:00, one at
  // 09:50 is ignored and one at 10:05 or exactly 10:00 is accepted.
  const clockedIn = incident.clockIns.some(({ time }) => time >= entered)
  return {
    activityId: step.id,
    activityRecordId: id,
    activityName: step.name,
    activityStateName: stateOf(incident),
    processDefinitionId: project.process.id,
    processDefinitionName: project.process.name,
    projectId: project.id,
    usedType: step.visit ? '2' : '1',
    activityTips: step.tips ?? null,
    activityMsgWarnContent: step.warning ?? null,
    breakdownClassifyList: step.classifies ? faultClasses : null,
    isBreakdownClassifyVerify: step.classifies ? 1 : 0,
    isBreakdownClassifyRequired: step.classifies ? '1' : '0',
    isClockIn: step.clockIn ? '1' : '0',
    isClockInRange: project.clockInRange ? 1 : 0,
    clockInRange: project.clockInRange ?? null,
    latitude: customer.latitude,
    longitude: customer.longitude,
    isHistoryClockInRecord: clockedIn ? 1 : 0,
    isCusSign: step.signature ? 1 : 0,
    isSignRequired: step.signature ? '1' : '0',
    isEnableStatement: step.signature ? 1 : 0,
    serviceStatement: step.signature ? serviceStatement : null,
  }
}

/** The state of an order in a word. */
export function stateOf(incident: Incident): string {
  // A live order takes its word from the current step; the other states have a fixed one. There is
  // no default, so under strict checks a new state without a case here fails to compile.
  switch (incident.state) {
    case 'live':
      return currentOf(incident).step.state
    case 'pool':
      return '待派单'
    case 'closed':
      return '已关单'
    case 'cancelled':
      return '已撤单'
  }
}

function appointmentOf(incident: Incident, { user }: Call): Sent<AppointmentVo> {
  const { coordination, visitStatus } = incident
  const { step } = currentOf(incident)
  // Stage 7 alone counts as accepted, and the appointment form, log button and visit button all
  // depend on it. The form also needs a step that appoints. The visit button needs a visit time,
  // no visit status yet and a step without signature.
  const accepted = coordination?.stage === 7
  return {
    id: `yy-${incident.id}`,
    showAppointmentForm: accepted && step.appoints ? 1 : 0,
    showAppointmentLogBtn: accepted ? '1' : '0',
    showChangeContractBtn: 0,
    showVisitBtn: accepted && incident.visitTime && !visitStatus && !step.signature ? 1 : 0,
    makeVisitTime: timeText(incident.visitTime),
    incDetailedStatus: coordination?.stage ?? null,
    isEngineer: incident.handler === user.username ? 1 : 0,
    isCoordinator: incident.coordinator === user.username ? 1 : 0,
    notAppointmentReasonList: appointmentReasons.notAppointed,
    appointmentFailedReasonList: appointmentReasons.failed,
    incAppointmentForm: coordination?.appointment ?? null,
  }
}

function personRecord(call: Call, username: string): Sent<IncidentPerson> | null {
  const person = personOf(call, username)
  // An unknown user gives null for the whole record instead of a record with empty fields.
  if (!person) return null
  return { userId: username, userNameCn: person.name, itCode: username, mobile: person.mobile }
}

/** The orders that were raised from this one. */
const childrenOf = ({ id }: Incident, { world }: Call) =>
  world.incidents.list.filter((one) => one.parent === id)

/** The customer's latest signature. */
export const signatureOf = ({ id }: Incident, { world }: Call): StoredFile | undefined =>
  world.files.of(id).findLast(({ link }) => link?.moduleName === 'CSF')

/**
 * Joins the field definitions of the current step with the values entered so far, so a form can be
 * reopened with its earlier answers. A step without fields gives an empty list.
 */
function fieldsOf(incident: Incident, call: Call): Sent<ActivityField>[] {
  const { step, values } = currentOf(incident)
  // The appointment has a form of its own there.
  if (incident.coordination && step.appoints) return []
  return (step.fields ?? []).map((field) => {
    // A field not filled in yet has no entry in the map, and both value and label become null.
    const { value = null, label = null } = values.get(field.activityFieldName) ?? {}
    // An attachment field stores its file ids as one text: "12,15" stands for files 12 and 15. For
    // other field types the list stays empty, so no files are looked up.
    const ids = field.activityFieldType === 'attachment' ? (value ?? '').split(',') : []
    // The files come out in the order of the file store, not in that of the ids. Ids without a
    // file are left out, and if none is found the list is sent as null.
    const files = call.world.files.list.filter(({ id }) => ids.includes(id))
    return {
      ...field,
      activityFieldValue: value,
      selectValueName: label,
      sysFileList: files.length ? files.map((file) => sysFileOf(file, call)) : null,
    }
  })
}

/**
 * Adds the order's code, customer and creation time to a reminder so that a row can be shown by
 * itself. A live order has status 2; all other states, including one still in the pool, share '3'.
 */
const reminderOf = (
  { id: incidentId, code, customer, created, state }: Incident,
  { id, reason, content, sender, time, replies }: Incident['reminders'][number],
): ReminderRecord & { incidentId: string } => ({
  id,
  incidentId,
  reason,
  content,
  sendUserName: sender,
  operationDate: timeText(time),
  incidentStatus: state === 'live' ? 2 : '3',
  incReminderList: replies,
  incidentCode: code,
  cusUserName: customer.contact,
  cusUserAddress: customer.address,
  incidentCreateDate: timeText(created),
})
