import type { ServerCode } from '@/core/values'

export interface TaskCounts {
  /** The user's own tasks. */
  myCount: ServerCode
  /** Tasks assigned to the user. */
  myWkCount: ServerCode
  /** Tasks that the user has published. */
  fbCount: ServerCode
}
