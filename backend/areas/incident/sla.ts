/*
 * Works out how an order stands against its time limits, from its creation time and the steps it
 * has passed. `standingsOf` selects the limits that apply and rates each one; `slaItemsOf` turns
 * the ratings into display items, and `isOverdue` searches them for a live order. Nothing is
 * stored, so the answer changes with `now`.
 */
import dayjs from 'dayjs'
import type { ServerCode } from '../../../src/core/values'
import type { SlaKpiItem } from '../../../src/data/incident/order/slaItem'
import type { Sent } from '../../api'
import { timeText } from '../../time'
import type { Step } from './process'
import { passed, type Incident } from './records'

interface Limit {
  name: string
  terms: string
  hours: number
  /** The step that has to be left in time. */
  until: (step: Step) => boolean
}

const limits: Limit[] = [
  {
    name: '响应时限',
    terms: '报修后 30 分钟内接单',
    hours: 0.5,
    until: (step) => step.button.type === 1,
  },
  {
    name: '到达时限',
    terms: '报修后 48 小时内到达现场',
    hours: 48,
    until: (step) => step.visit === true,
  },
  {
    name: '恢复时限',
    terms: '报修后 72 小时内恢复使用',
    hours: 72,
    until: (step) => step.fields !== undefined && !step.appoints,
  },
]

/** `missed`: completed, but after the deadline. */
type Standing = 'waiting' | 'running' | 'overdue' | 'met' | 'missed'

/**
 * An overdue and a missed item share the digit 3, once as text and once as a number; `statusName`
 * tells them apart.
 */
const standings: Record<Standing, { status: ServerCode; statusName: string }> = {
  waiting: { status: 0, statusName: '未开始' },
  running: { status: '1', statusName: '进行中' },
  met: { status: 2, statusName: '已达标' },
  overdue: { status: '3', statusName: '已超期' },
  missed: { status: 3, statusName: '超期完成' },
}

function standingsOf(incident: Incident, now: Date) {
  // A limit is dropped if no step of the process matches it. `index - 1` below therefore means the
  // previous limit that applies, not the previous one in the table.
  const applying = limits.filter(({ until }) => incident.project.process.steps.some(until))
  return applying.map((limit, index) => {
    // Each deadline counts from the creation of the order, not from the end of the step before.
    const end = dayjs(incident.created).add(limit.hours, 'hour').toDate()
    const done = passed(incident, limit.until)
    const before = applying[index - 1]
    let standing: Standing
    // The order of the tests matters: an open item past its deadline is overdue even while the
    // item before it is still open. A step finished exactly at the deadline is met.
    if (done) standing = done > end ? 'missed' : 'met'
    else if (now > end) standing = 'overdue'
    else standing = before && !passed(incident, before.until) ? 'waiting' : 'running'
    return { limit, end, done, standing }
  })
}

/** The SLA status of an order. */
export function slaItemsOf(incident: Incident, now = new Date()): Sent<SlaKpiItem>[] {
  return standingsOf(incident, now).map(({ limit, end, done, standing }) => {
    // The difference keeps its fraction. A step finished after 12 of 48 hours gives 25.00%, and a
    // late one is capped at 100.00%.
    const passedHours = dayjs(done ?? now).diff(incident.created, 'hour', true)
    const share = standing === 'waiting' ? 0 : Math.min(100, (100 * passedHours) / limit.hours)
    return {
      itemName: limit.name,
      itemDescribe: limit.terms,
      itemValText: limit.terms,
      ...standings[standing],
      warnMsg: standing === 'running' ? null : `${share.toFixed(2)}%`,
      allMin: String(limit.hours * 60),
      slaEndTime: timeText(end),
      dbTime: timeText(now),
      deductionAmountRemind: standing === 'overdue' ? '超期将按合同扣除服务费' : null,
    }
  })
}

/** Whether an open SLA item of the order is overdue. */
export const isOverdue = (incident: Incident, now = new Date()): boolean =>
  incident.state === 'live' &&
  standingsOf(incident, now).some(({ standing }) => standing === 'overdue')
