import type { ServerCode } from '@/core/values'

/** The two tabs of the task centre and of the archive, with their badges in the same order. */
export const taskTabs = (...badges: (ServerCode | undefined)[]) =>
  ['我的任务', '团队看板'].map((title, index) => ({ title, badge: badges[index] }))
