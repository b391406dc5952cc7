/*
 * Sets up the calendar: the seed stores the reasons that saving checks against and the sample
 * entries that the routes then read and extend.
 */
import type { Area } from '../../api'
import { numbered } from '../dictionaries'
import { scheduleRoutes, type OwnEntry } from './schedule'
import { createOwnEntries } from './seed'

declare module '../../world' {
  interface World {
    calendarEntries: OwnEntry[]
  }
}

export const scheduleArea: Area = {
  seed(world) {
    world.dictionaries.set(
      'occupation_reasons',
      numbered('上门服务', '项目支持', '请假', '会议培训', '其他'),
    )
    world.calendarEntries = createOwnEntries()
  },
  routes: scheduleRoutes,
}
