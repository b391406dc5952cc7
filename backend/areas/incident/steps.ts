/*
 * Answers the requests by which an order's step pages save forms, clock in, move on, go back, hang
 * up and run the regional coordination. A handler first fetches the order through one of the
 * record lookups, refuses bad input by throwing Refusal, and changes the order in place, often
 * through move, enter or end. The record from currentOf carries what is gathered on a step
 * (`values`, `sop`, `entered`), and missingOf weighs it when the main button is pressed.
 * Coordinated orders have to reach stage 7 before that button works.
 */
import gcoord from 'gcoord'
import type { ActivityField } from '../../../src/data/incident/step/activityForm'
import type { SopRecord } from '../../../src/data/incident/step/stepEngine'
import type { ClosePageInfo, NextReceiverInfo } from '../../../src/data/incident/step/handOver'
import { Refusal, type LegacyArea, type Call } from '../../api'
import { signatureOf } from './detail'
import { engineers, regionHead, specialists, type Person } from './people'
import type { Step } from './process'
import {
  currentIncidentOf,
  currentOf,
  end,
  enter,
  incidentOf,
  move,
  ownIncidentOf,
  timeText,
  type Coordination,
  type Incident,
} from './records'

/** What the steps of an order post, and what their pages ask first. */
export const incidentSteps: LegacyArea = {
  // ---- On the step ---------------------------------------------------------------------------

  QW_API_INC_TEMP_SAVE(call) {
    const { step, values } = currentOf(currentIncidentOf(call))
    // A step without a form gives an empty set, so any posted field is refused.
    const known = new Set(step.fields?.map((field) => field.activityFieldName))
    for (const field of readForm(call.text('formData'))) {
      const { activityFieldName: name, activityFieldValue, selectValueName } = field
      if (!known.has(name)) throw new Refusal(`表单中没有“${name}”`)
      values.set(name, { value: activityFieldValue ?? '', label: selectValueName })
    }
  },

  QW_API_INC_SOP_CHANGE(call) {
    const { step, sop } = currentOf(ownIncidentOf(call))
    const { processActivityId, sopList } = call.body as SopRecord
    if (processActivityId !== step.id) throw new Refusal('服务步骤已更新，请刷新后再操作')
    // The request carries the whole list, so the old choice is dropped and rebuilt; an unticked
    // step vanishes by not being added.
    sop.clear()
    for (const { sopId, isSelected } of sopList) {
      // The id ends in a one-based position while `sop` holds zero-based indexes, as missingOf
      // expects: an id ending in '-3' stores 2.
      if (Number(isSelected) === 1) sop.add(Number(sopId.split('-').at(-1)) - 1)
    }
  },

  QW_API_activityClockIn(call) {
    const incident = currentIncidentOf(call)
    const { project, customer, clockIns } = incident
    const [longitude, latitude] = [Number(call.text('longitude')), Number(call.text('latitude'))]
    // Text that isn't a number becomes NaN, which is refused here like 0. A coordinate of exactly
    // 0 is therefore refused as well.
    if (!longitude || !latitude) throw new Refusal('未获取到您的位置，请重新打卡')
    // The phone sends the position of its satellites, the order has that of the maps.
    const here = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
    // Both points must be in the maps' coordinate system by now, with longitude first. The result
    // is in metres.
    const away = distance(here, [customer.longitude, customer.latitude])
    // A project without a range accepts a clock-in from anywhere. Otherwise 2340 metres against a
    // range of 1000 is refused and shown as 2.3.
    if (project.clockInRange && away > project.clockInRange) {
      throw new Refusal(`您距离客户 ${(away / 1000).toFixed(1)} 公里，不在打卡范围内`)
    }
    clockIns.push({ time: new Date(), address: customer.address })
    return { address: customer.address }
  },

  validateVisitTime(call) {
    const { visitTime } = ownIncidentOf(call)
    // Only a visit more than an hour away raises the question; exactly one hour, a past time or no
    // appointment passes.
    if (visitTime && visitTime.getTime() - Date.now() > hour) {
      throw new Refusal(`预约上门时间为 ${timeText(visitTime)}，是否确认提前上门?`)
    }
  },

  getLocalPartVerify: {
    path: ':incidentId',
    answer(call) {
      const { parts } = incidentOf(call)
      if (!parts) return {}
      return {
        code: parts.code,
        msg: partTexts[parts.code](parts.count),
        data: { isLocalParts: 1, isQwPersonalInventoryParts: '0', partsMode: 2 },
      }
    },
  },

  getPendingLocalPartCount: {
    path: ':incidentId',
    answer(call) {
      const { parts } = incidentOf(call)
      if (!parts) return { type: null, content: null, data: 0 }
      const { code, count } = parts
      return { type: String(code), content: partTexts[code](count), data: count }
    },
  },

  // ---- On to the next step --------------------------------------------------------------------

  QW_API_INC_NEXT_STEP(call) {
    const incident = currentIncidentOf(call)
    const { step, values } = currentOf(incident)
    // `text` is used detached from the call here, so it mustn't depend on `this`.
    const { text, user } = call
    if (Number(text('type')) !== step.button.type) throw new Refusal('当前环节不支持该操作')
    if (incident.hangUp) throw new Refusal('工单已挂起，请先解挂')
    const missing = missingOf(incident, call)
    if (missing) throw new Refusal(missing)

    switch (step.button.type) {
      case 1:
        incident.engineer = user.username
        move(incident, 1)
        break
      case 2:
        if (step.appoints) incident.visitTime = appointedTime(values)
        move(incident, 1)
        break
      case 3: {
        const receiver = receiversOf(step, call).find(
          ({ username }) => username === text('nextOperator'),
        )
        if (!receiver) throw new Refusal('请选择分派人')
        // Only an assignment to a group makes the receiver the order's engineer; an approver or
        // region head just gets the next step.
        if (step.receiver === 'group') incident.engineer = receiver.username
        move(incident, 1, receiver.username)
        break
      }
      case 4:
        // An approver turns the closing into a hand-over: the step is entered afresh for that
        // person and the order isn't ended.
        if (text('nextOperator')) {
          incident.approver = text('nextOperator')
          enter(incident, step, incident.approver)
          break
        }
        if (!text('closeReason')) throw new Refusal('请选择关单原因')
        if (!text('solvePeople')) throw new Refusal('请选择解决人')
        refuseToClose(incident)
        end(incident, 'closed')
    }
  },

  QW_API_INC_NEXT_STEP_PAGE(call): { data: NextReceiverInfo } {
    const { step } = currentOf(ownIncidentOf(call))
    const receivers = receiversOf(step, call)
    if (step.receiver === 'group') {
      // An unknown or absent groupId falls back to the first group, so the page opens with people
      // to choose from.
      const asked = groups.find(({ id }) => id === call.text('groupId')) ?? groups[0]
      return {
        data: {
          type: '1',
          groupList: groups.map(({ id, name }) => ({ groupId: id, groupName: name })),
          users: asked?.people(call).map(({ username, name }) => ({
            itCode: username,
            userNameCn: name,
          })),
        },
      }
    }
    const [first] = receivers
    const preset = { userId: first?.username ?? null, userName: first?.name ?? null }
    if (step.receiver === 'regionHead') return { data: { type: 5, ...preset } }
    const appoverUsers = receivers.map(({ username, name }) => ({
      userId: username,
      userName: name,
    }))
    return { data: { type: 4, ...preset, appoverUsers } }
  },

  QW_API_INC_validateIsCloseInc(call) {
    const incident = ownIncidentOf(call)
    // Closing ('1') is checked for fees here and for parts on the close page, whereas a
    // cancellation is blocked by parts of any code.
    if (call.text('validateType') === '1') refuseWhileFeeWaits(incident)
    else if (incident.parts) throw new Refusal('工单有未处理的备件，不能撤单', 50007)
  },

  QW_API_INC_CLOSE_PAGE(call): { data: ClosePageInfo } {
    const incident = ownIncidentOf(call)
    refuseWithParts(incident)
    return {
      data: {
        closeTypeList: closeReasons.map((name, index) => ({ value: String(index + 1), name })),
        closeUsers: [call.user, ...engineers].map(({ username, name }) => ({
          itCode: username,
          userNameCn: name,
        })),
      },
    }
  },

  // ---- Back, away and over ----------------------------------------------------------------------

  QW_API_INC_REFUSE(call) {
    const incident = currentIncidentOf(call)
    if (!call.text('describe')) throw new Refusal('请填写拒单原因')
    end(incident, 'pool')
  },

  QW_API_INC_CANCEL_CAUSE: (call) => {
    incidentOf(call)
    const causes = ['客户取消报修', '重复报修', '远程已解决']
    const cancelIncCause = causes.map((name, index) => ({ value: String(index + 1), name }))
    return { data: { cancelIncCause } }
  },

  QW_API_INC_CANCEL(call) {
    const incident = currentIncidentOf(call)
    if (!call.text('cause')) throw new Refusal('请选择撤单原因')
    end(incident, 'cancelled')
  },

  QW_API_INC_RETURN_TO_SOC: (call) => end(currentIncidentOf(call), 'pool'),

  QW_API_INC_POST_returnActivityConfig: () => ({
    showRollbackReason: 1,
    rollbackReasonOption: {
      id: '0',
      text: '回退原因',
      children: ['操作失误', '客户改期', '信息填写有误'].map((text, index) => ({
        id: String(index + 1),
        text,
      })),
    },
  }),

  QW_API_INC_PRE_STEP(call) {
    const incident = currentIncidentOf(call)
    if (!call.text('rollbackReason') && !call.text('returnReasonSelected')) {
      throw new Refusal('请填写原因')
    }
    move(incident, -1)
    // Reads the step reached by the move. Landing on the appointment step clears the old visit, as
    // it is to be agreed anew.
    if (currentOf(incident).step.appoints) dropAppointment(incident)
  },

  QW_API_INC_AGAIN_APPOINTMENT(call) {
    const incident = currentIncidentOf(call)
    if (!call.text('changeAppointmentReason')) throw new Refusal('请填写原因')
    reappoint(incident)
  },

  QW_API_INC_INTER_FORWARD_PAGE(call) {
    const { parts } = ownIncidentOf(call)
    const counts = { waitingSendCount: 0, waitingReceiveCount: 0, signedCount: parts?.count ?? 0 }
    return {
      data: {
        actionType: 1,
        users: engineers.map(({ username, name }) => ({ id: username, userNameCn: name })),
        selectBarCodePartList: [],
        ...counts,
        returnCount: 0,
        waitingReturnCount: 0,
      },
    }
  },

  forwardIncTask2(call) {
    const incident = ownIncidentOf(call)
    // The page sends the step it was opened on, so an order that has since moved isn't forwarded
    // by mistake.
    if (call.text('currentActivity') !== currentOf(incident).step.id) {
      throw new Refusal('工单已流转到其他环节，请刷新后再操作')
    }
    const receiver = engineers.find(({ username }) => username === call.text('receivePerson'))
    if (!receiver) throw new Refusal('请选择转派人')
    incident.engineer = receiver.username
    enter(incident, currentOf(incident).step, receiver.username)
  },

  // ---- Hang-up -----------------------------------------------------------------------------------

  QW_API_INC_saveHangup(call) {
    const { text } = call
    const incident = ownIncidentOf(call)
    const { id, step } = currentOf(incident)
    if (text('activityRecordId') !== id || !step.canHangUp) throw new Refusal('当前环节不能挂起')
    if (!text('hangupState') || !text('planHangdownTime')) {
      throw new Refusal('请选择原因和计划解挂时间')
    }
    incident.hangUp = {
      reason: text('hangupState'),
      begin: new Date(),
      until: text('planHangdownTime'),
    }
  },

  /** Also called after each closing, when nothing may be hung up any more. */
  QW_API_INC_saveHangdown: (call) => void delete incidentOf(call).hangUp,

  // ---- The regional coordination -------------------------------------------------------------------

  QW_API_INC_POST_sureAcceptByEngineer(call) {
    const { incident, coordination } = coordinatedOf(call, 6)
    // Stage 7 is what missingOf and the later visit handlers wait for, so it is set along with the
    // move.
    coordination.stage = 7
    incident.engineer = incident.handler
    move(incident, 1)
  },

  QW_API_INC_POST_refuseIncByEngineer(call) {
    const { incident } = coordinatedOf(call, 6)
    checkForm(incident, call.text('activityId'))
    if (!call.text('rejectionReasons')) throw new Refusal('请填写拒单原因')
    end(incident, 'pool')
  },

  newModelRefuse(call) {
    const { incident } = coordinatedOf(call, 5)
    if (!call.text('refuseReason')) throw new Refusal('请填写拒单原因')
    end(incident, 'pool')
  },

  // `void` keeps the assigned 2 from becoming the answer. The stage stays at 5, so newModelRefuse
  // can still refuse the order.
  confirmKeJieDan: (call) => void (coordinatedOf(call, 5).coordination.allocation = 2),

  QW_API_INC_POST_markIncVisitStatus(call) {
    const { incident } = coordinatedOf(call, 7)
    // Status '2' needs neither form nor reason; any other value is treated as a failed visit and
    // sends the order back to the appointment.
    if (call.text('visitStatus') === '2') {
      incident.visitStatus = 2
      return
    }
    checkForm(incident, call.text('activityId'))
    if (!call.text('unableVisitReason')) throw new Refusal('请选择无法上门原因')
    // Must come before the status is set, because it deletes visitStatus on its way.
    reappoint(incident)
    incident.visitStatus = 3
  },

  QW_API_INC_POST_changeAppointmentForm(call) {
    const { text } = call
    const { incident, coordination } = coordinatedOf(call, 7)
    checkForm(incident, text('processActivityId'))
    if (!currentOf(incident).step.appoints) throw new Refusal('当前环节不能预约')
    const outcome = text('appointmentStatus')
    // Each post replaces the former appointment as a whole, and approvalStatus stays -1 unless the
    // visit is agreed below.
    coordination.appointment = {
      appointmentStatus: outcome,
      approvalStatus: -1,
      appointmentDate: text('appointmentDate'),
      remarks: text('remarks'),
      noAppointmentReason: text('noAppointmentReason'),
      noAppointmentExplain: text('noAppointmentExplain'),
      failReason: text('failReason'),
      failExplain: text('failExplain'),
    }
    // Both codes are needed to fix a visit and move on; otherwise the entry is just kept on the
    // order.
    if (text('status') === '1' && outcome === '3') {
      // Turns '2030/05/06 09:00' into '2030-05-06 09:00' before parsing. Unreadable text gives an
      // Invalid Date, which the NaN test catches.
      const visit = new Date(text('appointmentDate').replaceAll('/', '-'))
      if (Number.isNaN(visit.getTime())) throw new Refusal('请选择预约时间')
      coordination.appointment.approvalStatus = 1
      incident.visitTime = visit
      // A status left from an earlier visit would otherwise carry over to the new one.
      delete incident.visitStatus
      move(incident, 1)
    }
  },
}

