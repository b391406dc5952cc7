/*
 * Builds the sample calendar entries with dates relative to today, so that they stay near the
 * current day whenever the world is seeded.
 */
import { timeTextIn } from '../../time'
import type { OwnEntry } from './schedule'

/** A moment: days from today, and the time of day. */
type Moment = [days: number, time: string]

/**
 * The given fields are spread last and replace the defaults, so an entry names only what it needs.
 */
const entry = (
  id: string,
  start: Moment,
  end: Moment,
  given: Pick<OwnEntry, 'occupationReasons' | 'title' | 'content'> & Partial<OwnEntry>,
): OwnEntry => ({
  id,
  owner: 'engineer',
  startDate: timeTextIn(...start),
  endDate: timeTextIn(...end),
  projectName: '',
  incidentCode: '',
  provinceName: '',
  cityName: '',
  address: '',
  fileIds: [],
  ...given,
})

/**
 * The third entry runs over three days, from day 9 to day 11, and so gives a first, a middle and a
 * last day.
 */
export const createOwnEntries = (): OwnEntry[] => [
  entry('1', [0, '18:00'], [0, '19:00'], {
    occupationReasons: '4',
    title: '服务站周例会',
    content: '回顾本周超时工单，核对备件库存。',
  }),
  entry('2', [2, '09:00'], [2, '17:00'], {
    occupationReasons: '2',
    title: '机房搬迁现场支持',
    content: '配合客户完成 12 台服务器下架、上架和加电检查。',
    projectName: '启明数据中心搬迁',
    incidentCode: 'XM2600318',
    provinceName: '江苏省',
    cityName: '苏州市',
    address: '工业园区星湖街 328 号 3 栋',
  }),
  entry('3', [9, '09:00'], [11, '18:00'], {
    occupationReasons: '3',
    title: '年假',
    content: '休假三天，紧急工单请转赵磊。',
  }),
]
