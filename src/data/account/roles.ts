import { $cache } from '@/core/cache'
import { settings } from '@/core/settings'

/** Whether the signed-in user has a board role, as a user role or as a project role. */
export const holdsRole = (role: keyof typeof settings.roleIds): boolean =>
  [$cache.get('roleid'), $cache.get('projectRoleid')].some((ids) =>
    ids.includes(settings.roleIds[role]),
  )