/**
 * In milliseconds. The handlers above can use it because they read it when called, not when the
 * object is built.
 */
const hour = 60 * 60 * 1000

const partTexts = {
  10717: (count: number) => `您有 ${count} 件备件待签收，请先签收备件。`,
  10718: (count: number) => `您有 ${count} 件备件未标记换件，请先标记。`,
  10719: (count: number) => `您有 ${count} 件旧件待退返，请及时退返。`,
}

/**
 * The position counted from 1 becomes the value offered to the page: 更换备件后恢复 is '2'.
 */
const closeReasons = ['维修完成', '更换备件后恢复', '远程指导解决', '客户自行恢复']

function readForm(text: string): ActivityField[] {
  try {
    const fields: unknown = JSON.parse(text)
    // Valid JSON that is no list, such as an object, falls through to the refusal below.
    if (Array.isArray(fields)) return fields as ActivityField[]
  } catch {
    // Refused below like any other text that is no list.
  }
  throw new Refusal('表单数据不正确')
}

/** What a step still lacks. The app asks for the same, but somebody else may have changed it. */
function missingOf(incident: Incident, call: Call): string | undefined {
  const { step, values, sop, entered } = currentOf(incident)
  const { text } = call
  // A coordinated order must have been accepted first, and its appointment step is completed by
  // the appointment form instead of the main button.
  if (incident.coordination && incident.coordination.stage < 7) return '请先确认接单'
  if (incident.coordination && step.appoints) return '请先填写预约信息'
  if (!(step.skip && text('isSkip') === '1')) {
    const empty = step.fields?.find(
      ({ activityFieldName: name, activityFieldRequired }) =>
        activityFieldRequired === '1' && !values.get(name)?.value,
    )
    if (empty) return `请填写${empty.activityFieldName}`
  }
  // Steps without `confirm` may stay unticked; `index` matches the numbers stored by
  // QW_API_INC_SOP_CHANGE.
  if (step.sop?.some(({ confirm }, index) => confirm && !sop.has(index))) return '请确认服务步骤'
  if (step.clockIn && incident.project.clockInRange) {
    if (!incident.clockIns.some(({ time }) => time >= entered)) return '请先打卡'
  }
  if (step.signature) {
    const signature = signatureOf(incident, call)
    // The posted id has to equal that of the signature found for the order; having some signature
    // isn't enough.
    if (!signature || signature.id !== text('cusSign')) return '请客户签名'
    if (text('isStatement') !== '1') return '客户尚未确认服务声明'
  }
  return step.classifies && !text('breakdownClassifyId') ? '请选择故障分类' : undefined
}

