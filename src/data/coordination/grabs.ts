import { is, toCount, type OrEmpty, type ServerCode } from '@/core/values'
import { indexedTile } from './cells'

/** One day of the grab statistics. */
export interface SnatchOrderStatistics {
  grabDay?: string
  weekDay: string
  expectedCount: ServerCode
  incTotal: ServerCode
  successCount: ServerCode
  failedCount: ServerCode
  processCount: ServerCode
  /** A fraction. */
  successRate: ServerCode
}

export interface GrabAttempt {
  createDate: string
  grabStartTime: string
  grabEndTime: string
  /** 0 waiting, 1 running, 2 grabbed, 3 and 4 failed. */
  grabState: ServerCode
  /** Names, joined by ",". */
  engineers?: string
  grabSuccessPerson?: string
  grabSuccessTime: string
  /** In seconds. */
  spendTime: ServerCode
}

export interface GrabOrderRecord {
  incidentCode: string
  orderPrice: ServerCode
  projectShortname: string
  list: OrEmpty<GrabAttempt[]>
}

/** The counts of a day that lead to their orders. The index is the `type` of that list. */
export const grabTiles = [
  indexedTile(1, '已派', 'incTotal'),
  indexedTile(2, '成功', 'successCount'),
  indexedTile(3, '失败', 'failedCount'),
  indexedTile(4, '抢单中', 'processCount'),
]

/** The lines that name a day. The first three rows are named by their position. */
export function dayLinesOf(
  { grabDay = '', weekDay }: Pick<SnatchOrderStatistics, 'grabDay' | 'weekDay'>,
  position: number,
) {
  const recent = ['今日', '昨日', '前日'][position]
  const monthAndDay = grabDay.slice(5, 10)
  return recent ? [recent, monthAndDay] : [weekDay, grabDay.slice(0, 4), monthAndDay]
}

export const rateTextOf = (rate: ServerCode): string =>
  toCount(rate) ? `${Math.round(toCount(rate) * 100)}%` : '0'

export const grabbersOf = ({ engineers = '', grabSuccessPerson = '', grabState }: GrabAttempt) =>
  engineers
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean)
    .map((name) => ({ name, won: is(grabState, 2) && name === grabSuccessPerson.trim() }))
