/*
 * Carries out the main button of the current step, after a separate question about arriving too
 * early. The request must match the step's button type and pass the checks for hang-up, missing
 * entries and settlement before the order is changed. The button type then decides whether the
 * order moves on, goes to a named receiver, is handed over for approval or ends.
 */
import { nextStep, validateVisitTime } from '@/data/incident/step/endpoints'
import type { NextStepRecord } from '@/data/incident/step/stepEngine'
import { handle, Refusal, type AsText, type Call } from '../../../api'
import { HOUR, timeText } from '../../../time'
import { skipForm } from '../../rejections/tasks'
import {
  currentIncidentOf,
  currentOf,
  end,
  enter,
  move,
  ownIncidentOf,
  type Incident,
  type StepRecord,
} from '../records'
import { addEvent } from '../history/events'
import { signatureOf } from '../onSite/evidence'
import { checkSettled } from '../settlement/settlement'
import { receiversOf, refuseToClose } from './handOver'

/** The main button of a step. */
export const nextStepRoutes = [
  handle(validateVisitTime, (call) => {
    const { visitTime } = ownIncidentOf(call)
    // With a visit at 10:00, a call at 08:30 is 90 minutes early and refused, while one at 09:15
    // passes. A visit time already past gives a negative difference and passes too.
    if (visitTime && visitTime.getTime() - Date.now() > HOUR) {
      throw new Refusal(`预约上门时间为 ${timeText(visitTime)}，是否确认提前上门?`)
    }
  }),

  handle(nextStep, (call) => {
    const incident = currentIncidentOf(call)
    const { step, values } = currentOf(incident)
    const { fields, user } = call
    if (Number(fields.type) !== step.button.type) throw new Refusal('当前环节不支持该操作')
    if (incident.hangUp) throw new Refusal('工单已挂起，请先解挂')
    const missing = missingOf(incident, call)
    if (missing) throw new Refusal(missing)
    checkSettled(incident)

    switch (step.button.type) {
      case 1:
        incident.engineer = incident.handler
        move(incident, 1)
        break
      case 2:
        if (step.skip && fields.isSkip === '1') skipForm(call.world, incident)
        // `values` belongs to the record read above, so it still holds the form of the step being
        // left.
        if (step.appoints) incident.visitTime = appointedTime(values)
        move(incident, 1)
        break
      case 3: {
        // Looking the name up among the step's own receivers keeps out usernames the step doesn't
        // offer.
        const receiver = receiversOf(step, call).find(
          ({ username }) => username === fields.nextOperator,
        )
        if (!receiver) throw new Refusal('请选择分派人')
        if (step.receiver === 'group') incident.engineer = receiver.username
        addEvent(incident, user, 'assign', { receiver: receiver.username })
        move(incident, 1, receiver.username)
        break
      }
      case 4:
        // Naming an approver enters the same closing step again in that person's name; reason,
        // solver and refuseToClose matter only when nobody is named.
        if (fields.nextOperator) {
          incident.approver = fields.nextOperator
          addEvent(incident, user, 'assign', { receiver: incident.approver })
          enter(incident, step, incident.approver)
          break
        }
        if (!fields.closeReason) throw new Refusal('请选择关单原因')
        if (!fields.solvePeople) throw new Refusal('请选择解决人')
        refuseToClose(incident)
        end(incident, 'closed')
    }
  }),
]

/** What is missing to complete a step. The app checks the same, but its data may be outdated. */
function missingOf(incident: Incident, call: Call<AsText<NextStepRecord>>): string | undefined {
  const { step, values, sop, entered } = currentOf(incident)
  const { fields } = call
  if (incident.coordination && incident.coordination.stage < 7) return '请先确认接单'
  if (incident.coordination && step.appoints) return '请先填写预约信息'
  if (!(step.skip && fields.isSkip === '1')) {
    // A saved but empty value counts as missing. Skipping the form waives this check alone; the
    // ones below still apply.
    const empty = step.fields?.find(
      ({ activityFieldName: name, activityFieldRequired }) =>
        activityFieldRequired === '1' && !values.get(name)?.value,
    )
    if (empty) return `请填写${empty.activityFieldName}`
  }
  if (step.sop?.some(({ confirm }, index) => confirm && !sop.has(index))) return '请确认服务步骤'
  if (step.clockIn && incident.clockInRange) {
    // Clock-ins from before this step was entered don't count, so a repeated visit needs a new
    // one.
    if (!incident.clockIns.some(({ time }) => time >= entered)) return '请先打卡'
  }
  if (step.signature) {
    const signature = signatureOf(incident, call)
    if (!signature || signature.id !== fields.cusSign) return '请客户签名'
    if (fields.isStatement !== '1') return '客户尚未确认服务声明'
  }
  return step.classifies && !fields.breakdownClassifyId ? '请选择故障分类' : undefined
}

/** The visit that the form of the appointment step agrees on. */
function appointedTime(values: StepRecord['values']): Date {
  const day = values.get('上门日期')?.value
  // The last comma-separated part is the time: 'a,09:00' on 2030-05-06 gives 2030-05-06T09:00,
  // read as local time.
  const time = values.get('上门时段')?.value.split(',').at(-1)
  return new Date(`${day}T${time}`)
}
