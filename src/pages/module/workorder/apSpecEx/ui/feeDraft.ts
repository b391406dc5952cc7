import { effectScope, type MaybeRefOrGetter } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { blankEntry, type FeeEntry } from '@/data/fees/feeForm'
import type { StepIds } from '@/data/incident/order/incidentDetail'

export const upstreamKey = ({ incidentId, activityId }: StepIds) =>
  `上游特费 ${incidentId} ${activityId}`

/** What is entered on a fee form. */
export const useFeeDraft = (
  key: MaybeRefOrGetter<string | undefined>,
  base: MaybeRefOrGetter<FeeEntry>,
) => useDraft(key, base, { lists: ['files'], outlivesPage: true })

/**
 * Prefills the upstream form of this step with a downstream entry. Needs no page: the user may have
 * left the downstream form, and opens the upstream one from the menu.
 */
export function prefillUpstream(step: StepIds, entry: FeeEntry): void {
  const scope = effectScope(true)
  scope.run(() => {
    const { draft } = useFeeDraft(upstreamKey(step), blankEntry())
    Object.assign(draft, entry, { approver: [] })
  })
  scope.stop()
}