/** The visit that the form of the appointment step agrees on. */
function appointedTime(values: ReturnType<typeof currentOf>['values']): Date {
  const day = values.get('上门日期')?.value
  // The part after the last comma is the time, so 'x,14:00' contributes 14:00 and a value without
  // a comma is used whole.
  const time = values.get('上门时段')?.value.split(',').at(-1)
  return new Date(`${day}T${time}`)
}

function refuseToClose(incident: Incident): void {
  refuseWhileFeeWaits(incident)
  refuseWithParts(incident)
}

function refuseWhileFeeWaits({ fee }: Incident): void {
  if (fee?.state === '待审批') throw new Refusal(`${fee.item}尚未审批，暂时不能关单`, 50006)
}

/** Parts that only have to be returned may follow later. */
function refuseWithParts({ parts }: Incident): void {
  if (parts && parts.code !== 10719) throw new Refusal('工单有未处理的备件，不能关单', 50004)
}

/**
 * `people` is a function because the second group depends on the accounts of the call's world;
 * slice(1) leaves out the first account.
 */
const groups: { id: string; name: string; people: (call: Call) => Person[] }[] = [
  { id: 'g1', name: '徐汇服务站', people: () => engineers },
  { id: 'g2', name: '区域协调组', people: ({ world }) => world.accounts.list.slice(1) },
]

