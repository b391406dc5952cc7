import { readDate } from '@/core/values/dates'
import { is, toCount, type ServerCode } from '@/core/values'

/** One service-level item of an order. */
export interface SlaKpiItem {
  itemName: string
  itemDescribe?: string
  /** The terms, as the SLA tab shows them. */
  itemValText?: string
  /** 0 not started, 1 running, 2 running with a share that the server gives, 3 overdue. */
  status: ServerCode
  statusName?: string
  /** The percentage for all states except 1, such as "100%". */
  warnMsg?: string
  /** The whole span in minutes. */
  allMin?: ServerCode
  slaEndTime?: string
  /** The server's time when it answered. */
  dbTime?: string
  deductionAmountRemind?: string
}

/** The display state of an item: its texts and the width of its bar. */
export interface SlaState {
  statusName: string
  share: string
  width: string
  overdue: boolean
  /** The seconds left; without them there is no countdown. */
  left?: number
}

/** The state of an item when `elapsed` seconds have passed since the server's answer. */
export function slaStateOf(item: SlaKpiItem, elapsed = 0): SlaState {
  const statusName = item.statusName ?? ''
  const share = item.warnMsg ?? ''
  if (!is(item.status, 1)) {
    const overdue = is(item.status, 3)
    return { statusName, share, width: is(item.status, 0) ? '0%' : share || '0%', overdue }
  }
  const atAnswer = secondsLeft(item)
  if (atAnswer <= 0) return { statusName, share: '', width: '100%', overdue: false }
  const left = atAnswer - elapsed
  if (left <= 0) return { statusName: '已超期', share: '100%', width: '100%', overdue: true }
  const span = toCount(item.allMin) * 60
  if (!span) return { statusName, share: '', width: '0%', overdue: false, left }
  const passed = `${Math.max(0, 100 - (left / span) * 100).toFixed(2)}%`
  return { statusName, share: passed, width: passed, overdue: false, left }
}

/** Both times are the server's, so the phone's own clock doesn't matter. */
function secondsLeft({ slaEndTime = '', dbTime = '' }: SlaKpiItem): number {
  const end = readDate(slaEndTime)
  const now = readDate(dbTime)
  return end && now ? (end.getTime() - now.getTime()) / 1000 : 0
}
