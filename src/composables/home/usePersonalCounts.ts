/*
 * Combines two separately loaded answers, the incident statistics and the signed-in user's task
 * count, into one set of counts that is computed again when either changes.
 */
import { computed } from 'vue'
import { callApi } from '@/core/request'
import { signedInUser } from '@/core/session/user'
import { personalCountsOf } from '@/data/home/dashboard'
import { getMyTaskCount } from '@/data/home/endpoints'
import { homeStatistics } from '@/data/incident/lists/endpoints'
import { useLoad } from '../useLoad'

/** The counts of the personal board. Its two sources load when their `reload` is called. */
export function usePersonalCounts() {
  const statistics = useLoad(async () => (await callApi(homeStatistics))?.statistics || undefined, {
    lazy: true,
  })
  const tasks = useLoad(
    async () =>
      (await callApi(getMyTaskCount, { loginUser: signedInUser().itCode }))?.data || undefined,
    { lazy: true },
  )
  // Until a source has loaded, its `data` is undefined, so `personalCountsOf` must accept either
  // one missing.
  const counts = computed(() => personalCountsOf(statistics.data, tasks.data))
  return { statistics, tasks, counts }
}
