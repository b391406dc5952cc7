import type { Call } from '../../api'
import { stationEngineers } from './stations'

/** An employee. Only those with an account can sign in. */
export interface Person {
  username: string
  name: string
  mobile: string
}

export const engineers: Person[] = [
  { username: 'zhaolei', name: '赵磊', mobile: '13800010011' },
  { username: 'sunqian', name: '孙倩', mobile: '13800010012' },
  { username: 'zhoubin', name: '周斌', mobile: '13800010013' },
]

export const specialists: Person[] = [
  { username: 'liumin', name: '刘敏', mobile: '13800010021' },
  { username: 'gaoyuan', name: '高远', mobile: '13800010022' },
]

export const regionHead: Person = { username: 'wanghong', name: '王宏', mobile: '13800010031' }

export const everybodyOf = ({ world }: Pick<Call, 'world'>): Person[] => [
  ...world.accounts.list,
  ...engineers,
  ...stationEngineers,
  ...specialists,
  regionHead,
]

export const personOf = (call: Pick<Call, 'world'>, username: string): Person | undefined =>
  everybodyOf(call).find((person) => person.username === username)

/** The display name of a user, or the user name itself if it is unknown. */
export const nameOf = (call: Pick<Call, 'world'>, username: string): string =>
  personOf(call, username)?.name ?? username