function receiversOf(step: Step, call: Call): Person[] {
  switch (step.receiver) {
    case 'group':
      // Someone in both groups appears twice, which doesn't matter to a search by username that
      // stops at the first match.
      return groups.flatMap(({ people }) => people(call))
    case 'approver':
      return specialists
    case 'regionHead':
      return [regionHead]
    case undefined:
      return []
  }
}

/** Back to where the visit is agreed on. */
function reappoint(incident: Incident): void {
  // Without an appointment step it refuses before touching the order.
  const step = incident.project.process.steps.find(({ appoints }) => appoints)
  if (!step) throw new Refusal('该工单无需预约')
  enter(incident, step)
  dropAppointment(incident)
}

function dropAppointment(incident: Incident): void {
  // The visit time, its status and the coordination's appointment belong together; leaving one
  // behind would mix the old visit with the next.
  delete incident.visitTime
  delete incident.visitStatus
  delete incident.coordination?.appointment
}

/** An order at a stage of the regional coordination, for its engineer or its coordinator. */
function coordinatedOf(call: Call, stage: Coordination['stage']) {
  const incident = incidentOf(call)
  const { coordination, state, handler, coordinator } = incident
  if (![handler, coordinator].includes(call.user.username)) throw new Refusal('当前工单不由您处理')
  // An order without coordination has an undefined stage, which differs from any requested one and
  // is refused. Callers can therefore use the returned `coordination` without a check.
  if (state !== 'live' || coordination?.stage !== stage) {
    throw new Refusal('工单状态已变化，请刷新后再操作')
  }
  return { incident, coordination }
}

function checkForm(incident: Incident, activityId: string): void {
  // A form filled in for an earlier step isn't accepted, even when the coordination stage still
  // fits.
  if (activityId !== currentOf(incident).step.id) {
    throw new Refusal('工单已流转到其他环节，请刷新后再操作')
  }
}

/** Metres between two places, exact enough within a city. */
function distance(a: [number, number], b: [number, number]): number {
  // Metres in one degree of latitude. A degree of longitude shrinks by the cosine of the latitude:
  // at 31 degrees, 0.01 degrees north is about 1113 metres, 0.01 degrees east about 954.
  const degree = 111_320
  const middle = (((a[1] + b[1]) / 2) * Math.PI) / 180
  return Math.hypot((a[0] - b[0]) * degree * Math.cos(middle), (a[1] - b[1]) * degree)
}
